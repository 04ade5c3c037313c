import { BackendError } from '#/core/backend/errors'
import { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'

import { InviterBinding } from './InviterBinding'
import { inviterCode, readReferralInfo } from './referral'

const parent = { id: 7, userNo: '1000007', nickname: '', avatarUrl: null, inviteCode: 'PW7' }
const unbound = { bound: false, canBind: true, boundAt: null, parent: null }
const bound = { bound: true, canBind: false, boundAt: '2024-05-01T04:00:00Z', parent }

const bindWith = async (answers: Record<string, unknown>) => {
  const lifestyle = new FakeLifestyle(answers)
  const binding = new InviterBinding()
  binding.open()
  const onBound = jest.fn(async () => undefined)
  await binding.bind(lifestyle.api(), ' PW7 ', onBound)
  return { lifestyle, state: binding.getSnapshot(), refreshes: onBound.mock.calls.length }
}

test('a binding is sent once, without blanks, and the account is read again', async () => {
  const { lifestyle, state, refreshes } = await bindWith({ '100002': bound })
  expect(lifestyle.sent).toEqual([{ code: '100002', data: { inviteCode: 'PW7' } }])
  expect(state).toMatchObject({ latest: { parent: { id: '7' } }, error: '', uncertain: false, busy: false })
  expect(refreshes).toBe(1)
})

const refused = new BackendError('邀请码不存在', 'INVALID_ARGUMENT')
const lost = new BackendError('实时请求超时，请稍后重试', 'NETWORK_ERROR')

test.each([
  ['a refusal is final', { '100002': refused }, { error: '邀请码不存在', uncertain: false, latest: null }],
  ['a lost reply that bound counts as bound', { '100002': lost, '100005': bound }, { error: '', uncertain: false }],
  [
    'a lost reply that bound nobody may be tried again',
    { '100002': lost, '100005': unbound },
    { uncertain: false, error: lost.message },
  ],
  [
    'nobody knows while nothing can be read',
    { '100002': lost, '100005': lost },
    { uncertain: true, error: lost.message },
  ],
  ['a reply that binds nobody is checked', { '100002': unbound, '100005': bound }, { error: '', uncertain: false }],
])('%s', async (_name, answers, state) => expect((await bindWith(answers)).state).toMatchObject(state))

test.each([
  { ...bound, canBind: true },
  { ...unbound, parent },
  { ...unbound, parent: undefined },
  { ...bound, parent: { ...parent, id: '9223372036854775808' } },
  { ...bound, parent: { ...parent, userNo: ' ' } },
  null,
])('the relation %j is refused', reply => expect(() => readReferralInfo(reply)).toThrow('邀请人资料暂未读取完整'))

test('a code is 1 to 32 characters, however they are written', () => {
  expect(inviterCode(` ${'🍬'.repeat(32)} `)).toBe('🍬'.repeat(32))
  expect(() => inviterCode('x'.repeat(33))).toThrow('不能超过32个字符')
  expect(() => inviterCode('  ')).toThrow('请填写推荐邀请码')
})
