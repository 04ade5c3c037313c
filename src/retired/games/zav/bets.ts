/*
 * Checks a bet before it is sent and the answers that come back about it: a receipt, or the state
 * of an order that is queried later. The receipt rule serves both ways, alone and inside an
 * ACCEPTED query. A query is read by its status first, which picks the rule for the rest.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'
import { isRecord } from '#/core/read/fields'

import { named, oneOf, optional, type Read, record, type Rule, where, whole } from '../../contract/rules'
import {
  amount,
  game,
  isPositive,
  isTotal,
  longText,
  mode,
  orderNo,
  roundId,
  runnerId,
  stake,
  text,
  time,
  totals,
  userId,
  wallet,
  zavReader,
} from './fieldRules'

export const parseZavBetInput = zavReader(
  'bet input',
  record({ orderNo, roundId, ruleVersion: text, mode, runnerId, betAmount: stake }),
)
export type ZavBetInput = ReturnType<typeof parseZavBetInput>

const receipt = record(
  {
    gameCode: game,
    status: named('bet status', oneOf('ACCEPTED')),
    totals,
    totalBetAmount: amount,
    mode,
    runnerId,
    currentBetAmount: where(amount, isPositive),
    orderNo,
    roundId,
    betId: text,
    acceptedAt: time,
    ruleVersion: text,
    privateRevision: whole(1),
    wallet,
    userId: optional(userId),
  },
  (bet, at) => {
    // totalBetAmount must equal the sum over both modes and all six runners.
    at.must(isTotal(bet.totalBetAmount, bet.totals), 'totalBetAmount')
    // Runner ids start at 1 and the lists at 0, so a champion bet on runner 3 is found at
    // totals.champion[2]. That total must cover the current bet: with '30' there, a bet of '10'
    // passes and one of '40' fails.
    const onOption = bet.totals[bet.mode][bet.runnerId - 1] ?? '0'
    at.must(decimalUnits(bet.currentBetAmount) <= decimalUnits(onOption), 'currentBetAmount')
  },
)
export type ZavBetReceipt = Read<typeof receipt>
export const parseZavBetReceipt = zavReader('object', receipt)

const rejection = record({
  orderNo,
  gameCode: game,
  status: named('receipt status', oneOf('REJECTED')),
  roundId,
  errorCode: text,
  message: longText,
})
const expiry = record({ orderNo, originalStatus: named('query status', oneOf('ACCEPTED', 'REJECTED')), roundId })

const order = { gameCode: game, orderNo }
/**
 * The loose comparison lets a missing receipt count as null; every other value fails.
 */
const noReceipt: Rule<null> = (value, at) => (value == null ? null : at.as('query receipt').fail())

/** What each outcome of an order tells about it. */
const OUTCOMES = {
  ACCEPTED: record({ ...order, status: oneOf('ACCEPTED'), receipt: named('object', receipt) }),
  PROCESSING: record({ ...order, status: oneOf('PROCESSING'), receipt: noReceipt }),
  NOT_FOUND: record({ ...order, status: oneOf('NOT_FOUND'), receipt: noReceipt }),
  REJECTED: record({ ...order, status: oneOf('REJECTED'), receipt: named('query receipt', rejection) }),
  EXPIRED: record({ ...order, status: oneOf('EXPIRED'), receipt: named('query receipt', expiry) }),
}

export type ZavBetQuery = { [Status in keyof typeof OUTCOMES]: Read<(typeof OUTCOMES)[Status]> }[keyof typeof OUTCOMES]

const query: Rule<ZavBetQuery> = (value, at, row) => {
  const status = isRecord(value) ? value.status : at.fail()
  // hasOwn keeps inherited names such as 'toString' from being taken for a status.
  if (typeof status !== 'string' || !Object.hasOwn(OUTCOMES, status)) return at.as('query status').fail()
  const read: Rule<ZavBetQuery> = OUTCOMES[status as keyof typeof OUTCOMES]
  const found = read(value, at, row)
  // The receipt repeats the order number, and both must agree, or the outcome of one order would
  // be shown for another.
  at.must(!found.receipt || found.receipt.orderNo === found.orderNo, 'query orderNo')
  return found
}
export const parseZavBetQuery = zavReader('object', query)
