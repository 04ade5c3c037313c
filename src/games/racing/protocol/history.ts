/*
 * Builds the request for a page of the player's bet records and reads three kinds of history from
 * the server: those records, the latest races, and the trend of champions. Each parser first
 * checks the game code, then reads the fields through `RaceFields`, and compares several facts
 * that a message tells twice. The first thing that does not fit throws an error labelled with the
 * field or rule, so a caller gets a whole result or none. Nothing is kept between calls.
 */
import type { AmountText } from '#/core/backend/walletAmounts'

import { type AnyDfjcMode, type DfjcSelection, modesOf, readRanking, readSelection, type RunnerCount } from './options'
import { ensure, gameMessage, invalidRaceData, type RaceFields, raceFields } from './raceFields'
import { type AnyRaceAsset, readAsset } from './round'

export type RecordsMode = AnyDfjcMode | 'all'

/**
 * The modes again as values, because the type is gone at run time and `dfjcRecordsRequest` has to
 * test what it is given.
 */
const recordsModes: readonly RecordsMode[] = ['champion', 'size', 'parity', 'top3', 'not-champion', 'all']

export interface RecordsFilter {
  mode?: RecordsMode
  pageSize?: number
  /** The `nextCursor` of the page before. */
  cursor?: string | null
}

/**
 * Defaults fill in for undefined only. A page size outside 1 to 50 throws before anything is
 * asked.
 */
export const dfjcRecordsRequest = ({ mode = 'all', pageSize = 10, cursor }: RecordsFilter) => {
  const row = raceFields({ pageSize, cursor }, 'filter')
  if (!recordsModes.includes(mode)) throw invalidRaceData('filter')
  const asked = { mode, pageSize: row.integer('pageSize', 1, 50) }
  // An absent or null cursor is left out of the request, which then asks for the first page. An
  // empty string is not absent, so `filled` refuses it.
  return row.isAbsent('cursor') ? asked : { ...asked, cursor: row.filled('cursor') }
}

/** The player's bets of one mode in one race. */
export interface DfjcRecord {
  mode: AnyDfjcMode
  roundId: string
  roundNumber: string
  status: 'SETTLED' | 'CANCELLED'
  settledAt: number
  assetCode: AnyRaceAsset
  /**
   * Null only for a cancelled race that came without an order; a cancelled race that has one keeps
   * it.
   */
  ranking: number[] | null
  bets: (DfjcSelection & { mode: AnyDfjcMode; betAmount: AmountText })[]
  totalBet: AmountText
  payoutAmount: AmountText
  refundAmount: AmountText
  /**
   * The only amount here that may carry a minus sign, as in '-5' for a lost stake of 5.
   */
  profitAmount: AmountText
}

export interface DfjcRecordsPage {
  gameCode: 'ZAV'
  mode: RecordsMode
  entries: DfjcRecord[]
  nextCursor: string | null
}

const readRace = (row: RaceFields) => ({
  roundId: row.roundId(),
  roundNumber: row.filled('roundNumber'),
  settledAt: row.integer('settledAt'),
})

/**
 * The number of cars is not sent, so it is worked out first: the modes, the asset and the range of
 * car numbers all depend on it.
 */
const readRecord = (row: RaceFields, asked: RecordsMode): DfjcRecord => {
  const status = row.oneOf('status', ['SETTLED', 'CANCELLED'])
  const isUnraced = status === 'CANCELLED' && row.isAbsent('ranking')
  // A settled record without a ranking goes to `readRanking` too and fails there.
  const ranking = isUnraced ? null : readRanking(row.record.ranking)
  const looksSixRunner = row.record.assetCode === 'GEM' || row.record.mode === 'not-champion'
  // The ranking decides where there is one. Without it, GEM or `not-champion` means six cars, so a
  // cancelled CANDY race in `champion` counts as ten.
  const count: RunnerCount = ranking?.length === 6 || (!ranking && looksSixRunner) ? 6 : 10
  const mode = row.oneOf('mode', modesOf(count))
  ensure(asked === 'all' || mode === asked, 'record mode')
  return {
    mode,
    ...readRace(row),
    status,
    ranking,
    assetCode: readAsset(row, count === 6),
    bets: row.rows('bets', 'bet', bet => {
      // A bet may leave its mode out and then takes the record's. If it names one, it has to be
      // the same.
      const own = bet.isAbsent('mode') ? mode : bet.oneOf('mode', modesOf(count))
      ensure(own === mode, 'bet mode')
      return { mode, ...readSelection(bet, mode, count), betAmount: bet.decimal('betAmount') }
    }),
    totalBet: row.decimal('totalBet'),
    payoutAmount: row.decimal('payoutAmount'),
    refundAmount: row.decimal('refundAmount'),
    profitAmount: row.signedDecimal('profitAmount'),
  }
}

export const parseDfjcRecords = (value: unknown, mode: RecordsMode = 'all'): DfjcRecordsPage => {
  const row = gameMessage(value)
  // The page has to repeat the mode that was asked for, so an answer to another filter is not
  // shown under this one.
  ensure(row.record.mode === mode, 'filter')
  return {
    gameCode: 'ZAV',
    mode,
    entries: row.rows('entries', 'record', entry => readRecord(entry, mode)),
    nextCursor: row.nullable('nextCursor', row.filled),
  }
}

/** The last races, and who won how often among more of them. */
export interface DfjcRecent {
  gameCode: 'ZAV'
  races: { roundId: string; roundNumber: string; settledAt: number; ranking: number[] }[]
  championStats: { sampleSize: number; fromAt: number | null; toAt: number | null; counts: number[] }
}

const sum = (counts: readonly number[]) => counts.reduce((total, count) => total + count, 0)

export const parseDfjcRecent = (value: unknown): DfjcRecent => {
  const row = gameMessage(value)
  const stats = raceFields(row.record.championStats, 'championStats')
  // The length is checked before any race is read, so eleven races fail as 'races' whatever is in
  // them.
  ensure(row.values('races').length <= 10, 'races')
  const races = row.rows('races', 'race', race => ({ ...readRace(race), ranking: readRanking(race.record.ranking) }))
  // Each bare number is wrapped in an object so that the usual integer check, with its label,
  // applies to it.
  const counts = stats.values('counts').map(count => raceFields({ count }, 'count').integer('count'))
  const sampleSize = stats.integer('sampleSize')
  // One count per car, six or ten, adding up to the sample: a single 1 among zeros fits a sample
  // of 1, a single 2 does not. The sample is not compared with the length of `races`.
  ensure((counts.length === 6 || counts.length === 10) && sum(counts) === sampleSize, 'counts')
  const championStats = { sampleSize, counts, fromAt: stats.time('fromAt'), toAt: stats.time('toAt') }
  return { gameCode: 'ZAV', races, championStats }
}

export interface TrendEntry {
  roundId: string
  roundNumber: string
  settledAt: number
  championId: number
  size: 'small' | 'big'
  parity: 'odd' | 'even'
}

/** The champions of up to a hundred races, newest first. */
export interface DfjcTrend {
  gameCode: 'ZAV'
  windowSize: 100
  sampleSize: number
  newestFirst: true
  entries: TrendEntry[]
  categories: Record<'small' | 'big' | 'odd' | 'even', number>
  championCounts: { runnerId: number; count: number }[]
}

const readTrendEntry = (row: RaceFields): TrendEntry => {
  const championId = row.integer('championId', 1, 10)
  const size = row.oneOf('size', ['small', 'big'])
  const parity = row.oneOf('parity', ['odd', 'even'])
  // Cars 1 to 5 are small, the others big. Car 5 is therefore small and odd, car 6 big and even.
  const isRight = size === (championId <= 5 ? 'small' : 'big') && parity === (championId % 2 ? 'odd' : 'even')
  ensure(isRight, 'champion categories')
  return { ...readRace(row), championId, size, parity }
}

const categories = ['small', 'big', 'odd', 'even'] as const

export const parseDfjcTrend = (value: unknown): DfjcTrend => {
  const row = gameMessage(value)
  const sampleSize = row.integer('sampleSize', 0, 100)
  ensure(row.record.windowSize === 100 && row.record.newestFirst === true, 'trend window')
  const entries = row.rows('entries', 'entry', readTrendEntry)
  // The first entry has none before it and is compared with Infinity. Equal times pass.
  const isNewestFirst = entries.every(({ settledAt }, at) => settledAt <= (entries[at - 1]?.settledAt ?? Infinity))
  const isDistinct = new Set(entries.map(({ roundId }) => roundId)).size === entries.length
  ensure(entries.length === sampleSize && isNewestFirst && isDistinct, 'trend entries')
  const given = raceFields(row.record.categories, 'categories')
  const counted = {
    small: given.integer('small'),
    big: given.integer('big'),
    odd: given.integer('odd'),
    even: given.integer('even'),
  }
  // Reads after `entries` because each count is checked against the champions found there.
  const championCounts = row.rows('championCounts', 'champion count', runner => {
    const runnerId = runner.integer('runnerId', 1, 10)
    const count = runner.integer('count')
    ensure(count === entries.filter(({ championId }) => championId === runnerId).length, 'champion count')
    return { runnerId, count }
  })
  // With ids limited to 1 to 10, ten rows of ten different ids mean that every car is there, also
  // those that never won.
  const isComplete = championCounts.length === 10 && new Set(championCounts.map(({ runnerId }) => runnerId)).size === 10
  ensure(isComplete, 'championCounts')
  // Each race falls under one size and one parity, so small and big together make the sample, and
  // so do odd and even.
  for (const category of categories) {
    const found = entries.filter(({ size, parity }) => size === category || parity === category)
    ensure(counted[category] === found.length, `categories.${category}`)
  }
  return {
    gameCode: 'ZAV',
    windowSize: 100,
    sampleSize,
    newestFirst: true,
    entries,
    categories: counted,
    championCounts,
  }
}
