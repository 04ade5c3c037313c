/*
 * Reads a bet before it is used, the server's receipt for it, and the answer to a question about
 * one order. The order number ties the three together: an answer has to carry the number asked
 * for, and an accepted receipt inside it has to carry the same one. `matchesDfjcReceipt` then
 * compares a receipt with the whole bet. Data that breaks a rule throws, while a receipt for a
 * different bet only gives false.
 */
import { compareAmount, decimalUnits } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'

import {
  type DfjcMode,
  dfjcModes,
  type DfjcSelection,
  type DfjcSide,
  dfjcSides,
  isSideMode,
  type OptionAmounts,
  optionIndex,
  readPrivateTotals,
  readSelection,
} from './options'
import { dfjcOrderNo, ensure, gameMessage, raceFields } from './raceFields'
import { type RaceAsset, readAsset } from './round'
import { type DfjcWallet, parseDfjcWallet } from './state'

/** One bet, as it is kept on the device and sent. The order number makes it safe to repeat. */
export interface DfjcBetInput {
  orderNo: string
  roundId: string
  ruleVersion: string
  betAmount: AmountText
  assetCode: RaceAsset
  mode: DfjcMode
  /**
   * Present in modes that choose a car; in `size` and `parity` the key is left out and `side` is
   * there instead.
   */
  runnerId?: number
  side?: DfjcSide
}

/**
 * Builds a new object from known fields, so extra ones are dropped.
 */
export const parseDfjcBetInput = (value: unknown): DfjcBetInput => {
  const row = raceFields(value, 'bet input')
  const mode = row.oneOf('mode', dfjcModes)
  const betAmount = row.decimal('betAmount')
  // The decimal pattern lets '0' and '0.000' through, so a stake of nothing is caught here.
  ensure(decimalUnits(betAmount) > 0n, 'betAmount')
  const order = {
    orderNo: row.orderNo(),
    roundId: row.roundId(),
    ruleVersion: row.filled('ruleVersion'),
    betAmount,
    assetCode: readAsset(row, false) as RaceAsset,
    mode,
  }
  if (isSideMode(mode)) {
    // Stricter than `readSelection`: a key that is there with null already fails, so a kept bet
    // has no trace of the other kind of choice.
    ensure(!row.has('runnerId'), 'runnerId')
    return { ...order, side: row.oneOf<DfjcSide>('side', dfjcSides[mode]) }
  }
  ensure(!row.has('side'), 'side')
  return { ...order, runnerId: row.integer('runnerId', 1, 10) }
}

/** A bet that the server took, with the player's totals and balance after it. */
export interface DfjcReceipt extends DfjcSelection {
  gameCode: 'ZAV'
  status: 'ACCEPTED'
  orderNo: string
  betId: string
  roundId: string
  ruleVersion: string
  acceptedAt: number
  mode: DfjcMode
  assetCode: RaceAsset
  privateRevision: number
  /** The stake of this order. */
  currentBetAmount: AmountText
  totals: OptionAmounts
  totalBetAmount: AmountText
  wallet: DfjcWallet
  userId?: string
}

export const parseDfjcReceipt = (value: unknown): DfjcReceipt => {
  const row = gameMessage(value)
  const mode = row.oneOf('mode', dfjcModes)
  const assetCode = readAsset(row, false) as RaceAsset
  const wallet = parseDfjcWallet(row.record.wallet)
  // The balance has to be in the asset that was bet; otherwise it would be taken for the wrong
  // one.
  ensure(row.record.status === 'ACCEPTED' && wallet.assetCode === assetCode, 'accepted wallet')
  const sums = readPrivateTotals(row, 10)
  const selection = readSelection(row, mode, 10)
  const currentBetAmount = row.decimal('currentBetAmount')
  // Finds the player's total on the chosen option; car 3 in `champion` is at position 2.
  const optionTotal = sums.totals[mode][optionIndex(selection)] ?? '0'
  // That total already includes this order, so the stake may equal it but not exceed it: 5 of 5
  // passes, 6 of 5 does not.
  const isPartOfTotal = compareAmount(currentBetAmount, optionTotal) <= 0
  ensure(decimalUnits(currentBetAmount) > 0n && isPartOfTotal, 'currentBetAmount')
  return {
    gameCode: 'ZAV',
    status: 'ACCEPTED',
    orderNo: row.orderNo(),
    betId: row.identifier('betId'),
    roundId: row.roundId(),
    ruleVersion: row.filled('ruleVersion'),
    acceptedAt: row.integer('acceptedAt'),
    mode,
    ...selection,
    assetCode,
    privateRevision: row.integer('privateRevision'),
    currentBetAmount,
    ...sums,
    wallet,
    userId: row.optional('userId', row.identifier),
  }
}

/**
 * These are compared as they are. Amounts are left out because '5' and '5.00' are the same stake,
 * and the choice because a bet omits what a receipt holds as null.
 */
const identity = ['orderNo', 'roundId', 'ruleVersion', 'mode', 'assetCode'] as const

/** Whether a receipt accepts exactly this bet. */
export const matchesDfjcReceipt = (input: DfjcBetInput, receipt: DfjcReceipt): boolean =>
  identity.every(name => input[name] === receipt[name]) &&
  (input.runnerId ?? null) === receipt.runnerId &&
  (input.side ?? null) === receipt.side &&
  compareAmount(input.betAmount, receipt.currentBetAmount) === 0

/** What the server knows of one order. */
export type DfjcBetQuery = { gameCode: 'ZAV'; orderNo: string } & (
  | { status: 'ACCEPTED'; receipt: DfjcReceipt }
  | { status: 'REJECTED'; receipt: { errorCode: string; message: string } }
  | { status: 'PROCESSING' | 'NOT_FOUND' | 'EXPIRED'; receipt: null }
)

const openStates = ['PROCESSING', 'NOT_FOUND', 'EXPIRED'] as const

/**
 * Without `asked`, an answer about any order is accepted.
 */
export const parseDfjcBetQuery = (value: unknown, asked?: string): DfjcBetQuery => {
  const row = gameMessage(value)
  const orderNo = dfjcOrderNo(row.record.orderNo)
  ensure(asked === undefined || orderNo === asked, 'query orderNo')
  const known = { gameCode: 'ZAV', orderNo } as const
  if (row.record.status === 'ACCEPTED') {
    const receipt = parseDfjcReceipt(row.record.receipt)
    // The receipt has its own order number, which could differ from the one around it.
    ensure(receipt.orderNo === orderNo, 'receipt orderNo')
    return { ...known, status: 'ACCEPTED', receipt }
  }
  if (row.record.status === 'REJECTED') {
    const refusal = raceFields(row.record.receipt, 'rejected')
    // A refusal need not repeat the order number, but one that it gives has to agree.
    ensure(!refusal.has('orderNo') || refusal.record.orderNo === orderNo, 'receipt orderNo')
    const receipt = { errorCode: refusal.filled('errorCode'), message: refusal.filled('message') }
    return { ...known, status: 'REJECTED', receipt }
  }
  // Looking the status up in the list also narrows its type; an unknown one is not found and
  // throws.
  const status = openStates.find(state => state === row.record.status)
  ensure(status !== undefined, 'order status')
  return { ...known, status, receipt: null }
}
