/*
 * Turns an untyped reply into a checked match and builds the four kinds of outgoing request. A
 * reply is read twice over: MATCH checks the fields one by one, then the callback of `match`
 * compares them with each other and with the race snapshot, as the status demands. parseWdfsMatch
 * throws on a bad reply, while ownWdfsMatch turns the same failure into null. Requests go through
 * the same field rules under the name `input`, and are rebuilt from what the rules read.
 */
import { isRecord, isWhole } from '#/core/read/fields'

import {
  flag,
  isUnique,
  list,
  named,
  nullable,
  oneOf,
  optional,
  type Read,
  record,
  type Rule,
  where,
  whole,
} from '../../contract/rules'
import { config } from './config'
import {
  decimal,
  identity,
  isEqual,
  matchId,
  playerId,
  positiveDecimal,
  requestId,
  seat,
  ticketId,
  wdfsReader,
} from './fieldRules'
import { play } from './plays'
import { race } from './race'

export const WDFS_STATUSES = [
  'READY',
  'DEBIT_PENDING',
  'MATCHING',
  'STARTED',
  'SETTLING',
  'FINISHED',
  'REFUND_PENDING',
  'CANCELLED',
  'REJECTED',
] as const

const userId = whole(1)

/**
 * Amounts stay decimal text, so they must be compared with isEqual: '1.5' and '1.50' are the same
 * payout but different strings.
 */
const award = record({
  userId,
  playerId,
  gemPayout: decimal,
  congBaoReward: decimal,
  loss: decimal,
  bot: flag,
})

const settlement = record({
  matchId,
  credits: list(record({ userId, gem: decimal, congBao: decimal }), 1, 1),
  pools: record({ totalPool: decimal, vireZiva: decimal, tribe: decimal, fountain: decimal }),
  replayed: flag,
})

/**
 * A play as such may have a null requestId, but a receipt answers a request, so here it must name
 * one.
 */
const playReceipt = record({ play, handRevision: whole(1), replayed: flag }, (receipt, at) =>
  at.must(receipt.play.requestId !== null, 'play.requestId'),
)

/** Before a match exists, what belongs to it may be left out. */
const matched =
  <T>(rule: Rule<T>): Rule<T | null> =>
  (value, at, row) =>
    value === null || (value === undefined && row.status === 'READY') ? null : rule(value, at, row)

/**
 * `config` is needed in every status, even READY. A `matched` field that is left out turns to null
 * only under READY; under any other status its own rule gets the undefined value.
 */
const MATCH = {
  status: oneOf(...WDFS_STATUSES),
  gameCode: oneOf('WDFS'),
  matchId: matched(matchId),
  ticketId: matched(ticketId),
  playerId: matched(playerId),
  selfSeat: matched(seat),
  stake: matched(positiveDecimal),
  queuePosition: matched(whole()),
  queueWaitMs: matched(whole()),
  serverTimeMs: whole(),
  config: named('config', config),
  nextConfig: named('config', matched(config)),
  snapshot: named('snapshot', matched(race)),
  award: matched(award),
  settlement: matched(settlement),
  refundedGem: matched(decimal),
  cancelOutcome: matched(oneOf('REFUNDED', 'REFUND_PENDING', 'ALREADY_STARTED', 'REJECTED')),
  playReceipt: matched(playReceipt),
  userId: optional(userId),
}

/**
 * Both helpers look for null alone. That is enough here because `matched` turns a permitted gap
 * into null, never undefined.
 */
const areNull = (...values: unknown[]) => values.every(value => value === null)
const arePresent = (...values: unknown[]) => !values.includes(null)
/** Rule sets come out of one reader, so equal ones have equal texts. */
const isSameSet = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * These checks run on the fields already read, so each may rely on their types but not yet on how
 * they fit together.
 */
const match = record(MATCH, (read, at) => {
  const { status, snapshot, award: won, settlement: settled, stake, refundedGem, cancelOutcome } = read
  const isRacing = status === 'STARTED' || status === 'SETTLING' || status === 'FINISHED'
  // Only part of the emptiness is checked here: snapshot, seat and player fall to the `preRace`
  // check, award and settlement to `unsettled`.
  if (status === 'READY') {
    at.must(areNull(read.matchId, read.ticketId, stake, cancelOutcome, read.playReceipt), 'READY')
  } else {
    const identities = [read.matchId, read.ticketId, stake, refundedGem, read.queuePosition, read.queueWaitMs]
    at.must(arePresent(...identities, read.nextConfig), 'identity')
    // The stake must be on offer in the match's own config, compared by value: '2.0' passes where
    // '2' is offered, '3' does not.
    at.must(
      read.config.stakes.some(offered => stake !== null && isEqual(offered, stake)),
      'stake',
    )
    // Until the race starts the match goes by its ticket's id, such as 'queue-1' for both; from
    // STARTED on it has an id of its own, such as 'match-1'.
    at.must(isRacing ? read.matchId?.startsWith('match-') === true : read.matchId === read.ticketId, 'matchId')
  }

  if (isRacing) {
    const own = snapshot?.self
    at.must(snapshot?.mode === 'REAL' && !!own, 'snapshot.private')
    const isOwn = own?.playerId === read.playerId && own?.selfSeat === read.selfSeat
    at.must(snapshot?.roomId === read.matchId && isOwn, 'snapshot.identity')
    at.must(isSameSet(snapshot?.rules, read.config.rules), 'snapshot.rules')
    // STARTED goes with a race still under way, SETTLING and FINISHED with one that is over, so
    // status and snapshot can't disagree.
    at.must((status === 'STARTED') === (snapshot?.state !== 'FINISHED'), 'snapshot.state')
    // A receipt may be older than the hand shown but not newer. Without a receipt the left side is
    // 0, which passes.
    at.must((read.playReceipt?.handRevision ?? 0) <= (own?.handRevision ?? 0), 'playReceipt.handRevision')
  } else at.must(areNull(snapshot, read.playerId, read.selfSeat, read.playReceipt), 'preRace')

  if (status === 'FINISHED') {
    const credit = settled?.credits[0]
    // Leaving here also tells the compiler that award, settlement and credit are present in the
    // checks below.
    if (!won || !settled || !credit) return at.must(false, 'settlement')
    const isOwn = !won.bot && won.playerId === read.playerId && credit.userId === won.userId
    at.must(isOwn && settled.matchId === read.matchId, 'award.identity')
    const isPaid = isEqual(credit.gem, won.gemPayout) && isEqual(credit.congBao, won.congBaoReward)
    at.must(isPaid, 'award.credits')
    // The reply may leave its userId out, but if given it must be the one who won the award.
    at.must(read.userId === undefined || read.userId === won.userId, 'userId')
  } else at.must(areNull(won, settled), 'unsettled')

  // Ties each cancel outcome to the status it must end in. No outcome fits any status, and
  // ALREADY_STARTED fits the three racing ones.
  const leavesBehind = { REFUNDED: 'CANCELLED', REFUND_PENDING: 'REFUND_PENDING', REJECTED: 'REJECTED' } as const
  const isLeft =
    cancelOutcome === 'ALREADY_STARTED' ? isRacing : !cancelOutcome || leavesBehind[cancelOutcome] === status
  at.must(isLeft, 'cancelOutcome')
  // Only CANCELLED has paid the stake back, and in full: with a stake of '2.0' a refund of '2'
  // passes and '1' fails. REFUND_PENDING must still show zero.
  const refund = status === 'CANCELLED' ? stake : '0'
  at.must(refundedGem === null || (refund !== null && isEqual(refundedGem, refund)), 'refundedGem')
})

export type WdfsMatch = Read<typeof match>
export const parseWdfsMatch = wdfsReader('match', match)

/** The match in a reply when it is this user's; null for anything else. */
export const ownWdfsMatch = (reply: unknown, user: unknown): WdfsMatch | null => {
  // The user is checked first, so that a missing user can't equal a missing userId. Unlike the
  // parser, this needs the reply to name its user.
  if (!isWhole(user, 1) || !isRecord(reply) || reply.userId !== user) return null
  try {
    return parseWdfsMatch(reply)
  } catch {
    // What can't be read is nobody's match.
    return null
  }
}

const GAME = { gameCode: 'WDFS' as const }
const cardIds = where(list(identity, 1, 8), isUnique)
/**
 * Shared by real plays and previews, so that both are held to the same card and hand revision
 * rules.
 */
const playFields = { matchId, requestId, expectedHandRevision: whole(1), cardIds }

const input = <T>(rule: Rule<T>) => wdfsReader('input', rule)
const readEnter = input(record({ matchId: nullable(matchId) }))
const readJoin = input(record({ requestId, stake: positiveDecimal, configVersion: identity }))
const readPlay = input(record(playFields))
/**
 * The later requestId replaces the one spread in from playFields, so a preview may carry null
 * where a real play may not.
 */
const readPreview = input(record({ ...playFields, requestId: nullable(requestId) }))
const readCancel = input(record({ matchId, requestId }))

// What a caller asks for is checked before it is sent, and nothing else of it goes out.
export const wdfsEnterRequest = (id: string | null = null) => ({
  gameId: 13,
  ...GAME,
  requestReason: 'page_enter',
  ...readEnter({ matchId: id }),
})
export const wdfsJoinRequest = (asked: unknown) => ({ ...GAME, ...readJoin(asked) })
/**
 * Counts as a real play unless told otherwise, so a null requestId is refused by default.
 */
export const wdfsPlayRequest = (asked: unknown, isPreview = false) => ({
  ...GAME,
  ...(isPreview ? readPreview : readPlay)(asked),
})
export const wdfsCancelRequest = (asked: unknown) => ({ ...GAME, ...readCancel(asked) })
