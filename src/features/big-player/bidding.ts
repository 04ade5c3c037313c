import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import { codedError } from '#/core/journal/codedError'

import type { BigPlayerOverview, BigPlayerSlot } from './protocol'

/** 1 to 15 digits: whole candy, as it is typed and sent. */
const WHOLE_CANDY = /^[1-9]\d{0,14}$/

export interface BigPlayerRefundRequest {
  slotId: number
  /** The seat's version as the user saw it. */
  expectedVersion: string
}

export interface BigPlayerBidRequest extends BigPlayerRefundRequest {
  /** The new deposit on the seat, not what is added to it. */
  amount: string
}

type SeenSeat = Pick<BigPlayerSlot, 'slotId' | 'version'>

export const isWholeCandy = (text: string) => WHOLE_CANDY.test(text)

/** The seat as it is now; undefined once it is another than the user saw. */
export const unchangedSeat = ({ slots }: BigPlayerOverview, seen: SeenSeat) =>
  slots.find(({ slotId, version }) => slotId === seen.slotId && version === seen.version)

const currentSlot = (data: BigPlayerOverview, seen: SeenSeat) => {
  const slot = unchangedSeat(data, seen)
  if (!slot) throw codedError('CONFLICT', '位置已更新，请重新查看后确认操作。')
  return slot
}

/** What a bid of this total newly freezes: on the own seat only the difference. */
export const addedBidAmount = ({ mine }: BigPlayerOverview, { slotId }: Pick<SeenSeat, 'slotId'>, input: string) => {
  const total = input.trim()
  if (!isWholeCandy(total)) throw new Error('请输入有效的整数糖果。')
  const stake = mine.slot?.slotId === slotId ? mine.currentStake : '0'
  const added = decimalUnits(total) - decimalUnits(stake)
  if (added <= 0n) throw new Error('总出价须高于当前押金。')
  return decimalText(added)
}

export const validateBigPlayerBid = (data: BigPlayerOverview, seen: SeenSeat, input: string): BigPlayerBidRequest => {
  const slot = currentSlot(data, seen)
  const { mine, rules } = data
  const amount = input.trim()
  if (!isWholeCandy(amount)) throw new Error('请输入 1～999999999999999 的整数糖果。')
  const isOwn = mine.slot?.slotId === slot.slotId
  if (mine.slot && !isOwn) throw new Error('你已有位置，只能在原位置追加押金。')
  const isAllowed = isOwn ? mine.canRaise && mine.pendingRefund?.status !== 'PENDING' : mine.canAcquireSlot
  if (!isAllowed) throw new Error('当前暂不能竞拍或追加，请刷新位置状态。')

  const total = decimalUnits(amount)
  if (slot.nextMinimumBid === null || total > decimalUnits(rules.maximumBid)) {
    throw new Error('该出价已达到或超过位置上限。')
  }
  const isTooLow =
    total < decimalUnits(rules.minimumBid) ||
    total < decimalUnits(slot.nextMinimumBid) ||
    total < decimalUnits(slot.amount) + decimalUnits(rules.minimumIncrement)
  if (isTooLow) throw new Error(`本次至少出价 ${slot.nextMinimumBid} 糖果。`)
  if (decimalUnits(addedBidAmount(data, slot, amount)) > decimalUnits(mine.availableCandy)) {
    throw new Error('可用糖果不足，无法冻结本次新增押金。')
  }
  return { slotId: seen.slotId, expectedVersion: seen.version, amount }
}

export const validateBigPlayerRefund = (data: BigPlayerOverview, seen: SeenSeat): BigPlayerRefundRequest => {
  const slot = currentSlot(data, seen)
  const { mine, rules } = data
  if (mine.slot?.slotId !== slot.slotId) throw new Error('只能申请退回自己位置的押金。')
  if (!mine.canApplyRefund || mine.pendingRefund?.status === 'PENDING') {
    throw new Error('当前不能申请退款，请查看押金及退款状态。')
  }
  if (decimalUnits(mine.currentStake) < decimalUnits(rules.refundThreshold)) {
    throw new Error(`当前押金达到 ${rules.refundThreshold} 糖果后可申请退款。`)
  }
  return { slotId: seen.slotId, expectedVersion: seen.version }
}
