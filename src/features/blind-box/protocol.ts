/*
 * Turns untyped server replies into typed blind-box data, or throws. Field readers check the shape
 * of single values; the exported readers then check that the values fit each other, so callers
 * needn't repeat either. Amounts stay text and are compared as bigint units, and calendar dates
 * are compared as day numbers. A receipt passes through the equipment checks, then those for a
 * fresh opening, and last a comparison with the request.
 */
import { decimalFixed, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { codedError } from '#/core/journal/codedError'
import { type Fields, fields, idText } from '#/core/read/fields'
import { type OffsetPage, readOffsetPage } from '#/core/read/offsetPage'
import { beijingDay, beijingMidnight, DAY_MS } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

/** Ids and versions are decimal text, since many are longer than a number can hold. */
type BlindBoxId = string

/** Every piece of equipment pays once a day for so long. */
export const PAYOUT_DAYS = 20
/**
 * Both the highest zone id and the largest number of zones in a home reply.
 */
const ZONE_COUNT = 5
const QUALITIES = 5

/**
 * A function rather than one shared error, so that each failure has its own stack; `fields` takes
 * it to make its errors too.
 */
const invalid = () => new Error('盲盒资料暂未同步完整，请重新加载。')

const ensure = (condition: boolean) => {
  if (!condition) throw invalid()
}

/** An id that came from a route or a journal. */
export const blindBoxId = (value: unknown): BlindBoxId => {
  const id = idText(value)
  if (id === null) throw invalid()
  return id
}

export const blindBoxZoneId = (value: unknown): BlindBoxId => {
  const id = blindBoxId(value)
  // `Number` may round a very long id, but never down to five or less, so the comparison holds for
  // ids of any length.
  ensure(Number(id) <= ZONE_COUNT)
  return id
}

/**
 * Takes the row first and the name second, so that `timestamp(row)` can be handed to
 * `row.nullable` as a reader.
 */
const timestamp = (row: Fields) => (name: string) => {
  // The text must end in Z or an offset. Without one, the same text could mean different moments
  // on different devices.
  const text = row.matching(name, /T.*(?:Z|[+-]\d\d:\d\d)$/i)
  return Number.isNaN(parseInstant(text)) ? row.fail(name) : text
}

/** The number of a calendar date, as `beijingDay` counts them; null for a date that no calendar has. */
const dayNumber = (date: string) => {
  // UTC midnight makes the division come out whole: 1970-01-02 gives 1. Day numbers can therefore
  // be added to and compared without regard to months or clock changes.
  const midnight = parseInstant(`${date}T00:00:00Z`)
  return Number.isNaN(midnight) ? null : midnight / DAY_MS
}

/**
 * The pattern alone would let 2025-02-30 through; the day number catches it.
 */
const calendarDate = (row: Fields) => (name: string) => {
  const date = row.matching(name, /^\d{4}-\d\d-\d\d$/)
  return dayNumber(date) === null ? row.fail(name) : date
}

const isZero = (amount: AmountText) => decimalUnits(amount) === 0n
/**
 * Compares values, not spelling: '28' and '28.0' are the same amount.
 */
const sameAmount = (one: AmountText, other: AmountText) => decimalUnits(one) === decimalUnits(other)

const readPrize = (row: Fields) => ({
  id: row.id('id'),
  /** 1 to 5: bronze, silver, gold, diamond and king. */
  quality: row.integer('quality', 1, QUALITIES),
  name: row.filledText('name'),
  imageUrl: row.text('imageUrl'),
  totalReward: row.amount('totalReward'),
  dailyReward: row.amount('dailyReward'),
  lastDayReward: row.amount('lastDayReward'),
})

export type BlindBoxPrize = ReturnType<typeof readPrize>

const areDifferent = (values: readonly unknown[]) => new Set(values).size === values.length

/**
 * Reads the fields first and then checks them against each other. Prizes are sorted here, so users
 * of a zone may rely on their order.
 */
const readZone = (row: Fields) => {
  const zone = {
    id: blindBoxZoneId(row.record.id),
    code: row.filledText('code'),
    name: row.filledText('name'),
    imageUrl: row.text('imageUrl'),
    description: row.text('description'),
    price: row.amount('price'),
    stock: row.integer('stock'),
    status: row.oneOf('status', ['ACTIVE']),
    version: row.id('version', 0),
    /** The version of prices, prizes and payouts; an opening names the one that the user agreed to. */
    configVersion: row.id('configVersion', 0),
    durationDays: row.oneOf('durationDays', [PAYOUT_DAYS]),
    probabilitiesConfigured: row.boolean('probabilitiesConfigured'),
    canOpen: row.boolean('canOpen'),
    unavailableReason: row.text('unavailableReason'),
    /** One of each quality, lowest first. */
    prizes: row.list('prizes', readPrize).sort((a, b) => a.quality - b.quality),
  }
  const { prizes, canOpen, probabilitiesConfigured, stock } = zone
  // Five prizes, all of different quality and each from 1 to 5, can only be one of each. Qualities
  // 1, 2, 3, 4, 4 have the right count but make a set of four, and are refused.
  ensure(prizes.length === QUALITIES && areDifferent(prizes.map(({ quality }) => quality)))
  ensure(areDifferent(prizes.map(({ id }) => id)))
  // This binds open zones only: a closed one may have no stock or no odds and can still be shown.
  ensure(!canOpen || (probabilitiesConfigured && stock > 0))
  return zone
}

export type BlindBoxZone = ReturnType<typeof readZone>

export const readBlindBoxZone = (reply: unknown): BlindBoxZone => readZone(fields(reply, invalid))

/**
 * The counts are read as ids that may be 0, so they are decimal text and not numbers to add up.
 */
const readSummary = (row: Fields) => ({
  availableCandy: row.amount('availableCandy'),
  ownedCount: row.id('ownedCount', 0),
  activeCount: row.id('activeCount', 0),
  completedCount: row.id('completedCount', 0),
  totalExpectedReward: row.amount('totalExpectedReward'),
  totalPaid: row.amount('totalPaid'),
  todayReward: row.amount('todayReward'),
  nextPayoutAt: row.nullable('nextPayoutAt', timestamp(row)),
})

/** What the app's texts promise: under other rules they would be wrong, so it refuses to show anything. */
const readRules = (row: Fields) => ({
  assetCode: row.oneOf('assetCode', ['CANDY']),
  durationDays: row.oneOf('durationDays', [PAYOUT_DAYS]),
  payoutMode: row.oneOf('payoutMode', ['AUTO_DAILY']),
  timezone: row.oneOf('timezone', ['Asia/Shanghai']),
  stockMode: row.oneOf('stockMode', ['TOTAL']),
  stackable: row.oneOf('stackable', [true]),
  quantityPerOpen: row.oneOf('quantityPerOpen', [1]),
  extraPrincipalRefund: row.oneOf('extraPrincipalRefund', [false]),
})

/**
 * An empty list of zones is valid. A zone that can't be read isn't left out: its error refuses the
 * whole home.
 */
export const readBlindBoxHome = (reply: unknown) => {
  const home = fields(reply, invalid)
  // Ids are text, hence the conversion; `readZone` has already held them to five at most, so it is
  // exact.
  const zones = home.list('zones', readZone).sort((a, b) => Number(a.id) - Number(b.id))
  ensure(zones.length <= ZONE_COUNT && areDifferent(zones.map(({ id }) => id)))
  return {
    zones,
    summary: home.object('summary', readSummary),
    rules: home.object('rules', readRules),
    serverTime: timestamp(home)('serverTime'),
  }
}

export type BlindBoxHome = ReturnType<typeof readBlindBoxHome>

/**
 * Checks single fields only. `readBlindBoxEquipment` adds the checks between them, so read
 * equipment through that one.
 */
const readEquipmentFields = (row: Fields) => ({
  id: row.id('id'),
  orderNo: row.filledText('orderNo'),
  zoneId: blindBoxZoneId(row.record.zoneId),
  zoneName: row.filledText('zoneName'),
  prizeId: row.id('prizeId'),
  quality: row.integer('quality', 1, QUALITIES),
  name: row.filledText('name'),
  imageUrl: row.text('imageUrl'),
  /** What the opening cost. */
  price: row.amount('price'),
  durationDays: row.oneOf('durationDays', [PAYOUT_DAYS]),
  /** Over all days, the price included. */
  totalReward: row.amount('totalReward'),
  dailyReward: row.amount('dailyReward'),
  lastDayReward: row.amount('lastDayReward'),
  paidDays: row.integer('paidDays', 0, PAYOUT_DAYS),
  paidAmount: row.amount('paidAmount'),
  remainingDays: row.integer('remainingDays', 0, PAYOUT_DAYS),
  remainingAmount: row.amount('remainingAmount'),
  firstRewardDate: calendarDate(row)('firstRewardDate'),
  lastRewardDate: calendarDate(row)('lastRewardDate'),
  nextRewardDate: row.nullable('nextRewardDate', calendarDate(row)),
  nextPayoutAt: row.nullable('nextPayoutAt', timestamp(row)),
  status: row.oneOf('status', ['ACTIVE', 'COMPLETED']),
  createdAt: timestamp(row)('createdAt'),
})

export type BlindBoxEquipment = ReturnType<typeof readEquipmentFields>

/**
 * The next payout falls as many days after the first as have been paid, at midnight in Beijing.
 * With a first date of 2025-03-12 and five days paid, that is 2025-03-17, or 16:00 UTC on the
 * 16th. A missing date fails, so active equipment must name its next payout.
 */
const isNextPayout = ({ nextRewardDate, nextPayoutAt, firstRewardDate, paidDays }: BlindBoxEquipment) => {
  const next = nextRewardDate === null ? null : dayNumber(nextRewardDate)
  return (
    next !== null &&
    next === Number(dayNumber(firstRewardDate)) + paidDays &&
    parseInstant(nextPayoutAt) === beijingMidnight(next)
  )
}

/** Days, dates and amounts must tell one story. */
const agreesWithItself = (equipment: BlindBoxEquipment) => {
  const { paidDays, remainingDays, firstRewardDate, lastRewardDate, paidAmount, remainingAmount } = equipment
  // Bigint units keep the comparisons below exact, where floats would take 32.200000000000000001
  // for 32.2.
  const total = decimalUnits(equipment.totalReward)
  if (paidDays + remainingDays !== PAYOUT_DAYS) return false
  // The first day counts as one of the twenty, hence the -1: from 2025-03-12 the last is
  // 2025-03-31.
  if (dayNumber(lastRewardDate) !== Number(dayNumber(firstRewardDate)) + PAYOUT_DAYS - 1) return false
  if (decimalUnits(paidAmount) > total || decimalUnits(remainingAmount) > total) return false
  // With all days paid, equipment may no longer be active. Past this line the status is COMPLETED,
  // the only other one that the reader lets through.
  if (equipment.status === 'ACTIVE') return paidDays < PAYOUT_DAYS && isNextPayout(equipment)
  const hasEnded = equipment.nextRewardDate === null && equipment.nextPayoutAt === null
  // Completed equipment has paid the exact total, owes nothing and names no further payout.
  return paidDays === PAYOUT_DAYS && hasEnded && isZero(remainingAmount) && decimalUnits(paidAmount) === total
}

export const readBlindBoxEquipment = (reply: unknown): BlindBoxEquipment => {
  const equipment = readEquipmentFields(fields(reply, invalid))
  ensure(agreesWithItself(equipment))
  return equipment
}

/**
 * Takes the raw reply instead of `Fields`, which lets it serve as `readRow` for
 * `readBlindBoxPage`. `dayNo` counts from 1, unlike `paidDays`, which may be 0.
 */
export const readBlindBoxReward = (reply: unknown) => {
  const row = fields(reply, invalid)
  return {
    id: row.id('id'),
    equipmentId: row.id('equipmentId'),
    orderNo: row.filledText('orderNo'),
    name: row.filledText('name'),
    dayNo: row.integer('dayNo', 1, PAYOUT_DAYS),
    dueDate: calendarDate(row)('dueDate'),
    amount: row.amount('amount'),
    balanceAfter: row.amount('balanceAfter'),
    paidAt: timestamp(row)('paidAt'),
  }
}

/** One daily instalment that has been paid. */
export type BlindBoxPayout = ReturnType<typeof readBlindBoxReward>

export interface BlindBoxPage<Row> extends OffsetPage<Row> {
  serverTime: string
}

export const readBlindBoxPage = <Row>(reply: unknown, readRow: (row: unknown) => Row): BlindBoxPage<Row> => {
  const page = fields(reply, invalid)
  // Row readers wrap their input in `fields` themselves, so they get the bare record. One that
  // throws refuses the page rather than shorten it.
  return { ...readOffsetPage(page, ({ record }) => readRow(record)), serverTime: timestamp(page)('serverTime') }
}

/**
 * Accepts only what a box opened just now can look like; equipment that is sound but has already
 * paid is refused. It knows nothing of the request, which `assertBlindBoxMutationReceipt`
 * compares.
 */
export const readBlindBoxOpenReceipt = (reply: unknown) => {
  const row = fields(reply, invalid)
  const receipt = {
    equipment: readBlindBoxEquipment(row.record.equipment),
    paid: row.amount('paid'),
    balance: row.amount('balance'),
    stock: row.integer('stock'),
    configVersion: row.id('configVersion', 0),
    serverTime: timestamp(row)('serverTime'),
  }
  const { equipment } = receipt
  // The payment must match the price recorded on the equipment, to the last decimal place.
  ensure(sameAmount(receipt.paid, equipment.price))
  ensure(equipment.status === 'ACTIVE' && equipment.paidDays === 0 && isZero(equipment.paidAmount))
  ensure(sameAmount(equipment.remainingAmount, equipment.totalReward))
  // The first payout comes on the Beijing day after the opening. A box opened at
  // 2025-03-10T15:59:59Z was opened on the 10th there and pays first on the 11th; one second
  // later, both move on by a day.
  ensure(dayNumber(equipment.firstRewardDate) === beijingDay(parseInstant(equipment.createdAt)) + 1)
  return receipt
}

export type BlindBoxOpenReceipt = ReturnType<typeof readBlindBoxOpenReceipt>

/** An opening counts as confirmed only when its receipt shows fresh equipment of the zone and prices that were asked for. */
export const assertBlindBoxMutationReceipt = (request: Record<string, unknown>, reply: unknown) => {
  // The request is read within the `try` as well, so an unreadable zone id in it also ends as
  // RESULT_UNKNOWN.
  try {
    const { equipment, configVersion } = readBlindBoxOpenReceipt(reply)
    ensure(blindBoxZoneId(request.zoneId) === equipment.zoneId)
    // `idText` gives null for a version that it can't read, which equals no `configVersion`, so
    // the opening stays unconfirmed.
    ensure(idText(request.configVersion, 0) === configVersion)
  } catch {
    // Which field was wrong helps nobody who has just paid.
    throw codedError('RESULT_UNKNOWN', '开盒结果暂未核对完整，请使用原操作确认，勿重复支付。')
  }
}

/** Two places, cut and not rounded. */
export const formatBlindBoxAmount = (amount: AmountText) => decimalFixed(amount)
