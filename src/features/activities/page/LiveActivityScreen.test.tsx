import { act, render, screen } from '@testing-library/react-native'

import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import { codedError } from '#/core/journal/codedError'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { button, pass, press } from '#/core/session/testing/screenSteps'
import { held } from '#/platform/testing/held'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'

import { activity, round, share, shareRound } from '../testing'
import type { ActivityKind } from './activityPage'
import { LiveActivityScreen } from './LiveActivityScreen'

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

const show = async (kind: ActivityKind, answers: object) => {
  const lifestyle = new FakeLifestyle({
    220103: { rows: [activity], total: 1, limit: 50 },
    220104: activity,
    220107: round,
    220115: { candy: '100' },
    ...answers,
  })
  const session = new ScriptedSession({ refreshLifestyle: lifestyle.refresh })
  render(
    <AppFeedbackProvider>
      <FakeLifestyleProvider lifestyle={lifestyle}>
        <LiveActivityScreen kind={kind} onNavigate={jest.fn()} onBack={jest.fn()} />
      </FakeLifestyleProvider>
    </AppFeedbackProvider>,
    { wrapper: session.wrapper },
  )
  await pass()
  return lifestyle
}

test('an open join lets nobody pay for as long as the journal holds it', async () => {
  const entry = { scope: 'commerce:join', code: '220106', data: { itemId: '7' }, requestId: 'mh-1', createdAt: '' }
  const lifestyle = await show('CLOUD', {
    220106: () => {
      lifestyle.setPending([entry])
      return codedError('RESULT_UNKNOWN', '操作结果待确认')
    },
  })
  await press('查看并参与：跑步鞋')
  await press(/支付 1 糖果参与/)
  expect(screen.getByText('操作结果待确认')).toBeOnTheScreen()
  expect(screen.queryByRole('button', { name: /支付 1 糖果参与/ })).toBeNull()
  await press('关闭云购详情')

  act(() => lifestyle.setPending([]))
  act(lifestyle.refresh)
  await pass()
  await press('查看并参与：跑步鞋')
  expect(button(/支付 1 糖果参与/)).toBeEnabled()
})

test('a fixed share that has become dearer is not bought at the new price', async () => {
  const lifestyle = await show('CLOUD', {
    220104: { ...activity, items: [share] },
    220107: shareRound,
    220106: { entryId: 5, groupId: 3 },
  })
  await press('查看并参与：跑步鞋')
  lifestyle.answers[220104] = { ...activity, items: [{ ...share, price: '35' }] }
  await press(/支付 20.00 糖果参与/)
  expect(screen.getByText('期次或每份价格已变化，请重新查看并确认。')).toBeOnTheScreen()
  expect(lifestyle.sent.filter(({ code }) => code === '220106')).toEqual([])
})

test.each(['CLOUD', 'FLASH'] as const)(
  'a failed %s page says so once, and keeps its way out through quiet reads',
  async kind => {
    const lifestyle = await show(kind, { 220104: codedError('INTERNAL_ERROR', '系统繁忙') })
    lifestyle.answers[220104] = () => held().promise
    await pass(60_000)
    expect(screen.getByText('系统繁忙')).toBeOnTheScreen()
    expect(button('重新加载')).toBeEnabled()
  },
)
