import { parseLosslessJson } from '#/core/backend/codec/losslessJson'
import type { AmountText } from '#/core/backend/walletAmounts'
import { codedError } from '#/core/journal/codedError'
import { type Fields, fields, idText } from '#/core/read/fields'
import { type OffsetPage, readOffsetPage } from '#/core/read/offsetPage'
import type { ServerRecord } from '#/core/session/types'
import { parseInstant } from '#/core/time/instant'

const autoStatuses = [
  'NOT_STARTED',
  'RUNNING',
  'STOPPED',
  'INSUFFICIENT_BALANCE',
  'PRODUCT_DISABLED',
  'CONFIG_CHANGED',
  'ACCOUNT_UNAVAILABLE',
] as const
export type AutoStatus = (typeof autoStatuses)[number]

/** Runs of one product on one business day. */
export const DAILY_LIMIT = 15
const MOST_RUNS_BETWEEN_WINS = 1_000_000

export interface Reward {
  readonly candy: AmountText
  readonly coupon: AmountText
}

/** What one run pays; the player's amounts are all that arrives, the returned part of the price included. */
export interface Payout {
  readonly player: Reward
  readonly parent: Reward
  readonly grandparent: Reward
}

/** Counts that may outgrow a number are decimal texts. */
interface AutoProgress {
  readonly status: AutoStatus
  readonly totalCount: string
  readonly winCount: string
  readonly todayCount: number
  readonly todayRemaining: number
  /** Which of all the user's runs wins next. */
  readonly nextWinningSequence: string
  readonly businessDate: string
  /** The rules that the user agreed to by the last start. */
  readonly acceptedVersion: string | null
  readonly nextRunAt: string | null
}

export interface AutoProduct {
  readonly id: string
  readonly productCode: string
  readonly zoneName: string
  readonly name: string
  readonly imageUrl: string
  readonly description: string
  /** Candy for one run. */
  readonly price: AmountText
  readonly winInterval: number
  readonly firstWin: boolean
  readonly rewards: { readonly win: Payout; readonly lose: Payout }
  readonly enabled: boolean
  readonly version: string
  readonly myProgress: AutoProgress
}

export type AutoPage<T> = OffsetPage<T>

export interface AutoCatalogue extends AutoPage<AutoProduct> {
  readonly zones: readonly string[]
}

/** The result of one run. */
export interface AutoDraw {
  readonly id: string
  readonly productId: string
  readonly sequenceNo: string
  readonly won: boolean
  readonly price: AmountText
  readonly candyReward: AmountText
  readonly couponReward: AmountText
  readonly createdAt: string
  /** The product as it stood for this run, when the service kept it. */
  readonly snapshot?: AutoProduct
}

export interface StartInput {
  readonly productId: string
  readonly expectedVersion: string
}

const invalid = () => new Error('AI 购资料暂未同步完整，请重新加载。')

/** The id as it is sent and compared; the page's address may hold anything. */
export const autoId = (value: unknown): string => {
  const id = idText(value)
  if (id === null) throw invalid()
  return id
}

const TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(?:\.\d+)?(?:Z|[+-]\d\d:\d\d)?$/i

const readTime =
  (row: Fields, defaultZone?: '+08:00') =>
  (name: string): string => {
    const text = row.matching(name, TIME)
    return Number.isNaN(parseInstant(text, defaultZone)) ? row.fail(name) : text
  }

const readDay = (row: Fields, name: string): string => {
  const text = row.matching(name, /^\d{4}-\d\d-\d\d$/)
  return Number.isNaN(parseInstant(`${text}T00:00:00Z`)) ? row.fail(name) : text
}

const readReward = (row: Fields): Reward => ({ candy: row.amount('candy'), coupon: row.amount('coupon') })

const readPayout = (row: Fields): Payout => ({
  player: row.object('player', readReward),
  parent: row.object('parent', readReward),
  grandparent: row.object('grandparent', readReward),
})

const readProgress = (row: Fields): AutoProgress => {
  const progress = {
    status: row.oneOf('status', autoStatuses),
    totalCount: row.id('totalCount', 0),
    winCount: row.id('winCount', 0),
    todayCount: row.integer('todayCount', 0, DAILY_LIMIT),
    todayRemaining: row.integer('todayRemaining', 0, DAILY_LIMIT),
    nextWinningSequence: row.id('nextWinningSequence'),
    businessDate: readDay(row, 'businessDate'),
    acceptedVersion: row.nullable('acceptedVersion', name => row.id(name, 0)),
    nextRunAt: row.nullable('nextRunAt', readTime(row)),
  }
  const { status, todayCount, todayRemaining, acceptedVersion, nextRunAt } = progress
  const total = BigInt(progress.totalCount)
  if (todayCount + todayRemaining !== DAILY_LIMIT || BigInt(todayCount) > total) row.fail('todayCount')
  if (BigInt(progress.winCount) > total) row.fail('winCount')
  if (status === 'NOT_STARTED' && (acceptedVersion !== null || total > 0n)) row.fail('status')
  if (status !== 'RUNNING' && nextRunAt !== null) row.fail('nextRunAt')
  return progress
}

const readProductFields = (row: Fields): AutoProduct => {
  row.oneOf('priceAssetCode', ['CANDY'])
  row.oneOf('dailyLimit', [DAILY_LIMIT])
  row.integer('sortOrder', -2_147_483_648)
  return {
    id: row.id('id'),
    productCode: row.filledText('productCode'),
    zoneName: row.filledText('zoneName'),
    name: row.filledText('name'),
    imageUrl: row.text('imageUrl'),
    description: row.text('description'),
    price: row.amount('price'),
    winInterval: row.integer('winInterval', 1, MOST_RUNS_BETWEEN_WINS),
    firstWin: row.boolean('firstWin'),
    rewards: row.object('rewards', rewards => ({
      win: rewards.object('win', readPayout),
      lose: rewards.object('lose', readPayout),
    })),
    enabled: row.boolean('enabled'),
    version: row.id('version', 0),
    myProgress: row.object('myProgress', readProgress),
  }
}

export const readAutoProduct = (reply: unknown) => readProductFields(fields(reply, invalid))

/** A row that moved between two pages comes once, at its first place and with its last values. */
export const mergeRows = <T extends { readonly id: string }>(rows: readonly T[]): readonly T[] => [
  ...new Map(rows.map(row => [row.id, row])).values(),
]

const readPage = <T extends { readonly id: string }>(reply: unknown, readRow: (row: Fields) => T): AutoPage<T> => {
  const page = readOffsetPage(fields(reply, invalid), readRow)
  return { ...page, rows: mergeRows(page.rows) }
}

export const readAutoTasks = (reply: unknown) => readPage(reply, readProductFields)

export const readAutoCatalogue = (reply: unknown): AutoCatalogue => {
  const page = readPage(reply, readProductFields)
  const catalogue = fields(reply, invalid)
  readTime(catalogue)('serverTime')
  const { zones } = catalogue.record
  const isName = (zone: unknown): zone is string => typeof zone === 'string' && zone.trim() !== ''
  if (!Array.isArray(zones) || !zones.every(isName)) throw invalid()
  return { ...page, zones: [...new Set(zones)] }
}

const readSnapshot = (config: unknown, productId: string): AutoProduct | undefined => {
  if (typeof config !== 'string') return undefined
  try {
    const product = readAutoProduct(parseLosslessJson(config))
    return product.id === productId ? product : undefined
  } catch {
    // The result counts without it; only the product's name of that day is lost.
    return undefined
  }
}

const readDraw = (row: Fields): AutoDraw => {
  const productId = row.id('product_id')
  row.id('subscription_id')
  row.id('user_id')
  readDay(row, 'play_date')
  row.integer('daily_no', 1, DAILY_LIMIT)
  return {
    id: row.id('id'),
    productId,
    sequenceNo: row.id('sequence_no'),
    won: row.boolean('won'),
    price: row.amount('price'),
    candyReward: row.amount('candy_reward'),
    couponReward: row.amount('coupon_reward'),
    createdAt: readTime(row, '+08:00')('created_at'),
    snapshot: readSnapshot(row.record.config_json, productId),
  }
}

/** With a product id, every row must be of that product. */
export const readAutoDraws = (reply: unknown, productId?: string): AutoPage<AutoDraw> => {
  const page = readPage(reply, readDraw)
  if (productId !== undefined && page.rows.some(row => row.productId !== productId)) throw invalid()
  return page
}

/** The product that was asked for. */
export const readOneAutoProduct = (reply: unknown, id: string) => {
  const product = readAutoProduct(reply)
  if (product.id !== id) throw invalid()
  return product
}

const confirming = (confirms: (product: AutoProduct, request: ServerRecord) => boolean) => {
  return (request: ServerRecord, reply: unknown) => {
    try {
      if (confirms(readOneAutoProduct(reply, autoId(request.productId)), request)) return
    } catch {
      // A reply that can't be read confirms nothing.
    }
    throw codedError('RESULT_UNKNOWN', '自动参与操作暂未核对完整，请核对原操作后再继续。')
  }
}

/** It runs, by the very rules that the user agreed to. */
export const assertAutoStartReceipt = confirming(({ enabled, version, myProgress }, { expectedVersion }) => {
  const agreed = idText(expectedVersion, 0)
  const { status, acceptedVersion } = myProgress
  return status === 'RUNNING' && enabled && agreed !== null && acceptedVersion === agreed && version === agreed
})

export const assertAutoPauseReceipt = confirming(({ myProgress: { status } }) =>
  ['STOPPED', 'NOT_STARTED'].includes(status),
)
