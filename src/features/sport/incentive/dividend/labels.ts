/*
 * Turns the states of a dividend into the short Chinese texts a user reads. The status texts look
 * a state up in a map and fall back to one shared text for a state the map lacks. Ratios are
 * scaled as bigint units, and times are shown by the Beijing clock.
 */
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import { beijingClock } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

import type { DividendToday, DividendYesterday } from './dividend'

const UNKNOWN_STATUS = '状态待更新'

const todayDividendStatusLabels = new Map([
  ['ESTIMATING', '预估，以零点结算为准'],
  ['NOT_CONFIGURED', '分红尚未开放'],
  ['NOT_STARTED', '尚未开始'],
  ['EXHAUSTED', '糖果池已发放完毕'],
  ['WAITING_SETTLEMENT', '结算更新中'],
])

const yesterdayDividendStatusLabels = new Map([
  ['READY', '待发放'],
  ['COMPLETED', '待到账'],
  ['SKIPPED', '无人有效参与'],
  ['EXHAUSTED', '池已耗尽'],
  ['NOT_CONFIGURED', '尚未开放'],
  ['NOT_STARTED', '尚未开始'],
  ['PENDING_SNAPSHOT', '结算更新中'],
])

export const todayStatusText = ({ status }: Pick<DividendToday, 'status'>) =>
  todayDividendStatusLabels.get(status) ?? UNKNOWN_STATUS

export const yesterdayStatusText = ({
  status,
  credited,
  rewardAmount,
}: Pick<DividendYesterday, 'status' | 'credited' | 'rewardAmount'>) => {
  // Being credited outranks the status: a COMPLETED reward that has arrived reads '已到账', not
  // '待到账'.
  if (credited) return '已到账'
  // Has to come before the lookup, which would promise '待到账' for a reward of zero. A null reward
  // is not taken as zero and goes on to the lookup.
  if (status === 'COMPLETED' && rewardAmount !== null && decimalUnits(rewardAmount) === 0n) return '本期无分红'
  return yesterdayDividendStatusLabels.get(status) ?? UNKNOWN_STATUS
}

export const participationText = ({
  eligible,
  ineligibleReason,
}: Pick<DividendToday, 'eligible' | 'ineligibleReason'>) => {
  if (eligible) return '已参与'
  if (ineligibleReason === 'NOT_CLAIMED') return '待领取股权'
  return ineligibleReason === 'NO_EQUITY' ? '待投入股权' : '资格待同步'
}

/** "0.125" as "12.5%" */
export const shareText = (ratio: string | null) =>
  ratio === null ? '—' : `${decimalText(decimalUnits(ratio) * 100n)}%`

const two = (value: number) => String(value).padStart(2, '0')

/** "05/02 01:00" in Beijing. */
export const timeLabel = (text: string) => {
  // An unreadable time arrives as NaN and ends as a dash, before the clock is asked.
  const ms = parseInstant(text)
  if (Number.isNaN(ms)) return '—'
  const { month, day, hour, minute } = beijingClock(ms)
  return `${two(month)}/${two(day)} ${two(hour)}:${two(minute)}`
}

export const periodText = (today: Pick<DividendToday, 'status' | 'payoutAt'>) =>
  today.status === 'ESTIMATING' ? `${timeLabel(today.payoutAt)} 发放 · 以零点结算为准` : todayStatusText(today)
