/*
 * Checks a race snapshot against the rule set it carries itself. `race` reads the rules first,
 * then raceUnder builds a rule whose bounds come from them, with `player` doing the same for each
 * runner. After the fields come the comparisons across players, the user's own hand and the event
 * list, including which drawn cards may be visible. match.ts uses `race` for its snapshot, and
 * parseWdfsRace reads one alone.
 */
import {
  flag,
  isUnique,
  list,
  nullable,
  number,
  oneOf,
  optional,
  type Read,
  record,
  type Rule,
  whole,
} from '../../contract/rules'
import { rules as raceRules, type WdfsRules } from './config'
import { cards, filled, identity, playerId, seat, wdfsReader } from './fieldRules'
import { effect, event, FINISH_REASONS, play } from './plays'

const MAX_AVATAR_LENGTH = 4096

/** A bad picture is no reason to lose the race. */
const avatar: Rule<string | null> = value =>
  typeof value === 'string' && value.length <= MAX_AVATAR_LENGTH ? value : null

/**
 * Built anew for each rule set, because track length, hand limit, checkpoints and times all bound
 * a runner's fields.
 */
const player = ({ trackMeters, handLimit, drawMeters, maxRaceMs, playCooldownMs }: WdfsRules) =>
  record(
    {
      id: playerId,
      name: filled,
      bot: flag,
      avatarUrl: optional(avatar),
      lane: seat,
      rank: whole(1, 4),
      distance: number(),
      bodyDistance: number(),
      effectiveDistance: number(0, trackMeters),
      reachBonus: number(),
      speed: number(),
      handCount: whole(0, handLimit),
      checkpointsPassed: whole(0, drawMeters.length),
      finishTimeMs: nullable(whole(0, maxRaceMs)),
      finishTimeExactMs: nullable(number(0, maxRaceMs)),
      finished: flag,
      cooldownRemainingMs: whole(0, playCooldownMs),
      activeEffects: list(effect),
      lastPlay: nullable(play),
    },
    (runner, at) => {
      const { finished, effectiveDistance, activeEffects } = runner
      const times = [runner.finishTimeMs, runner.finishTimeExactMs]
      // The reach bonus counts towards the position but can't carry a runner past the end: 10 + 1
      // gives 11 on a track of 100.
      const reach = Math.min(trackMeters, runner.bodyDistance + runner.reachBonus)
      const hasArrived = effectiveDistance === trackMeters
      at.must(runner.id === `seat-${runner.lane}`, 'id/lane')
      at.must(runner.distance === runner.bodyDistance, 'bodyDistance')
      // Both finish times are set once finished and both null before that; one alone fails.
      at.must(
        times.every(time => (time !== null) === finished),
        'finished',
      )
      // A finished runner must stand exactly at the track's end. For the others a small tolerance
      // absorbs floating point error: 11 passes for 10 + 1, while 11.000001 is too far off.
      at.must(finished ? hasArrived : Math.abs(effectiveDistance - reach) < 1e-7, 'effectiveDistance')
      at.must(
        activeEffects.every(({ targetSeat }) => targetSeat === runner.lane),
        'activeEffects.targetSeat',
      )
      at.must(isUnique(activeEffects.map(({ effectId }) => effectId)), 'activeEffects.effectId')
      // No last play gives undefined here and passes; a last play with a null requestId fails.
      at.must(runner.lastPlay?.requestId !== null, 'lastPlay.requestId')
    },
  )

/**
 * Expects a rule set that has already been read. The `rules` field hands that same set back
 * instead of reading it a second time.
 */
const raceUnder = (rules: WdfsRules) => {
  const { countdownMs, maxRaceMs, finishGraceMs, handLimit, drawMeters } = rules
  const self = record({ playerId, selfSeat: seat, handRevision: whole(1), hand: cards(0, handLimit) })
  return record(
    {
      roomId: identity,
      gameCode: oneOf('WDFS'),
      /** The user runs in a real race and only watches a public one. */
      mode: oneOf('REAL', 'PUBLIC'),
      state: oneOf('COUNTDOWN', 'RACING', 'FINISHED'),
      revision: whole(),
      elapsedMs: whole(0, countdownMs + maxRaceMs),
      raceElapsedMs: whole(0, maxRaceMs),
      raceRemainingMs: whole(0, maxRaceMs),
      countdownRemainingMs: whole(0, countdownMs),
      finishGraceRemainingMs: whole(0, finishGraceMs),
      rules: (() => rules) as Rule<WdfsRules>,
      players: list(player(rules), 4, 4),
      self: nullable(self),
      /** The latest events, without a gap. */
      events: list(event, 0, 256),
      lastEventSequence: whole(),
      finishReason: oneOf('', ...FINISH_REASONS),
    },
    ({ players, self: own, events, state, ...race }, at) => {
      const isFinished = state === 'FINISHED'
      // Players must be listed in lane order, which is what lets players[own.selfSeat] below find
      // the user's runner.
      at.must(
        players.every(({ lane }, index) => lane === index),
        'players.lane',
      )
      // With four players and ranks from 1 to 4, no repeats means that each rank is taken once.
      at.must(isUnique(players.map(({ rank }) => rank)), 'players.rank')
      const effects = players.flatMap(({ activeEffects }) => activeEffects)
      // Within one runner the ids were already checked; this also refuses an effect listed under
      // two runners.
      at.must(isUnique(effects.map(({ effectId }) => effectId)), 'players.activeEffects.effectId')
      at.must((race.mode === 'REAL') === (own !== null), 'self')
      if (own) {
        const runner = players[own.selfSeat]
        // Cards from every runner's last play are off the table, so none of them may still be in
        // the user's hand.
        const played = players.flatMap(({ lastPlay }) => lastPlay?.cards ?? []).map(({ id }) => id)
        at.must(own.playerId === `seat-${own.selfSeat}`, 'self.playerId')
        at.must(runner?.bot === false && runner.handCount === own.hand.length, 'self.hand')
        at.must(!own.hand.some(({ id }) => played.includes(id)), 'self.hand.id')
      }
      at.must(isFinished === (race.finishReason !== ''), 'finishReason')
      // Neither number can be negative, so a sum of 0 means that both have run out.
      at.must(!isFinished || race.raceRemainingMs + race.finishGraceRemainingMs === 0, 'remainingMs')
      at.must(state === 'COUNTDOWN' || race.countdownRemainingMs === 0, 'countdownRemainingMs')
      at.must(state !== 'COUNTDOWN' || race.raceElapsedMs === 0, 'raceElapsedMs')
      // With no events the last sequence must be 0.
      at.must(race.lastEventSequence === (events.at(-1)?.sequence ?? 0), 'lastEventSequence')
      events.forEach(({ sequence, raceTimeMs, draw, sourceSeat }, index) => {
        const before = events[index - 1]
        // The list may begin at any sequence, since it holds only the latest events, but then it
        // rises by one: 5 followed by 7 fails.
        at.must(!before || sequence === before.sequence + 1, 'events.sequence')
        // Times may repeat but not go back, and none may lie beyond the race's elapsed time.
        at.must(raceTimeMs <= race.raceElapsedMs && raceTimeMs >= (before?.raceTimeMs ?? 0), 'events.raceTimeMs')
        if (!draw) return
        // Nobody sees what the others drew.
        const visible = own && sourceSeat === own.selfSeat ? draw.actualCount : 0
        // A draw without a checkpoint counts as -1 and passes. With two draw marks, 0 and 1 pass
        // and 2 fails.
        at.must((draw.checkpointIndex ?? -1) < drawMeters.length, 'events.draw.checkpointIndex')
        // The user's own draws must show all their cards and those of others none. In a public
        // race there is no self, so every draw must be bare.
        at.must(draw.cards.length === visible, 'events.draw.cards privacy')
      })
    },
  )
}

export type WdfsRace = Read<ReturnType<typeof raceUnder>>

/** The rules come first: they bound everything else. */
export const race: Rule<WdfsRace> = (value, at, row) =>
  raceUnder(record({ rules: raceRules })(value, at, row).rules)(value, at, row)

/**
 * Reports errors under `snapshot`, the same name the field has inside a match.
 */
export const parseWdfsRace = wdfsReader('snapshot', race)
