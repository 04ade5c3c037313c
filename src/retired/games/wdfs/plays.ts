/*
 * Holds the rules for what happens inside a race: a play, an effect on a runner, a draw of cards
 * and the event that reports any of them. Each rule reads its fields first and then checks that
 * they agree, and `event` nests `play` and `draw`, so theirs have already passed when its own
 * checks run. What depends on the race's rule set or on who is watching is left to race.ts.
 */
import {
  isUnique,
  list,
  named,
  nullable,
  number,
  oneOf,
  type Read,
  record,
  text,
  where,
  whole,
} from '../../contract/rules'
import { formsCombo, WDFS_COMBOS } from './combos'
import { cards, duration, filled, identity, positive, requestId, seat, WDFS_ITEMS, wdfsReader } from './fieldRules'

const EFFECT_KEYS = [...WDFS_ITEMS, 'CARD_BOOST'] as const
export const FINISH_REASONS = ['ALL_ARRIVED', 'FINISH_GRACE', 'TIME_LIMIT'] as const
const DRAW_REASONS = ['CHECKPOINT', 'POUCH'] as const

/**
 * A fixed ceiling of five minutes, since the race's own limit isn't known here; race.ts holds
 * event times to the elapsed time.
 */
const raceTime = whole(0, 300_000)
/**
 * Lets negative numbers through the field rule, so whoever uses it must also call isPossible.
 */
const signed = number(-Number.MAX_SAFE_INTEGER)
/** Only a flow may pull backwards. */
const isPossible = (itemKey: string | null, magnitude: number) => itemKey === 'FLOW' || magnitude >= 0

/** A play names its own fields wherever it stands. */
export const play = named(
  'play',
  record(
    {
      requestId: nullable(requestId),
      comboKey: oneOf(...WDFS_COMBOS),
      label: filled,
      cards: cards(1, 8),
      baseScore: number(),
      effectiveMultiplier: positive,
      finalScore: whole(),
      boostAmount: number(),
    },
    (read, at) => at.must(formsCombo(read.cards, read.comboKey), 'comboKey/cards'),
  ),
)

export type WdfsPlay = Read<typeof play>
export const parseWdfsPlay = wdfsReader('play', play)

export const effect = record(
  {
    effectId: identity,
    itemKey: oneOf(...EFFECT_KEYS),
    sourceSeat: seat,
    targetSeat: seat,
    remainingMs: raceTime,
    magnitude: signed,
    shieldCharges: whole(0, 1),
  },
  ({ itemKey, magnitude, shieldCharges }, at) => {
    at.must(isPossible(itemKey, magnitude), 'magnitude')
    // A shield holds exactly one charge while listed, and no other effect may claim one.
    at.must(shieldCharges === (itemKey === 'SHIELD' ? 1 : 0), 'shieldCharges')
  },
)

const draw = record(
  {
    reason: oneOf(...DRAW_REASONS),
    checkpointIndex: nullable(whole(0, 31)),
    requestedCount: whole(0, 9),
    actualCount: whole(0, 9),
    overflowCount: whole(0, 9),
    cards: cards(),
  },
  ({ reason, checkpointIndex, requestedCount, actualCount, overflowCount, cards: drawn }, at) => {
    // What didn't fit is counted, not dropped: 3 requested with 2 taken must show an overflow of
    // 1.
    at.must(actualCount + overflowCount === requestedCount, 'counts')
    // An empty list is accepted even when cards were drawn, because another player's draw is
    // reported without its cards. race.ts decides which draws must show them.
    at.must(drawn.length === 0 || drawn.length === actualCount, 'cards')
    at.must((reason === 'CHECKPOINT') === (checkpointIndex !== null), 'checkpointIndex')
  },
)

/** What each event must say as its reason; any other may give any. */
const REASONS: Readonly<Partial<Record<string, readonly string[]>>> = {
  SHIELD_BLOCKED: ['BLOCKED'],
  EFFECT_REMOVED: ['CONSUMED', 'REPLACED'],
  EFFECT_EXPIRED: ['EXPIRED'],
  RACE_FINISHED: FINISH_REASONS,
}
/**
 * Events about an item, which must all name a source, at least one target and the item itself.
 */
const ITEM_EVENTS = ['ITEM_APPLIED', 'SHIELD_BLOCKED', 'EFFECT_REMOVED', 'EFFECT_EXPIRED']

export const event = record(
  {
    sequence: whole(1),
    raceTimeMs: raceTime,
    type: oneOf(
      'RACE_STARTED',
      'PLAY_ACCEPTED',
      'CARDS_DRAWN',
      'DRAW_SKIPPED',
      'ITEM_APPLIED',
      'SHIELD_BLOCKED',
      'EFFECT_REMOVED',
      'EFFECT_EXPIRED',
      'PLAYER_FINISHED',
      'RACE_FINISHED',
    ),
    sourceSeat: nullable(seat),
    targetSeats: where(list(seat, 0, 4), isUnique),
    itemKey: nullable(oneOf(...EFFECT_KEYS)),
    effectId: nullable(identity),
    durationMs: duration,
    magnitude: signed,
    requestId: nullable(requestId),
    play: nullable(play),
    draw: nullable(draw),
    finishTimeExactMs: nullable(number(0, 300_000)),
    rank: nullable(whole(1, 4)),
    reason: oneOf('', 'SCORE_ONLY', 'BLOCKED', 'CONSUMED', 'REPLACED', 'EXPIRED', ...DRAW_REASONS, ...FINISH_REASONS),
    message: text(0),
  },
  (told, at) => {
    const { type, itemKey, requestId: id, draw: drawn } = told
    const hasSource = told.sourceSeat !== null
    at.must(isPossible(itemKey, told.magnitude), 'magnitude')
    at.must(type !== 'RACE_STARTED' || told.raceTimeMs === 0, 'raceTimeMs')
    // The play must carry the same requestId as the event around it, and neither may be null.
    const isPlayed = hasSource && id !== null && told.play?.requestId === id
    at.must(type === 'PLAY_ACCEPTED' ? isPlayed : told.play === null, 'play')
    if (type === 'CARDS_DRAWN' || type === 'DRAW_SKIPPED') {
      at.must(hasSource && drawn !== null && told.reason === drawn.reason, 'draw')
      // A draw that yields nothing is reported as DRAW_SKIPPED, so CARDS_DRAWN with a count of 0
      // fails, and so does the reverse.
      at.must((type === 'CARDS_DRAWN') === (drawn?.actualCount !== 0), 'draw.actualCount')
    } else at.must(drawn === null, 'draw')
    if (ITEM_EVENTS.includes(type)) {
      // These two may be applied without an effectId; the other item events must have one.
      const isInstant = type === 'ITEM_APPLIED' && (itemKey === 'POUCH' || itemKey === 'TREASURE')
      at.must(hasSource && told.targetSeats.length > 0 && itemKey !== null, 'itemKey')
      at.must(told.effectId !== null || isInstant, 'effectId')
    }
    // A shield can be reported as stopping only these two items.
    const isBlockable = itemKey === 'SNARE' || itemKey === 'THUNDER'
    at.must(type !== 'SHIELD_BLOCKED' || (isBlockable && told.reason === 'BLOCKED'), 'shield')
    // Types without an entry in REASONS pass with any reason the field rule allows.
    at.must(REASONS[type]?.includes(told.reason) ?? true, 'reason')
    // Rank and exact time are both needed when a player finishes; other events may carry them or
    // not.
    const isPlaced = hasSource && told.rank !== null && told.finishTimeExactMs !== null
    at.must(type !== 'PLAYER_FINISHED' || isPlaced, 'finish')
  },
)
