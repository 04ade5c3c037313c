/*
 * Runs the promotion readers against replies of a local service, so both sides of the protocol are
 * checked together. One service and one connected account are started before the tests and shared
 * by them. The first test reads good replies of each kind; the second damages copies of good
 * replies and expects the readers to throw.
 */
import { parseLosslessJson } from '#/core/backend/codec/losslessJson'

import { type Service, startLocalService } from '../../../local-service'
import { writeJson } from '../../../local-service/kit'
import { connect } from '../../../local-service/testing'
import { readPromotionFriend, readPromotionOverview, readPromotionRewards, readPromotionTeam } from './protocol'

let service: Service
let app: Awaited<ReturnType<typeof connect>>
beforeAll(async () => {
  service = await startLocalService()
  app = await connect(service, '13800000001')
})
afterAll(() => service.stop())

/** As the app reads it: without losing a digit. */
const ask = async (code: number, data: object = {}) => {
  const reply = await app.send(code, data)
  // Written out and parsed again, so that the ids pass through the lossless parser as text instead
  // of being rounded as numbers.
  return parseLosslessJson(writeJson(reply.data)) as Record<string, unknown>
}

const page = { offset: 0, limit: 20 }

test('every promotion reply is read, with its long ids whole', async () => {
  expect(readPromotionOverview(await ask(260101))).toMatchObject({ inviteCode: 'PW1000001', timezone: 'Asia/Shanghai' })
  const { rows } = readPromotionTeam(await ask(260102, { depth: 2, keyword: '', ...page }))
  // The friend comes from the list just read, so the account needs at least one friend at depth 2.
  const friend = readPromotionFriend(await ask(260104, { friendId: Number(rows[0]?.id) })).friend
  expect(friend).toMatchObject({ id: rows[0]?.id, depth: 2, inviter: { userNo: expect.any(String) } })
  for (const sourceType of ['MOVEMENT', 'BLIND_BOX', 'AI']) {
    const rewards = readPromotionRewards(await ask(260103, { sourceType, ...page }))
    // Ids of this size lie around 2^53 = 9007199254740992, above which a plain number no longer
    // holds every integer.
    expect(rewards.rows[0]).toMatchObject({
      business: { source: sourceType },
      id: expect.stringMatching(/^90071992547\d{5}$/),
    })
  }
})

const INCOMPLETE = '推广资料暂不完整，请重新加载。'
const INVALID_FRIEND = '好友编号无效，请返回团队重新选择。'

test('a reply with one broken field is refused whole', async () => {
  const [overview, rewards] = [await ask(260101), await ask(260103, { sourceType: 'AI', ...page })]
  const [reward] = rewards.rows as Record<string, object>[]
  // The parts don't add up: 3 + 3 is 6, not 5.
  const counts = { teamTotal: 5, directTotal: 3, indirectTotal: 3, revision: '1' }
  for (const broken of [
    { upgradeProgress: undefined },
    { inviteCode: '  ' },
    { timezone: 'UTC' },
    { teamCounts: counts },
  ]) {
    expect(() => readPromotionOverview({ ...overview, ...broken })).toThrow(INCOMPLETE)
  }
  const row = (change: object) => ({ rows: [{ ...reward, ...change }] })
  // Stands apart from the loop below because a malformed id fails with another message.
  expect(() => readPromotionRewards({ ...rewards, ...row({ id: 'abc' }) })).toThrow(INVALID_FRIEND)
  // The page itself is checked too: a limit of 51, two rows under a limit of 1, and an offset past
  // a million are all refused.
  const broken = [
    row({ businessInfo: { ...reward?.businessInfo, sequence: 0 } }),
    row({ amount: '-1' }),
    { limit: 51 },
    { limit: 1, rows: [reward, reward] },
    { offset: 1_000_001 },
  ]
  for (const change of broken) expect(() => readPromotionRewards({ ...rewards, ...change })).toThrow(INCOMPLETE)
  // A total below the number of rows is accepted.
  expect(readPromotionRewards({ ...rewards, total: 0 }).total).toBe(0)
})
