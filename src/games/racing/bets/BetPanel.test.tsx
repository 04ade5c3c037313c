import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { parseDfjcSnapshot } from '../protocol/state'
import { raceConfig, raceState, ROUND, staked } from '../testing/raceState'
import { BetPanel } from './BetPanel'

const snapshot = (change: Parameters<typeof raceState>[0] = {}) => parseDfjcSnapshot(raceState(change))

const setUp = () => {
  const session = {
    bet: jest.fn(async (): Promise<'GAME_BET_AMOUNT_INVALID' | undefined> => undefined),
    recover: jest.fn(),
  }
  const panel = (change: Partial<Parameters<typeof BetPanel>[0]> = {}) => (
    <BetPanel
      snapshot={snapshot()}
      currency="CANDY"
      height={470}
      disabledReason=""
      retryOrder={null}
      bottom={0}
      session={session}
      onExit={jest.fn()}
      {...change}
    />
  )
  return { session, panel }
}

const press = async (name: string | RegExp) => act(async () => void fireEvent.press(screen.getByLabelText(name)))

test('sends what is picked, and remembers the pick of each mode', async () => {
  const { session, panel } = setUp()
  render(panel())
  await press('3 号宸霄')
  await press('猜大小，倍率 1.9')
  await press('大（6—10）')
  await press('参与猜大小，大（6—10），投入1.00糖果')
  await press('猜冠军，倍率 9.5')
  await press('参与猜冠军，3 号宸霄，投入1.00糖果')
  const round = expect.objectContaining({ roundId: ROUND })
  expect(session.bet.mock.calls).toEqual([
    ['size', 'big', '1', 'CANDY', round],
    ['champion', 3, '1', 'CANDY', round],
  ])
})

test('a refused stake is dropped, unless another was picked meanwhile', async () => {
  const { session, panel } = setUp()
  render(panel())
  session.bet.mockResolvedValueOnce('GAME_BET_AMOUNT_INVALID')
  await press(/^参与猜冠军/)
  expect(screen.getByText('请选择档位')).toBeTruthy()
  expect(screen.getByLabelText('参与')).toBeDisabled()

  await press('选择投入档位')
  await press('5.00糖果')
  let refuse: (code: 'GAME_BET_AMOUNT_INVALID') => void = () => undefined
  session.bet.mockReturnValueOnce(new Promise(resolve => (refuse = resolve)))
  await press(/^参与猜冠军/)
  await press('选择投入档位')
  await press('10.00糖果')
  await act(async () => refuse('GAME_BET_AMOUNT_INVALID'))
  expect(screen.getByLabelText('参与猜冠军，1 号赤焰，投入10.00糖果')).toBeEnabled()
})

test('an amount that the rules no longer know must be picked anew', () => {
  const { panel } = setUp()
  render(panel())
  const offering = (betAmounts: string[]) => panel({ snapshot: snapshot({ config: { ...raceConfig, betAmounts } }) })
  screen.rerender(offering(['5', '10']))
  expect(screen.getByText('请选择档位')).toBeTruthy()
  screen.rerender(offering(['1', '5']))
  expect(screen.getByText('请选择档位')).toBeTruthy()
})

test('while bets are closed one can look, but not play', async () => {
  const { session, panel } = setUp()
  const order = {
    orderNo: 'o1',
    roundId: ROUND,
    ruleVersion: 'v1',
    betAmount: '5',
    assetCode: 'GOLD',
    mode: 'champion',
    runnerId: 2,
  } as const
  const me = { ...staked('10.50') }
  render(panel({ disabledReason: '已封盘 · 等待发车', retryOrder: order, snapshot: snapshot({ me }) }))
  expect(screen.getByText('已封盘 · 等待发车')).toBeTruthy()
  expect(screen.getByLabelText('3 号宸霄，已投10.50糖果')).toBeEnabled()
  expect(screen.getByText('重试猜冠军 · 2 号耀驰 · 5金币')).toBeDisabled()
  expect(screen.getByLabelText(/^参与猜冠军/)).toBeDisabled()

  screen.rerender(panel({ retryOrder: order }))
  await act(async () => void fireEvent.press(screen.getByText('重试猜冠军 · 2 号耀驰 · 5金币')))
  expect(session.recover).toHaveBeenCalledWith(true, 'o1')
  screen.rerender(panel({ retryOrder: { ...order, roundId: 'zav-other' } }))
  expect(screen.queryByText(/^重试/)).toBeNull()
})
