/*
 * Decides on the device whether a bet can be made, and turns refusal codes into the words a user
 * reads. `betObstacle` goes from the general to the particular: round and permission, then the
 * chosen option, then limits and balance, and the first obstacle found is the answer. Bets still
 * open are counted as if they had been accepted, because the totals and the balance may not
 * contain them yet.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'

import { CURRENCY_LABELS, type Selection, validSelection } from '../labels'
import { type DfjcMode, type DfjcSelection, type DfjcSide, optionIndex } from '../protocol/options'
import type { DfjcBetInput } from '../protocol/orders'
import type { RaceAsset } from '../protocol/round'
import type { DfjcSnapshot } from '../protocol/state'

/** With each of these the server says that no bet was made. */
const dfjcReasonTexts: Record<string, string> = {
  INVALID_ARGUMENT: '投入选项已失效，请重新选择',
  GAME_PROTOCOL_INVALID: '该投入方式暂不可用',
  GAME_ASSET_CONFLICT: '本局已锁定其他币种',
  GAME_BET_AMOUNT_NOT_ALLOWED: '本局投入档位已更新',
  GAME_BET_LIMIT_REACHED: '已达到该选项的投入上限',
  GAME_DISABLED: '比赛暂未开放',
  GAME_BET_AMOUNT_INVALID: '投入金额已失效，请重新选择',
  GAME_ROUND_CHANGED: '已进入新一局，请重新选择',
  GAME_BET_CLOSED: '本局已停止投入',
  CONFLICT: '本局规则已更新，请重新选择',
  GAME_NOT_JOINED: '正在重新连接比赛',
  FORBIDDEN: '当前账号暂不符合参与条件',
  UNAUTHORIZED: '登录已过期，请重新登录',
}
const NO_BALANCE = 'INSUFFICIENT_BALANCE'

/**
 * `Object.hasOwn` keeps inherited names such as `toString` from passing for a code of the table.
 */
export const isDefiniteRefusal = (code: string) => code === NO_BALANCE || Object.hasOwn(dfjcReasonTexts, code)

export const reason = (code: string, asset?: RaceAsset): string => {
  if (code === NO_BALANCE) return `${asset ? CURRENCY_LABELS[asset] : '资产'}余额不足`
  // A code outside the table says nothing certain about the bet, so the text asks to try again
  // instead of naming a refusal.
  return (isDefiniteRefusal(code) && dfjcReasonTexts[code]) || '数据暂时无法确认，请重试'
}

/** Why the server lets this player make no bets: a code of its own, or words. */
export const exclusion = (code: string | null): string => {
  if (code === null) return '当前无法参与'
  if (isDefiniteRefusal(code)) return reason(code)
  // Capitals, digits and underscores alone look like a code, which a user can't read, so the
  // general text stands in; anything else is shown as it came.
  return /^[A-Z\d_]+$/.test(code) ? '当前无法参与' : code
}

export const ROUND_CHANGED = reason('GAME_ROUND_CHANGED')
export const RULES_CHANGED = reason('CONFLICT')

export interface Bet {
  mode: DfjcMode
  selection: Selection
  betAmount: string
  assetCode: RaceAsset
}

/**
 * `??` rather than `||`, so that a runner numbered 0 would still count as a runner.
 */
export const selectionOf = ({ runnerId, side }: Pick<DfjcBetInput, 'runnerId' | 'side'>): Selection =>
  runnerId ?? side ?? ''

const asOption = (selection: Selection): DfjcSelection =>
  typeof selection === 'number' ? { runnerId: selection, side: null } : { runnerId: null, side: selection as DfjcSide }

/** Why a bet can't be made now, as the user reads it; empty when it can. `open` are bets whose fate is not known yet. */
export const betObstacle = (
  { mode, selection, betAmount, assetCode }: Bet,
  { enabled, ready, config, round, me }: DfjcSnapshot,
  serverNow: number,
  open: readonly DfjcBetInput[],
): string => {
  if (!round) return '请先刷新比赛状态'
  if (config.runnerIds.length !== 10) return '历史比赛仅支持查看'
  if (!enabled || !ready || !me.bettingAllowed) return reason(me.bettingDisabledReason ?? 'GAME_DISABLED')
  // The closing moment itself is already too late: at `serverNow` equal to `betCloseAt` the bet is
  // refused.
  if (me.settlement || round.phase !== 'BETTING' || serverNow >= round.betCloseAt) return reason('GAME_BET_CLOSED')

  const isOffered = config.modes.includes(mode) && config.assetCodes.includes(assetCode)
  const isRunning = typeof selection !== 'number' || config.runnerIds.includes(selection)
  if (!validSelection(mode, selection) || !isOffered || !isRunning) return reason('INVALID_ARGUMENT')
  if (me.lockedAssetCode && me.lockedAssetCode !== assetCode) return reason('GAME_ASSET_CONFLICT')
  if (!config.betAmounts.includes(betAmount)) return reason('GAME_BET_AMOUNT_NOT_ALLOWED')

  const option = optionIndex(asOption(selection))
  const limit = config.limits[mode][option]
  const total = me.totals[mode][option]
  const wallet = me.wallets[assetCode]
  // Checked before any sum, since `decimalUnits` needs real amounts and a missing limit must not
  // read as no limit.
  if (limit === undefined || total === undefined || !wallet) return '本局投入信息尚未就绪'

  const ofRound = open.filter(order => order.roundId === round.roundId)
  if (ofRound.some(order => order.assetCode !== assetCode)) return reason('GAME_ASSET_CONFLICT')
  // Each sum starts with the new bet, so the results below already include it.
  const sum = (orders: readonly DfjcBetInput[]) =>
    orders.reduce((units, order) => units + decimalUnits(order.betAmount), decimalUnits(betAmount))
  const onOption = ofRound.filter(order => order.mode === mode && selectionOf(order) === selection)
  // With a limit of 100, a total of 60 and an open bet of 20, a new bet of 20 just fits (20 + 20 +
  // 60 = 100), while 30 makes 110 and is refused.
  if (sum(onOption) + decimalUnits(total) > decimalUnits(limit)) return reason('GAME_BET_LIMIT_REACHED')
  // The balance may not show open bets of earlier rounds either.
  const inAsset = open.filter(order => order.assetCode === assetCode)
  return sum(inAsset) > decimalUnits(wallet.availableBalance) ? reason(NO_BALANCE, assetCode) : ''
}
