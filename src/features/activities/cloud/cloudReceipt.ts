/*
 * Checks the server's reply to a join against the request that caused it. checkReceipt compares
 * ids, price, quantity and payment, and checkEntry then looks for the new entry in the round's own
 * list. Each mismatch throws, and assertCloudMutationReceipt turns whatever was thrown into one
 * RESULT_UNKNOWN error. Success has no value of its own: the call just returns.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import { readCloudParticipation } from '#/core/commerce/cloudAmounts'
import type { Row } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import { fields, idText, isRecord, type Fields } from '#/core/read/fields'
import { MOST_SHARES } from './cloudJoin'

const ROUND_STATUSES = ['OPEN', 'SETTLED', 'REFUNDING', 'CANCELLED']

const invalid = (field: string) => new Error(`invalid cloud receipt: ${field}`)

const ensure = (condition: boolean, field: string) => {
  if (!condition) throw invalid(field)
}

const readId = (value: unknown, field: string) => {
  const id = idText(value)
  if (id === null) throw invalid(field)
  return id
}

/**
 * Compares values, not spelling, since the request and the reply may write the same amount
 * differently.
 */
const sameAmount = (one: string, other: string) => decimalUnits(one) === decimalUnits(other)

/** The round lists the new entry with what was bought and paid. */
const checkEntry = (round: Fields, receipt: Fields, quantity: number, candyPaid: string) => {
  const { myEntries } = round.record
  if (!Array.isArray(myEntries)) throw invalid('group.myEntries')
  const entryId = receipt.id('entryId')
  // The ids are read strictly while searching, so a row with an unreadable id ahead of the match
  // fails the whole receipt.
  const entry = myEntries.filter(isRecord).find(row => readId(row.id, 'group.myEntries.id') === entryId)
  const own = fields(entry, invalid)
  ensure(own.id('group_id') === receipt.id('groupId'), 'group.myEntries.group_id')
  ensure(own.record.quantity === quantity, 'group.myEntries.quantity')
  ensure(sameAmount(own.text('candy_paid'), candyPaid), 'group.myEntries.candy_paid')
}

const checkReceipt = (request: Row, reply: unknown) => {
  const receipt = fields(reply, invalid)
  // Read for its check alone, as the early return below would otherwise let a receipt without an
  // entry id through.
  receipt.id('entryId')
  const groupId = receipt.id('groupId')
  const { amount, itemId } = request
  const isByAmount = amount !== undefined && amount !== null
  const round = isRecord(receipt.record.group) ? fields(receipt.record.group, invalid) : undefined
  // The group may be missing or null, but a value that isn't a record is refused rather than taken
  // as missing.
  ensure(round !== undefined || receipt.record.group == null, 'group')
  if (round) {
    ensure(round.id('id') === groupId, 'group.id')
    if (itemId != null) ensure(round.id('item_id') === readId(itemId, 'itemId'), 'group.item_id')
  }
  // A one-share request whose round gives no unitPrice, or that has no round, is done once the ids
  // agree. A request by amount always goes through the checks below.
  if (!isByAmount && round?.record.unitPrice === undefined) return

  if (!round) throw invalid('group')
  round.oneOf('kind', ['CLOUD'])
  const status = round.oneOf('status', ROUND_STATUSES)
  const participation = readCloudParticipation(round.record)
  if (!participation) throw invalid('group.unitPrice')

  // A request without an amount bought exactly one share; one with an amount may have bought up to
  // a million.
  const quantity = receipt.integer('quantity', 1, isByAmount ? Number(MOST_SHARES) : 1)
  const unitPrice = receipt.text('unitPrice')
  const candyPaid = receipt.text('candyPaid')
  ensure(decimalUnits(unitPrice) > 0n && sameAmount(unitPrice, participation.unitPrice), 'unitPrice')
  // Exact in bigint: 3 shares at 0.5 must have cost 1.5.
  ensure(decimalUnits(candyPaid) === decimalUnits(unitPrice) * BigInt(quantity), 'candyPaid')
  ensure(decimalUnits(receipt.text('couponPaid')) === 0n, 'couponPaid')
  // What was paid must also be what the user asked to put in, not merely a sum that fits the
  // quantity.
  if (isByAmount) ensure(typeof amount === 'string' && sameAmount(amount, candyPaid), 'amount')
  checkEntry(round, receipt, quantity, candyPaid)
  // Read for its check: a settled round has to name its winning entry.
  if (status === 'SETTLED') round.id('winner_entry_id')
}

/** A join counts as confirmed only when its receipt adds up and shows the entry in the round; anything else stays open. */
export const assertCloudMutationReceipt = (request: Row, reply: unknown) => {
  try {
    checkReceipt(request, reply)
  } catch {
    // Which field was wrong helps nobody who has just paid.
    throw codedError('RESULT_UNKNOWN', '云购回执尚未核对完整，请使用原操作核实，勿重复投入。')
  }
}
