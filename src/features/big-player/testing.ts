/**
 * Builds sample replies of the service about the ten seats for tests. Each builder lays the
 * caller's changes over its defaults, so a test names just the fields it cares about. The larger
 * replies are put together from the smaller: `heldSeat` fills in a `seatReply`, and `holderReply`
 * passes such seats to `overviewReply`.
 */
export const seatReply = (slotId: number, change: object = {}) => ({
  slotId,
  version: 3,
  userId: null,
  userNo: null,
  displayName: null,
  avatarUrl: null,
  wechat: null,
  qq: null,
  amount: '0',
  nextMinimumBid: '100',
  status: 'EMPTY',
  pendingRefundId: null,
  occupiedAt: null,
  updatedAt: '2025-03-10T17:30:00Z',
  ...change,
})

/**
 * What is derived follows the seat: seat 2 at '6000' has userId 902, userNo '1000002' and a next
 * minimum bid of '6100'.
 */
export const heldSeat = (slotId: number, amount: string, change: object = {}) =>
  seatReply(slotId, {
    userId: 900 + slotId,
    userNo: `100000${slotId}`,
    displayName: `席主${slotId}`,
    amount,
    nextMinimumBid: String(Number(amount) + 100),
    status: 'OCCUPIED',
    ...change,
  })

/**
 * Fits the rules in `overviewReply`: 6000 is above the threshold of 5000, and `eligibleAt` is
 * seven days after `appliedAt`.
 */
export const refundReply = (change: object = {}) => ({
  id: 51,
  slotId: 2,
  amount: '6000',
  status: 'PENDING',
  appliedAt: '2025-03-10T17:30:00Z',
  eligibleAt: '2025-03-17T17:30:00Z',
  reviewedAt: null,
  refundedAt: null,
  reviewReason: null,
  canReviewRefund: false,
  ...change,
})

/**
 * `overviewReply` reverses a mapped copy, so the seats arrive as 10 down to 1 while this list
 * keeps its order.
 */
const TEN = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]

/** Nobody holds a seat but the owner of number 1, unless `held` says more. */
export const overviewReply = (
  change: { mine?: object; rules?: object; slots?: unknown } = {},
  held: ReturnType<typeof seatReply>[] = [heldSeat(1, '800')],
) => ({
  slots: TEN.map(slotId => held.find(seat => seat.slotId === slotId) ?? seatReply(slotId)).reverse(),
  serverTime: '2025-03-10T17:30:00+08:00',
  ...change,
  mine: {
    slot: null,
    profile: { displayName: '小禾', wechat: 'xiaohe', qq: '', saved: true },
    availableCandy: '1000.5',
    currentStake: '0',
    canApplyRefund: false,
    canAcquireSlot: true,
    canRaise: false,
    groupAdminEligible: false,
    pendingRefund: null,
    ...change.mine,
  },
  rules: {
    slotCount: 10,
    assetCode: 'CANDY',
    integerOnly: true,
    bidAmountMode: 'TOTAL',
    maxSlotsPerUser: 1,
    minimumBid: '100',
    maximumBid: '1000000',
    minimumIncrement: '100',
    refundThreshold: '5000',
    refundWaitDays: 7,
    refundRequiresManualReview: true,
    pendingRefundCanBeOutbid: true,
    ...change.rules,
  },
})

/** The user holds seat 2. */
export const holderReply = (stake: string, mine: object = {}) => {
  // One object serves as both `mine.slot` and seat 2 of the list, so the two agree unless `mine`
  // replaces the slot.
  const own = heldSeat(2, stake)
  const position = { slot: own, currentStake: stake, canAcquireSlot: false, canRaise: true, canApplyRefund: true }
  return overviewReply({ mine: { ...position, ...mine } }, [heldSeat(1, '800'), own])
}

/**
 * A first bid, hence `addedAmount` equals `amount`. The merge is shallow: a `bid` in `change`
 * replaces the whole bid.
 */
export const bidReceipt = (amount: string, change: object = {}) => ({
  bid: { id: 71, slotId: 1, amount, addedAmount: amount, isRaise: false, createdAt: '2025-03-10T17:30:00Z' },
  slot: heldSeat(1, amount, { version: 4 }),
  currentStake: amount,
  availableCandy: '100.5',
  ...change,
})

export const recordsReply = (rows: unknown[], change: object = {}) => ({
  rows,
  total: rows.length,
  offset: 0,
  limit: 50,
  serverTime: '2025-03-10T17:30:00Z',
  ...change,
})
