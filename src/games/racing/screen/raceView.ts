import type { DfjcPhase, RaceAsset } from '../protocol/round'
import type { DfjcSnapshot } from '../protocol/state'
import { exclusion } from '../session/betObstacle'
import type { DfjcSessionState } from '../session/DfjcSessionState'

export const currencies = ['CANDY', 'GOLD'] as const

export const phaseLabels: Record<DfjcPhase, string> = {
  BETTING: '竞猜中',
  RACING: '比赛进行中',
  SETTLING: '结算中',
  SETTLED: '已结算',
  CANCELLED: '本场已取消',
}

/** The asset that the user tapped counts for the round in which it was tapped. */
export interface ChosenAsset {
  roundId: string
  code: RaceAsset
}

const isRaceAsset = (code: string | null): code is RaceAsset => code === 'CANDY' || code === 'GOLD'

export const secondsUntil = (at: number, now: number) => Math.max(0, Math.ceil((at - now) / 1000))

/** Which asset the next bet is made in, which can be chosen, and whether the round has settled on one. */
export const stakeAssets = (
  { config, me, round }: DfjcSnapshot,
  chosen: ChosenAsset | null,
  pending: RaceAsset | null,
) => {
  const locked = me.lockedAssetCode ?? pending
  const offered = currencies.filter(code => config.assetCodes.includes(code))
  const picked = offered.find(code => chosen?.roundId === round?.roundId && code === chosen?.code)
  const currency: RaceAsset = isRaceAsset(locked) ? locked : (picked ?? offered[0] ?? 'CANDY')
  return { locked, offered, currency }
}

/** Why no bets are taken now; empty while they are. */
export const closedReason = (
  { enabled, ready, round, me }: DfjcSnapshot,
  status: DfjcSessionState['status'],
  now: number,
): string => {
  if (!enabled) return '游戏暂未开放'
  if (!ready) return '赛场准备中'
  if (status !== 'ready') return '正在同步赛场'
  if (round && now >= round.betCloseAt) return '已封盘 · 等待发车'
  return me.bettingAllowed ? '' : exclusion(me.bettingDisabledReason)
}

/** What the stage shows; null when there is nothing to see. */
export const stageView = ({ round }: DfjcSnapshot) => {
  if (!round) return null
  const { phase, plan, result } = round
  const finishOrder = (phase === 'SETTLED' ? result?.ranking : null) ?? plan?.ranking ?? []
  const isBetting = phase === 'BETTING'
  const isShown = phase !== 'CANCELLED' && (isBetting || (plan !== null && finishOrder.length === 10))
  const stagePhase = isBetting || phase === 'RACING' ? phase : ('SETTLED' as const)
  const champion = !isShown && phase === 'SETTLED' && finishOrder.length === 10 ? finishOrder[0] : undefined
  return { isShown, phase: stagePhase, finishOrder, champion }
}
