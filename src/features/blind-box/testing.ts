const decimal = { totalReward: '32.2', dailyReward: '1.61', lastDayReward: '1.61' }

export const prizeReply = (quality: number) => ({
  id: `900719925474099${quality}`,
  quality,
  name: `帽子${quality}`,
  imageUrl: '',
  ...decimal,
})

export const zoneReply = (change: object = {}) => ({
  id: 4,
  code: 'HAT',
  name: '追风帽盒',
  imageUrl: '',
  description: '',
  price: '28',
  stock: 5,
  status: 'ACTIVE',
  version: 3,
  configVersion: 7,
  durationDays: 20,
  probabilitiesConfigured: true,
  canOpen: true,
  unavailableReason: '',
  prizes: [5, 3, 1, 4, 2].map(prizeReply),
  ...change,
})

export const homeReply = (change: object = {}) => ({
  zones: [zoneReply(), zoneReply({ id: 2, name: '晨光衫盒' })],
  summary: {
    availableCandy: '100.129',
    ownedCount: 1,
    activeCount: 1,
    completedCount: 0,
    totalExpectedReward: '32.2',
    totalPaid: '0',
    todayReward: '0',
    nextPayoutAt: null,
  },
  rules: {
    assetCode: 'CANDY',
    durationDays: 20,
    payoutMode: 'AUTO_DAILY',
    timezone: 'Asia/Shanghai',
    stockMode: 'TOTAL',
    stackable: true,
    quantityPerOpen: 1,
    extraPrincipalRefund: false,
  },
  serverTime: '2025-03-10T17:30:00Z',
  ...change,
})

/** Opened at 01:30 on 11 March in Beijing. */
export const equipmentReply = (change: object = {}) => ({
  ...prizeReply(3),
  id: '9007199254740993',
  prizeId: '9007199254740994',
  orderNo: 'BOX1',
  zoneId: 4,
  zoneName: '追风帽盒',
  price: '28',
  durationDays: 20,
  paidDays: 0,
  paidAmount: '0',
  remainingDays: 20,
  remainingAmount: '32.20',
  firstRewardDate: '2025-03-12',
  lastRewardDate: '2025-03-31',
  nextRewardDate: '2025-03-12',
  nextPayoutAt: '2025-03-11T16:00:00Z',
  status: 'ACTIVE',
  createdAt: '2025-03-10T17:30:00Z',
  ...change,
})

export const receiptReply = (change: object = {}) => ({
  equipment: equipmentReply(),
  paid: '28.0',
  balance: '72.129',
  stock: 4,
  configVersion: 7,
  serverTime: '2025-03-10T17:30:00Z',
  ...change,
})

export const payoutReply = (id: number) => ({
  id,
  equipmentId: '9007199254740993',
  orderNo: 'BOX1',
  name: '帽子3',
  dayNo: 1,
  dueDate: '2025-03-12',
  amount: '1.61',
  balanceAfter: '73.739',
  paidAt: '2025-03-11T16:00:00Z',
})

export const pageReply = (rows: unknown[], change: object = {}) => ({
  rows,
  total: rows.length,
  offset: 0,
  limit: 50,
  serverTime: '2025-03-10T17:30:00Z',
  ...change,
})
