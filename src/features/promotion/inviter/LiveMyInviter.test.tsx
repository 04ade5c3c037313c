import { fireEvent, render, screen } from '@testing-library/react-native'

import { BackendError } from '#/core/backend/errors'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import { button, pass, press } from '#/core/session/testing/screenSteps'

import { LiveMyInviter } from './LiveMyInviter'

const unbound = { bound: false, canBind: true, boundAt: null, parent: null }
const parent = { id: 7, userNo: '1000007', nickname: '山山', avatarUrl: null, inviteCode: 'PW7' }
const bound = { bound: true, canBind: false, boundAt: '2024-05-01T04:00:00Z', parent }
const lost = new BackendError('实时请求超时，请稍后重试', 'NETWORK_ERROR')

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

/** The reply to the binding is lost, and so is the read after it. */
const bindBlindly = async () => {
  const lifestyle = new FakeLifestyle({ '100005': unbound, '100002': lost, '260101': {} })
  const refreshUserProfile = jest.fn()
  const session = new ScriptedSession({ refreshUserProfile, applyTeamCountsSnapshot: jest.fn(), sessionEpoch: 1 })
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <LiveMyInviter onBack={jest.fn()} />
    </FakeLifestyleProvider>,
    { wrapper: session.wrapper },
  )
  await pass()
  fireEvent.changeText(screen.getByLabelText('推荐邀请码'), 'PW7')
  await press('下一步')
  lifestyle.answers['100005'] = lost
  await press('确认绑定')
  expect(screen.queryByText('绑定结果待确认，请先刷新核对。')).toBeTruthy()
  return { lifestyle, refreshUserProfile }
}

test('a refresh that finds nobody bound opens the form again', async () => {
  const { lifestyle } = await bindBlindly()
  lifestyle.answers['100005'] = unbound
  await press('刷新绑定结果')
  expect(screen.queryByText(lost.message)).toBeNull()
  expect(button('确认绑定')).toBeEnabled()
})

test('a refresh that finds the inviter shows it, and the account is read again', async () => {
  const { lifestyle, refreshUserProfile } = await bindBlindly()
  lifestyle.answers['100005'] = bound
  await press('刷新绑定结果')
  expect(screen.getByText('山山')).toBeTruthy()
  expect(refreshUserProfile).toHaveBeenCalledTimes(1)
})
