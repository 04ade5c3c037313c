/*
 * Checks the live sport page in a hidden and then a visible Activity, with a scripted session and
 * a fake service that logs each request. The page is first rendered from the session's snapshot,
 * then shown while its own read never ends.
 */
import { act, render, screen } from '@testing-library/react-native'
import { Activity } from 'react'

import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass } from '#/core/session/testing/screenSteps'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'

import { LiveSportScreen } from './LiveSportScreen'

const home = {
  activated: true,
  status: 'WALKING',
  level: 7,
  steps: 1234,
  requiredSteps: 3700,
  dailyReward: '5.8',
  businessDate: '2024-05-01',
  wallets: [],
  nextLevel: null,
}

test('what came with the first snapshot is drawn out of sight, and still shows while the first read runs', async () => {
  jest.useFakeTimers()
  // The live query cache outlives a single render, so a home left there could pass for the
  // snapshot.
  clearLiveQueryCache()
  const session = new ScriptedSession({ initialHome: { receivedAt: 0, data: home }, officialQqGroup: null })
  // This promise never settles, which holds the first read open to the end of the test.
  const lifestyle = new FakeLifestyle({ '210101': () => new Promise(() => undefined) })
  const page = (mode: 'hidden' | 'visible') => (
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <AppFeedbackProvider>
        <Activity mode={mode}>
          <LiveSportScreen bottomInset={82} onNavigate={() => undefined} />
        </Activity>
      </AppFeedbackProvider>
    </FakeLifestyleProvider>
  )
  const { rerender } = render(page('hidden'), { wrapper: session.wrapper })
  await pass()
  // While hidden, the snapshot's steps are drawn and nothing has been sent.
  expect([screen.getByText(/1,?234/), lifestyle.sent]).toEqual([expect.anything(), []])
  rerender(page('visible'))
  // The snapshot goes away after the page is shown; the steps have to stay although no reply has
  // come.
  act(() => session.change({ initialHome: null }))
  await pass()
  expect(screen.getByText(/1,?234/)).toBeTruthy()
  expect(lifestyle.sent.filter(({ code }) => code === '210101')).toHaveLength(1)
})
