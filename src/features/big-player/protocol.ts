import { CODES } from '#/core/backend/commands/codes'
import { decimalUnits } from '#/core/backend/strictDecimals'
import { codedError } from '#/core/journal/codedError'
import { type Fields, fields, idText } from '#/core/read/fields'
import { readOffsetPage } from '#/core/read/offsetPage'
import { parseInstant } from '#/core/time/instant'

import { validateBigPlayerProfile } from './contacts'

/** One for bids, refund applications and contacts: while one of them is open, nothing new goes out. */
export const BIG_PLAYER_SCOPE = 'big-player:action'

const SEATS = 10
const ONE_CANDY = decimalUnits('1')
const MOST_CANDY = decimalUnits('999999999999999')

const invalid = () => new Error('大玩家资料暂未同步完整，请重新加载。')

const ensure = (condition: boolean) => {
  if (!condition) throw invalid()
}

const isZero = (amount: string) => decimalUnits(amount) === 0n
const isSame = (one: string, other: string) => decimalUnits(one) === decimalUnits(other)
const isAbove = (one: string, other: string) => decimalUnits(one) > decimalUnits(other)

/** Deposits are whole candy; zeros behind the point may follow. */
const wholeCandy = (row: Fields) => (name: string) => {
  const amount = row.amount(name)
  const units = decimalUnits(amount)
  return units % ONE_CANDY === 0n && units <= MOST_CANDY ? amount : row.fail(name)
}

const positiveCandy = (row: Fields) => (name: string) => {
  const amount = wholeCandy(row)(name)
  return isZero(amount) ? row.fail(name) : amount
}

const timestamp = (row: Fields) => (name: string) => {
  const text = row.matching(name, /T.*(?:Z|[+-]\d\d:\d\d)$/i)
  return Number.isNaN(parseInstant(text)) ? row.fail(name) : text
}

const seatNumber = (row: Fields) => row.integer('slotId', 1, SEATS)

const readSlot = (row: Fields) => {
  const displayName = row.nullable('displayName', row.text)
  const slot = {
    slotId: seatNumber(row),
    /** Rises with every change; a bid names the one that the user saw. */
    version: row.id('version', 0),
    userId: row.nullable('userId', row.id),
    userNo: row.nullable('userNo', row.text),
    displayName,
    nickname: row.has('nickname') ? row.nullable('nickname', row.text) : displayName,
    avatarUrl: row.nullable('avatarUrl', row.text),
    profileUpdatedAt: row.has('profileUpdatedAt') ? row.nullable('profileUpdatedAt', timestamp(row)) : null,
    wechat: row.nullable('wechat', row.text),
    qq: row.nullable('qq', row.text),
    amount: wholeCandy(row)('amount'),
    /** Null at the cap, where nobody can bid any more. */
    nextMinimumBid: row.nullable('nextMinimumBid', positiveCandy(row)),
    status: row.oneOf('status', ['EMPTY', 'OCCUPIED', 'REFUND_PENDING']),
    pendingRefundId: row.nullable('pendingRefundId', row.id),
    occupiedAt: row.nullable('occupiedAt', timestamp(row)),
    updatedAt: timestamp(row)('updatedAt'),
  }
  const { status, userId, amount, nextMinimumBid, pendingRefundId } = slot
  const isEmpty = status === 'EMPTY'
  ensure(isEmpty === (userId === null) && isEmpty === isZero(amount))
  ensure((pendingRefundId !== null) === (status === 'REFUND_PENDING'))
  ensure(nextMinimumBid === null || isAbove(nextMinimumBid, amount))
  return slot
}

export type BigPlayerSlot = ReturnType<typeof readSlot>

const readRefund = (row: Fields) => ({
  id: row.id('id'),
  slotId: seatNumber(row),
  amount: positiveCandy(row)('amount'),
  /** SUPERSEDED: someone took the seat, and the deposit went back at once. */
  status: row.oneOf('status', ['PENDING', 'REFUNDED', 'REJECTED', 'SUPERSEDED']),
  appliedAt: timestamp(row)('appliedAt'),
  /** From then on the staff may decide. */
  eligibleAt: timestamp(row)('eligibleAt'),
  reviewedAt: row.nullable('reviewedAt', timestamp(row)),
  refundedAt: row.nullable('refundedAt', timestamp(row)),
  reviewReason: row.nullable('reviewReason', row.text) ?? '',
  canReviewRefund: row.boolean('canReviewRefund'),
})

export type BigPlayerRefund = ReturnType<typeof readRefund>

const readBid = (row: Fields) => {
  const bid = {
    id: row.id('id'),
    slotId: seatNumber(row),
    /** The whole deposit on the seat after the bid. */
    amount: positiveCandy(row)('amount'),
    /** What the bid newly froze. */
    addedAmount: positiveCandy(row)('addedAmount'),
    isRaise: row.boolean('isRaise'),
    createdAt: timestamp(row)('createdAt'),
  }
  ensure(bid.isRaise ? isAbove(bid.amount, bid.addedAmount) : isSame(bid.amount, bid.addedAmount))
  return bid
}

export type BigPlayerBid = ReturnType<typeof readBid>

const readProfile = (row: Fields) => {
  const displayName = row.text('displayName')
  return {
    displayName,
    nickname: row.optional('nickname', row.text) ?? displayName,
    profileUpdatedAt: row.has('profileUpdatedAt') ? row.nullable('profileUpdatedAt', timestamp(row)) : null,
    wechat: row.text('wechat'),
    qq: row.text('qq'),
    saved: row.boolean('saved'),
  }
}

export type BigPlayerProfile = ReturnType<typeof readProfile>

/** The first five are what the app's texts promise: under other rules it refuses to show anything. */
const readRules = (row: Fields) => ({
  slotCount: row.oneOf('slotCount', [SEATS]),
  assetCode: row.oneOf('assetCode', ['CANDY']),
  integerOnly: row.oneOf('integerOnly', [true]),
  bidAmountMode: row.oneOf('bidAmountMode', ['TOTAL']),
  maxSlotsPerUser: row.oneOf('maxSlotsPerUser', [1]),
  minimumBid: positiveCandy(row)('minimumBid'),
  maximumBid: positiveCandy(row)('maximumBid'),
  minimumIncrement: positiveCandy(row)('minimumIncrement'),
  refundThreshold: positiveCandy(row)('refundThreshold'),
  refundWaitDays: row.integer('refundWaitDays'),
  refundRequiresManualReview: row.boolean('refundRequiresManualReview'),
  pendingRefundCanBeOutbid: row.boolean('pendingRefundCanBeOutbid'),
})

const readOwnPosition = (row: Fields) => ({
  slot: row.nullable('slot', name => row.object(name, readSlot)),
  profile: row.object('profile', readProfile),
  availableCandy: row.amount('availableCandy'),
  /** The deposit on the own seat, 0 without one. */
  currentStake: wholeCandy(row)('currentStake'),
  canApplyRefund: row.boolean('canApplyRefund'),
  canAcquireSlot: row.boolean('canAcquireSlot'),
  canRaise: row.boolean('canRaise'),
  groupAdminEligible: row.boolean('groupAdminEligible'),
  /** The last application, whatever became of it. */
  pendingRefund: row.nullable('pendingRefund', name => row.object(name, readRefund)),
})

const agree = (one: BigPlayerSlot, other: BigPlayerSlot | undefined) =>
  one.version === other?.version &&
  one.userId === other.userId &&
  one.status === other.status &&
  isSame(one.amount, other.amount)

export const readBigPlayerData = (reply: unknown) => {
  const row = fields(reply, invalid)
  const data = {
    slots: row.list('slots', readSlot).sort((a, b) => a.slotId - b.slotId),
    mine: row.object('mine', readOwnPosition),
    rules: row.object('rules', readRules),
    serverTime: timestamp(row)('serverTime'),
  }
  const { slots, mine } = data
  ensure(slots.length === SEATS && slots.every(({ slotId }, index) => slotId === index + 1))
  ensure(isSame(mine.currentStake, mine.slot?.amount ?? '0'))
  ensure(!mine.slot || (mine.slot.status !== 'EMPTY' && agree(mine.slot, slots[mine.slot.slotId - 1])))
  return data
}

export type BigPlayerOverview = ReturnType<typeof readBigPlayerData>

const recordReaders = { bids: readBid, refunds: readRefund }

export type BigPlayerRecordKind = keyof typeof recordReaders
type BigPlayerRecord = BigPlayerBid | BigPlayerRefund

export const readBigPlayerRecords = (reply: unknown, kind: BigPlayerRecordKind) => {
  ensure(Object.hasOwn(recordReaders, kind))
  const page = fields(reply, invalid)
  return {
    ...readOffsetPage(page, (row): BigPlayerRecord => recordReaders[kind](row)),
    serverTime: timestamp(page)('serverTime'),
  }
}

export type BigPlayerRecordPage = ReturnType<typeof readBigPlayerRecords>

type Request = Record<string, unknown>

const confirmContacts = (request: Request, reply: unknown) => {
  const row = fields(reply, invalid)
  const saved = readProfile(row)
  const { wechat = '', qq = '' } = request
  ensure(typeof wechat === 'string' && typeof qq === 'string')
  const sent = validateBigPlayerProfile({ wechat: String(wechat), qq: String(qq) })
  ensure(saved.saved && saved.wechat === sent.wechat && saved.qq === sent.qq)
  if (row.has('slot')) row.nullable('slot', name => row.object(name, readSlot))
}

const confirmRefund = (request: Request, reply: unknown) => {
  const refund = readRefund(fields(reply, invalid))
  ensure(request.slotId === refund.slotId && idText(request.expectedVersion, 0) !== null)
  ensure(refund.status === 'PENDING' && refund.reviewedAt === null && refund.refundedAt === null)
}

const confirmBid = (request: Request, reply: unknown) => {
  const row = fields(reply, invalid)
  const bid = row.object('bid', readBid)
  const slot = row.object('slot', readSlot)
  const amount = String(request.amount)
  const seen = idText(request.expectedVersion, 0)
  ensure(bid.slotId === request.slotId && slot.slotId === bid.slotId && slot.status === 'OCCUPIED')
  ensure(seen !== null && BigInt(slot.version) > BigInt(seen))
  ensure([bid.amount, slot.amount, positiveCandy(row)('currentStake')].every(each => isSame(each, amount)))
  row.amount('availableCandy')
}

const receiptChecks = new Map<string, typeof confirmBid>([
  [CODES.bidForSeat, confirmBid],
  [CODES.saveSeatContact, confirmContacts],
  [CODES.giveUpSeat, confirmRefund],
])

/** An operation counts as confirmed only when its receipt shows just what was asked for. */
export const assertBigPlayerMutationReceipt = (code: string, request: Request, reply: unknown) => {
  try {
    receiptChecks.get(code)?.(request, reply)
  } catch {
    // Which field was wrong helps nobody whose candy is frozen.
    throw codedError('RESULT_UNKNOWN', '操作回执暂不完整，请使用原操作核对结果。')
  }
}
