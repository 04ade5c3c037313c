import { fields, idText } from '#/core/read/fields'

const INCOMPLETE = '租机信息暂时无法读取，请刷新重试'
const AMOUNT = /^\d+(?:\.\d{1,18})?$/
const AMOUNT_FIELD = /(?:price|reward|amount|balance|balance_after|paid)$/i

const invalid = (field: string) => {
  if (field === 'rows') return new Error('租机列表暂时无法读取，请刷新重试')
  return new Error(AMOUNT_FIELD.test(field) ? '租机金额暂时无法读取，请刷新重试' : INCOMPLETE)
}

/** An id that came from a reply or a route, as decimal text: many are longer than a number can hold. */
export const rentalId = (value: unknown): string => {
  const id = idText(value)
  if (id === null) throw new Error(INCOMPLETE)
  return id
}

export const rentalFields = (reply: unknown) => {
  const row = fields(reply, invalid)
  const amount = (name: string) => row.matching(name, AMOUNT)
  /** Words are only shown, so a missing one costs no more than itself. */
  const text = (name: string) => {
    const value = row.record[name]
    return typeof value === 'string' ? value : ''
  }
  return { row, amount, text }
}

export const readRentalLease = (reply: unknown) => {
  const { row, amount, text } = rentalFields(reply)
  return {
    id: row.id('id'),
    lease_no: text('lease_no'),
    product_id: row.id('product_id'),
    product_name: text('product_name'),
    image_url: text('image_url'),
    project_name: text('project_name'),
    running_status: text('running_status'),
    /** What was paid, in candy as all amounts here. */
    price: amount('price'),
    /** Over all days, the price included. */
    total_reward: amount('total_reward'),
    daily_reward: amount('daily_reward'),
    duration_days: row.integer('duration_days'),
    start_date: text('start_date'),
    end_date: text('end_date'),
    expires_on: text('expires_on'),
    /** "ACTIVE" while the term runs, "COMPLETED" after it. */
    status: text('status'),
    statusText: text('statusText'),
    remainingDays: row.integer('remainingDays'),
    /** The server's day: a claim made now counts for it. */
    businessDate: text('businessDate'),
    firstClaimDate: text('firstClaimDate'),
    lastClaimDate: text('lastClaimDate'),
    claimStatus: text('claimStatus'),
    /** The day that earned what can be claimed now. */
    claimableDate: row.nullable('claimableDate', text),
    claimableAmount: amount('claimableAmount'),
    claimedDays: row.integer('claimedDays'),
    claimedAmount: amount('claimedAmount'),
    /** What was never claimed in time. */
    expiredAmount: amount('expiredAmount'),
    serverTime: text('serverTime'),
  }
}

export type RentalLease = ReturnType<typeof readRentalLease>

export const readRentalRecord = (reply: unknown) => {
  const { row, amount, text } = rentalFields(reply)
  return {
    id: row.id('id'),
    lease_id: row.id('lease_id'),
    earning_date: text('earning_date'),
    claim_date: text('claim_date'),
    day_no: row.integer('day_no'),
    amount: amount('amount'),
    balance_after: amount('balance_after'),
    claimed_at: text('claimed_at'),
    lease_no: text('lease_no'),
    product_name: text('product_name'),
    project_name: text('project_name'),
  }
}

export type RentalRecord = ReturnType<typeof readRentalRecord>

export const readRentalClaim = (reply: unknown) => {
  const { row, amount, text } = rentalFields(reply)
  return {
    claimId: row.id('claimId'),
    leaseId: row.id('leaseId'),
    earningDate: text('earningDate'),
    claimDate: text('claimDate'),
    dayNo: row.integer('dayNo'),
    amount: amount('amount'),
    balance: amount('balance'),
  }
}

export interface RentalPage<Row> {
  rows: Row[]
  total: number
  offset: number
  /** How many rows the server gives at once; the next page begins after them. */
  limit: number
  serverTime: string
}

export const readRentalPage = <Row>(reply: unknown, readRow: (row: unknown) => Row): RentalPage<Row> => {
  const { row: page, text } = rentalFields(reply)
  return {
    rows: page.list('rows', ({ record }) => readRow(record)),
    total: page.integer('total'),
    offset: page.integer('offset'),
    limit: page.integer('limit'),
    serverTime: text('serverTime'),
  }
}

const claimTexts = new Map([
  ['NOT_STARTED', '次日起可领取'],
  ['CLAIMABLE', '领取昨日收益'],
  ['CLAIMED', '今日已领取'],
  ['EXPIRED', '领取期已结束'],
])

export const rentalClaimAction = ({ claimStatus }: Pick<RentalLease, 'claimStatus'>) =>
  claimTexts.get(claimStatus) ?? '领取状态待更新'
