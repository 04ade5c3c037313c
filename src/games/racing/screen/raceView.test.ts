import { parseDfjcSnapshot } from '../protocol/state'
import { plan, raceState, RANKING, round, ROUND, START } from '../testing/raceState'
import { closedReason, stageView, stakeAssets } from './raceView'

const snapshot = (change: Parameters<typeof raceState>[0] = {}) => parseDfjcSnapshot(raceState(change))

test('the panel tells the first reason why no bets are taken', () => {
  const closed = { round: round({ betCloseAt: START - 1 }) }
  expect([
    closedReason(snapshot({ enabled: false, ready: false }), 'ready', START),
    closedReason(snapshot({ ready: false }), 'offline', START),
    closedReason(snapshot(closed), 'connecting', START),
    closedReason(snapshot(closed), 'ready', START),
    closedReason(snapshot({ me: { bettingAllowed: false } }), 'ready', START),
    closedReason(snapshot(), 'ready', START),
  ]).toEqual(['游戏暂未开放', '赛场准备中', '正在同步赛场', '已封盘 · 等待发车', '当前无法参与', ''])
})

test.each([
  ['FORBIDDEN', '当前账号暂不符合参与条件'],
  ['RISK_CONTROL_7', '当前无法参与'],
  ['今日参与次数已满', '今日参与次数已满'],
])('a player whom the server shuts out reads why: %s', (bettingDisabledReason, text) => {
  const me = { bettingAllowed: false, bettingDisabledReason }
  expect(closedReason(snapshot({ me }), 'ready', START)).toBe(text)
})

test('the first bet of a round decides its asset, before that the tap of this round', () => {
  const currency = (...args: Parameters<typeof stakeAssets>) => stakeAssets(...args).currency
  expect(currency(snapshot(), null, null)).toBe('CANDY')
  expect(currency(snapshot(), { roundId: ROUND, code: 'GOLD' }, null)).toBe('GOLD')
  expect(currency(snapshot(), { roundId: 'earlier', code: 'GOLD' }, null)).toBe('CANDY')
  expect(currency(snapshot(), { roundId: ROUND, code: 'CANDY' }, 'GOLD')).toBe('GOLD')
})

test('the stage shows what can be shown, else the winner', () => {
  const result = { ranking: RANKING, championId: 3 }
  const view = (change: Record<string, unknown>) => stageView(snapshot({ round: round(change) }))
  expect(view({})).toMatchObject({ isShown: true, phase: 'BETTING' })
  expect(view({ phase: 'SETTLING', plan })).toMatchObject({ isShown: true, phase: 'SETTLED', finishOrder: RANKING })
  expect(view({ phase: 'SETTLED', result })).toMatchObject({ isShown: false, champion: 3 })
  expect(view({ phase: 'CANCELLED', plan })).toMatchObject({ isShown: false, champion: undefined })
})
