import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { beijingClock, beijingDateTime } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

import type { GameWeeklyRanking } from './weeklyRanking'

const NOTHING = '—'

/** Other players see the first character of a name only. */
export const rankingNickname = (name: string | null | undefined): string => {
  const [first] = name?.trim() ?? ''
  return first ? `${first}***` : '玩家'
}

type Bound = number | string | null | undefined

const instant = (bound: Bound) => (typeof bound === 'number' ? bound : parseInstant(bound, '+08:00'))
const two = (value: number) => String(value).padStart(2, '0')

const monthAndDay = (bound: Bound) => {
  const ms = instant(bound)
  if (!Number.isFinite(ms)) return NOTHING
  const { month, day } = beijingClock(ms)
  return `${two(month)}.${two(day)}`
}

/** "06.10 — 06.17" */
export const rankingDateRange = (start: Bound, end: Bound): string => `${monthAndDay(start)} — ${monthAndDay(end)}`

export const rankingDateTime = (text: string | null | undefined): string => {
  const ms = parseInstant(text, '+08:00')
  return Number.isFinite(ms) ? beijingDateTime(ms) : NOTHING
}

export const rankingCandyAmount = (amount: unknown): string =>
  typeof amount === 'string' && /^\d+(\.\d{1,18})?$/.test(amount) ? formatCandyAmount(amount) : NOTHING

export interface RewardPresentation {
  label: string
  amount: string
  detail: string
}

/** The user's reward of the week in words. */
export const candyRewardPresentation = (reply: GameWeeklyRanking | null | undefined): RewardPresentation => {
  const reward = reply?.myReward
  if (!reward) return { label: '奖励暂无法获取', amount: NOTHING, detail: '' }
  const amount = `${rankingCandyAmount(reward.rewardAmount)} 糖果`
  switch (reward.status) {
    case 'ESTIMATED':
      return { label: '预计奖励', amount, detail: `计划发奖 ${rankingDateTime(reply.rewardSettlementAt)}` }
    case 'PENDING':
      return { label: '结算中', amount: NOTHING, detail: '结算完成后自动到账，稍后将更新' }
    case 'CREDITED': {
      const place = reward.rankNo ? `获奖第 ${reward.rankNo} 名 · ` : ''
      return { label: '已到账', amount, detail: place + rankingDateTime(reward.creditedAt) }
    }
    case 'NOT_AWARDED':
      return { label: '未获奖', amount: NOTHING, detail: '本期奖励已结算' }
    case 'NOT_STARTED': {
      const firstWeek = reply.rewardFirstWeek
      return { label: '本期未开启奖励', amount: NOTHING, detail: firstWeek ? `奖励从 ${firstWeek} 起计算` : '' }
    }
    default:
      return { label: '奖励状态待确认', amount: NOTHING, detail: '请刷新查看最新奖励' }
  }
}
