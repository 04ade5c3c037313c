import { decimalUnits } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'

import {
  type AnyDfjcMode,
  type DfjcSelection,
  modesOf,
  type OptionAmounts,
  readPrivateTotals,
  readSelection,
  type RunnerCount,
} from './options'
import { addUp, ensure, gameMessage, type RaceFields, raceFields } from './raceFields'
import { type AnyRaceAsset, type DfjcConfig, type DfjcRound, readAsset, readConfig, readRound } from './round'

/** What is the same for every player. */
export interface DfjcPublicState {
  gameCode: 'ZAV'
  serverTime: number
  enabled: boolean
  ready: boolean
  config: DfjcConfig
  round: DfjcRound | null
}

export const parseDfjcPublicState = (value: unknown): DfjcPublicState => {
  const row = gameMessage(value)
  const config = readConfig(row.record.config)
  return {
    gameCode: 'ZAV',
    serverTime: row.integer('serverTime'),
    enabled: row.boolean('enabled'),
    ready: row.boolean('ready'),
    config,
    round: row.nullable('round', () => readRound(row.record.round, config)),
  }
}

export interface DfjcWallet {
  assetCode: AnyRaceAsset
  availableBalance: AmountText
  walletVersion: string
}

export const parseDfjcWallet = (value: unknown, withGem = false): DfjcWallet => {
  const row = raceFields(value, 'wallet')
  const walletVersion = row.matching('walletVersion', /^\d+$/)
  return { walletVersion, assetCode: readAsset(row, withGem), availableBalance: row.decimal('availableBalance') }
}

export interface DfjcSettlementItem extends DfjcSelection {
  mode: AnyDfjcMode
  betAmount: AmountText
  multiplier: AmountText
  /** None when the race was called off. */
  won: boolean | null
  payoutAmount: AmountText
}

/** What one race brought the player. */
export interface DfjcSettlement {
  gameCode: 'ZAV'
  settlementId: string
  roundId: string
  status: 'SETTLED' | 'CANCELLED'
  assetCode: AnyRaceAsset
  privateRevision?: number
  userId?: string
  items: DfjcSettlementItem[]
  totalBetAmount: AmountText
  payoutAmount: AmountText
  refundAmount: AmountText
  profitAmount: AmountText
  lossAmount?: AmountText
  /** The balance after the payout. */
  wallet: DfjcWallet
}

const readItem = (row: RaceFields, count: RunnerCount): DfjcSettlementItem => {
  const mode = row.oneOf('mode', modesOf(count))
  return {
    mode,
    ...readSelection(row, mode, count),
    betAmount: row.decimal('betAmount'),
    multiplier: row.decimal('multiplier'),
    won: row.nullable('won', row.boolean),
    payoutAmount: row.decimal('payoutAmount'),
  }
}

/** A push does not tell how many cars its race had: its ranking or its asset does. */
const looksSixRunner = ({ ranking, assetCode }: Record<string, unknown>) =>
  (Array.isArray(ranking) && ranking.length === 6) || assetCode === 'GEM'

export const parseDfjcSettlement = (value: unknown, sixRunner?: boolean): DfjcSettlement => {
  const row = gameMessage(value)
  const isOlder = sixRunner ?? looksSixRunner(row.record)
  const assetCode = readAsset(row, isOlder)
  const wallet = parseDfjcWallet(row.record.wallet, isOlder)
  ensure(wallet.assetCode === assetCode, 'settlement wallet')
  const { status: given } = row.record
  ensure(given === 'SETTLED' || given === 'CANCELLED', 'settlement status')
  const items = row.rows('items', 'settlement item', item => readItem(item, isOlder ? 6 : 10))
  const totalBetAmount = row.decimal('totalBetAmount')
  const payoutAmount = row.decimal('payoutAmount')
  const refundAmount = row.decimal('refundAmount')
  const profitAmount = row.signedDecimal('profitAmount')
  const stakes = items.map(item => item.betAmount)
  ensure(items.length > 0 && addUp(stakes, totalBetAmount), 'settlement stake')
  const balance = decimalUnits(payoutAmount) + decimalUnits(refundAmount) - decimalUnits(totalBetAmount)
  ensure(balance === decimalUnits(profitAmount), 'settlement totals')
  if (given === 'CANCELLED') {
    const isRefunded = decimalUnits(refundAmount) === decimalUnits(totalBetAmount)
    ensure(isRefunded && items.every(({ won }) => won === null), 'cancelled settlement')
  } else {
    ensure(
      items.every(({ won }) => won !== null),
      'settled items',
    )
  }
  return {
    gameCode: 'ZAV',
    settlementId: row.identifier('settlementId'),
    roundId: row.roundId(),
    status: given,
    assetCode,
    privateRevision: row.optional('privateRevision', name => row.integer(name)),
    userId: row.optional('userId', row.identifier),
    items,
    totalBetAmount,
    payoutAmount,
    refundAmount,
    profitAmount,
    lossAmount: isOlder ? row.optional('lossAmount', row.decimal) : row.decimal('lossAmount'),
    wallet,
  }
}

/** What concerns one player only. */
export interface DfjcMe {
  /** Rises with every change of this block. */
  privateRevision: number
  bettingAllowed: boolean
  bettingDisabledReason: string | null
  /** What the player's first accepted bet of the round was made with. */
  lockedAssetCode: AnyRaceAsset | null
  totals: OptionAmounts
  totalBetAmount: AmountText
  /** The balance that this round is played with. */
  wallet: DfjcWallet
  wallets: Partial<Record<AnyRaceAsset, DfjcWallet>>
  settlement: DfjcSettlement | null
}

export interface DfjcSnapshot extends DfjcPublicState {
  me: DfjcMe
}

const readWallets = (row: RaceFields, wallet: DfjcWallet, assetCodes: readonly AnyRaceAsset[], isOlder: boolean) => {
  if (isOlder && row.isAbsent('wallets')) return { [wallet.assetCode]: wallet }
  const given = raceFields(row.record.wallets, 'wallets').record
  const wallets: DfjcMe['wallets'] = {}
  for (const asset of assetCodes) {
    const held = parseDfjcWallet(given[asset], isOlder)
    ensure(held.assetCode === asset, `wallets.${asset}`)
    wallets[asset] = held
  }
  return wallets
}

const readLockedAsset = ({ record }: RaceFields, isOlder: boolean) => {
  const { lockedAssetCode } = record
  if (lockedAssetCode === null || (isOlder && lockedAssetCode === undefined)) return null
  return readAsset(raceFields({ assetCode: lockedAssetCode }, 'assetCode'), isOlder)
}

export const parseDfjcSnapshot = (value: unknown): DfjcSnapshot => {
  const state = parseDfjcPublicState(value)
  const { config, round } = state
  const isOlder = config.runnerIds.length === 6
  const row = raceFields((value as { me?: unknown }).me, 'me')
  const wallet = parseDfjcWallet(row.record.wallet, isOlder)
  const wallets = readWallets(row, wallet, config.assetCodes, isOlder)
  const lockedAssetCode = readLockedAsset(row, isOlder)
  ensure(isOlder || wallet.assetCode === (lockedAssetCode ?? 'CANDY'), 'selected wallet')
  const settlement = row.nullable('settlement', () => parseDfjcSettlement(row.record.settlement, isOlder))
  ensure(!settlement || settlement.roundId === round?.roundId, 'settlement round')
  const me: DfjcMe = {
    privateRevision: row.integer('privateRevision'),
    bettingAllowed: !isOlder && row.boolean('bettingAllowed'),
    bettingDisabledReason: row.isAbsent('bettingDisabledReason') ? null : row.filled('bettingDisabledReason'),
    lockedAssetCode,
    ...readPrivateTotals(row, isOlder ? 6 : 10),
    wallet,
    wallets,
    settlement,
  }
  return { ...state, me }
}

export const parseDfjcLeave = (value: unknown) => {
  const row = gameMessage(value)
  return { gameCode: 'ZAV', left: row.oneOf('left', [true]) } as const
}
