/** A cloud item as the service sends it: one fixed share for each user. */
export const share = {
  id: 7,
  group_id: 3,
  product_name: '跑步鞋',
  original_price: '329',
  price: '20',
  participants: 50,
  product_status: 'ACTIVE',
  stock: 1,
}
export const shareRound = {
  id: 3,
  item_id: 7,
  kind: 'CLOUD',
  status: 'OPEN',
  round_no: 1,
  capacity: 50,
  joined: 40,
  myEntries: [],
}

const amounts = {
  unitPrice: '1',
  targetAmount: '50',
  joinedAmount: '40',
  remainingAmount: '10',
  progressPercent: '80',
  myAmount: '0',
  myQuantity: 0,
}

/** The same item where any number of shares can be bought at once. */
export const item = { ...share, ...amounts, canJoin: true, maxJoinAmount: '10' }
export const round = { ...shareRound, ...amounts, myEntryCount: 0, myEntriesTruncated: false, myWon: false }

export const activity = {
  id: 1,
  kind: 'CLOUD',
  state: 'OPEN',
  serverTime: '2026-03-04T12:00:00Z',
  starts_at: '2026-03-01T00:00:00Z',
  items: [item],
}
