/*
 * Tests the readers of matches, races, configurations, plays and the lobby, together with the
 * outgoing requests. The samples build on each other: RULES goes into CONFIG and RACE, and those
 * into QUEUED, STARTED and FINISHED. Each sample is valid as it stands, so a failure case spreads
 * one small change over it and names the field that must be blamed. A change to a sample therefore
 * reaches many tests at once.
 */
import { outcome } from '../../testing/outcome'
import { formsCombo, WDFS_COMBOS, type WdfsCombo } from './combos'
import { parseWdfsConfig } from './config'
import { WDFS_ITEMS } from './fieldRules'
import { lobbyView, ownWdfsLobbyPush, parseWdfsLobbyResponse, stakeText, wdfsGemBalance } from './lobby'
import { ownWdfsMatch, parseWdfsMatch, wdfsEnterRequest, wdfsJoinRequest, wdfsPlayRequest } from './match'
import { parseWdfsPlay } from './plays'
import { parseWdfsRace } from './race'

/**
 * Gives every key the same value; objects among them are shared, so tests must copy instead of
 * changing them.
 */
const each = (keys: readonly string[], value: unknown) => Object.fromEntries(keys.map(key => [key, value]))

/**
 * Other samples depend on these numbers: two draw marks make checkpoint 1 the last valid one, and
 * the countdown and race limits bound the times in RACE.
 */
const RULES = {
  playerCount: 4,
  handLimit: 9,
  initialCards: 1,
  trackMeters: 100,
  drawMeters: [30, 60],
  drawCount: 1,
  baseSpeed: 1,
  acceleration: 1,
  deceleration: 1,
  maxCardBoost: 0,
  countdownMs: 3000,
  playCooldownMs: 1000,
  boostDurationMs: 1000,
  finishGraceMs: 5000,
  maxRaceMs: 60_000,
  ruleVersion: 'wdfs-rules-v1',
  maxSelectedCards: 8,
  initialRanks: [5],
  rankScores: each(['1', '2', '3', '4', '5', '6', '7', '8', '9'], 1),
  comboMultipliers: each(WDFS_COMBOS, 1),
  rankWeights: [1, 0, 0, 0, 0, 0, 0, 0, 0],
  itemWeights: each(WDFS_ITEMS, 1),
  itemChance: 0.5,
  guaranteePair: false,
  initialItemsAllowed: true,
  cardBoostBase: 0,
  cardBoostPerScore: 0,
  minMultiplier: 0.1,
  items: each(WDFS_ITEMS, { durationMs: 1000, magnitude: 1, drawCount: 0 }),
}

/**
 * The stakes on offer decide which matches are valid: QUEUED asks for '2.0', which equals '2'.
 */
const CONFIG = {
  stakes: ['1', '2'],
  playerCount: 4,
  botFillDelayMs: 0,
  winnerBaseStake: '1',
  secondBaseStake: '1',
  payoutRate: '1',
  vireZivaRate: '0',
  tribeRate: '0',
  fountainRate: '0',
  congBaoLossRate: '0',
  botStakeVirtual: true,
  rules: RULES,
  bots: { reactionDelayMs: 0, thinkIntervalMs: 1, lookaheadTurns: 1 },
  configVersion: 'v1',
}

/**
 * Only lane 0 is a person, so only that seat can be the user's. The effective distance of 11 is
 * the body's 10 plus a reach of 1, and avatarUrl is left out because it is optional.
 */
const runner = (lane: number) => ({
  id: `seat-${lane}`,
  name: `选手${lane}`,
  bot: lane > 0,
  lane,
  rank: lane + 1,
  distance: 10,
  bodyDistance: 10,
  effectiveDistance: 11,
  reachBonus: 1,
  speed: 1,
  handCount: 1,
  checkpointsPassed: 0,
  finishTimeMs: null,
  finishTimeExactMs: null,
  finished: false,
  cooldownRemainingMs: 0,
  activeEffects: [],
  lastPlay: null,
})

/**
 * A draw by seat 0, the user's own in RACE, which is why its card is shown. The counts add up as 1
 * drawn + 0 overflow = 1 requested.
 */
const EVENT = {
  sequence: 5,
  raceTimeMs: 100,
  type: 'CARDS_DRAWN',
  sourceSeat: 0,
  targetSeats: [],
  itemKey: null,
  effectId: null,
  durationMs: 0,
  magnitude: 0,
  requestId: null,
  play: null,
  draw: {
    reason: 'CHECKPOINT',
    checkpointIndex: 1,
    requestedCount: 1,
    actualCount: 1,
    overflowCount: 0,
    cards: [{ id: 'c1', rank: 5, item: 'NONE' }],
  },
  finishTimeExactMs: null,
  rank: null,
  reason: 'CHECKPOINT',
  message: ' ',
}

/**
 * The numbers have to agree: 3000 of countdown and 100 of racing make 3100 elapsed, the event
 * happens no later than 100, and the one card in hand matches the runner's handCount of 1.
 */
const RACE = {
  roomId: 'match-1',
  gameCode: 'WDFS',
  mode: 'REAL',
  state: 'RACING',
  revision: 1,
  elapsedMs: 3100,
  raceElapsedMs: 100,
  raceRemainingMs: 59_900,
  countdownRemainingMs: 0,
  finishGraceRemainingMs: 0,
  rules: RULES,
  players: [0, 1, 2, 3].map(runner),
  self: { playerId: 'seat-0', selfSeat: 0, handRevision: 2, hand: [{ id: 'c1', rank: 5, item: 'NONE' }] },
  events: [EVENT],
  lastEventSequence: 5,
  finishReason: '',
}

/**
 * Before the start matchId and ticketId are the same, and nothing about the race is filled in yet.
 */
const QUEUED = {
  gameCode: 'WDFS',
  status: 'MATCHING',
  matchId: 'queue-1',
  ticketId: 'queue-1',
  playerId: null,
  selfSeat: null,
  stake: '2.0',
  queuePosition: 1,
  queueWaitMs: 0,
  serverTimeMs: 1,
  config: CONFIG,
  nextConfig: CONFIG,
  snapshot: null,
  award: null,
  settlement: null,
  refundedGem: '0',
  cancelOutcome: null,
  playReceipt: null,
  userId: 42,
}
/**
 * The matchId now differs from the ticket's and equals the snapshot's roomId; player and seat
 * equal those in the snapshot's `self`.
 */
const STARTED = {
  ...QUEUED,
  status: 'STARTED',
  matchId: 'match-1',
  playerId: 'seat-0',
  selfSeat: 0,
  snapshot: RACE,
}
/**
 * Award and credit write the same amounts differently, '1.5' and '1.50', so this also shows that
 * they are compared by value. The snapshot must be over too, with no time remaining and a reason
 * given.
 */
const FINISHED = {
  ...STARTED,
  status: 'FINISHED',
  snapshot: { ...RACE, state: 'FINISHED', raceRemainingMs: 0, finishReason: 'TIME_LIMIT' },
  award: { userId: 42, playerId: 'seat-0', gemPayout: '1.5', congBaoReward: '0', loss: '0', bot: false },
  settlement: {
    matchId: 'match-1',
    credits: [{ userId: 42, gem: '1.50', congBao: '0.0' }],
    pools: { totalPool: '8', vireZiva: '0', tribe: '0', fountain: '0' },
    replayed: false,
  },
}

test('a match reads the same through its whole life', () => {
  // The refund '2' equals the stake '2.0', as a cancelled match must give back the whole of it.
  const CANCELLED = { ...QUEUED, status: 'CANCELLED', refundedGem: '2', cancelOutcome: 'REFUNDED' }
  for (const match of [QUEUED, STARTED, FINISHED, CANCELLED]) expect(parseWdfsMatch(match)).toEqual(match)
  // Only READY may leave fields out, and what was left out must come back as null.
  const ready = { gameCode: 'WDFS', status: 'READY', serverTimeMs: 1, config: CONFIG }
  expect(parseWdfsMatch(ready)).toMatchObject({ matchId: null, snapshot: null })
  expect(ownWdfsMatch(QUEUED, 42)).not.toBeNull()
  // The first reply is turned away for its user; the second has the right user but a stake that
  // isn't offered, so reading fails and the error must not escape.
  for (const reply of [
    { ...QUEUED, userId: 41 },
    { ...QUEUED, stake: '3' },
  ])
    expect(ownWdfsMatch(reply, 42)).toBeNull()
})

// Leaving nextConfig out and setting it to null fail in different places: undefined reaches the
// config rule, which reports as `config`, while null passes as a field and is caught by the later
// identity check.
test.each<[string, object, object, string]>([
  ['queued', QUEUED, { matchId: 'queue-2' }, 'match.matchId'],
  ['queued', QUEUED, { stake: '3' }, 'match.stake'],
  ['queued', QUEUED, { nextConfig: undefined }, 'config'],
  ['queued', QUEUED, { nextConfig: null }, 'match.identity'],
  ['queued', QUEUED, { cancelOutcome: 'REFUNDED' }, 'match.cancelOutcome'],
  ['queued', QUEUED, { status: 'CANCELLED', refundedGem: '1' }, 'match.refundedGem'],
  ['started', STARTED, { snapshot: { ...RACE, roomId: 'match-2' } }, 'match.snapshot.identity'],
  ['started', STARTED, { config: { ...CONFIG, rules: { ...RULES, baseSpeed: 2 } } }, 'match.snapshot.rules'],
  ['started', STARTED, { award: FINISHED.award }, 'match.unsettled'],
  ['finished', FINISHED, { award: { ...FINISHED.award, bot: true } }, 'match.award.identity'],
  ['finished', FINISHED, { award: { ...FINISHED.award, gemPayout: '1' } }, 'match.award.credits'],
])('a %s match fails when %#', (_, match, change, field) => {
  expect(outcome(() => parseWdfsMatch({ ...match, ...change }))).toBe(field)
})

// Paths with an index, such as players[0] or events[0], come from the rule of that one entry;
// paths without one come from the checks across the whole race.
test.each<[object, string]>([
  [{ players: [1, 0, 2, 3].map(runner) }, 'snapshot.players.lane'],
  [
    { players: [{ ...runner(0), effectiveDistance: 11.000001 }, ...RACE.players.slice(1)] },
    'snapshot.players[0].effectiveDistance',
  ],
  [{ mode: 'PUBLIC' }, 'snapshot.self'],
  [{ self: { ...RACE.self, hand: [] } }, 'snapshot.self.hand'],
  [{ finishReason: 'TIME_LIMIT' }, 'snapshot.finishReason'],
  [{ events: [EVENT, { ...EVENT, sequence: 7 }], lastEventSequence: 7 }, 'snapshot.events.sequence'],
  [{ events: [{ ...EVENT, raceTimeMs: 120 }] }, 'snapshot.events.raceTimeMs'],
  [{ events: [{ ...EVENT, sourceSeat: 1 }] }, 'snapshot.events.draw.cards privacy'],
  [{ events: [{ ...EVENT, reason: 'POUCH' }] }, 'snapshot.events[0].draw'],
  [{ events: [{ ...EVENT, type: 'RACE_STARTED' }] }, 'snapshot.events[0].raceTimeMs'],
  [{ rules: { ...RULES, handLimit: 10 } }, 'snapshot.rules.handLimit'],
])('a race fails when %#', (change, field) => {
  expect(outcome(() => parseWdfsRace({ ...RACE, ...change }))).toBe(field)
})

// As a JavaScript number 1.00000000000000001 rounds to 1, so refusing it takes a reader that looks
// at the text. The stakes '1' and '1.0' count as duplicates.
test.each<[object, string]>([
  [{ stakes: ['1', '1.0'] }, 'config.stakes'],
  [{ payoutRate: '1.00000000000000001' }, 'config.payoutRate'],
  [{ rules: { ...RULES, drawMeters: [30, 30] } }, 'config.rules.drawMeters'],
  [{ rules: { ...RULES, initialRanks: [] } }, 'config.rules.initialRanks'],
  [{ rules: { ...RULES, finishGraceMs: 30 } }, 'config.rules.finishGraceMs'],
  [{ rules: { ...RULES, items: { ...RULES.items, EXTRA: 1 } } }, 'config.rules.items'],
])('a configuration fails when %#', (change, field) => {
  expect(outcome(() => parseWdfsConfig({ ...CONFIG, ...change }))).toBe(field)
})

// The near misses sit right beside the combo: 26453 is a straight in any order while 23457 has a
// gap, and 777888 has neighbouring triples while 777999 skips one.
test.each<[WdfsCombo, string, string]>([
  ['pair', '33', '34'],
  ['bomb', '4444', '4445'],
  ['straight5', '26453', '23457'],
  ['pairs3', '445566', '444556'],
  ['airplane', '777888', '777999'],
])('%s is %s and not %s', (combo, formed, other) => {
  // Each digit becomes one card. The ids follow the position, so that equal ranks still are
  // different cards.
  const isFormed = (ranks: string) =>
    formsCombo(
      [...ranks].map((rank, index) => ({ id: `c${index}`, rank: Number(rank), item: 'NONE' })),
      combo,
    )
  // The third case drops the first card: a combo that is one card short must fail as well.
  expect([isFormed(formed), isFormed(other), isFormed(formed.slice(1))]).toEqual([true, false, false])
})

test('what is asked for is checked, and nothing else is sent', () => {
  const ask = { requestId: 'request-1', stake: '2', configVersion: 'v1', other: 1 }
  expect(wdfsJoinRequest(ask)).toEqual({ gameCode: 'WDFS', requestId: 'request-1', stake: '2', configVersion: 'v1' })
  // The null requestId makes this valid as a preview only, so the same object serves both outcomes
  // below.
  const play = { cardIds: ['a'], matchId: 'match-1', requestId: null, expectedHandRevision: 1 }
  // Results are compared by position, so a new case needs its expectation at the same place. A
  // stake given as the number 2 is refused because requests take decimal text.
  expect([
    wdfsEnterRequest().matchId,
    outcome(() => wdfsEnterRequest('room-1')),
    outcome(() => wdfsJoinRequest({ ...ask, stake: 2 })),
    outcome(() => wdfsPlayRequest(play)),
    wdfsPlayRequest(play, true).requestId,
    outcome(() => wdfsPlayRequest({ ...play, cardIds: ['a', 'a'] }, true)),
    outcome(() => parseWdfsPlay({})),
  ]).toEqual([null, 'input.matchId', 'input.stake', 'input.requestId', null, 'input.cardIds', 'play.requestId'])
})

test('the lobby offers its stakes once each, or leads back to the match', () => {
  // The lobby's replies carry a far smaller config than a match does, so they are built here and
  // not from CONFIG.
  const lobby = (stakes: unknown[], more = {}) => ({ status: 'READY', config: { playerCount: 4, stakes }, ...more })
  // The lobby takes numbers as well as text and tidies both: '010.500' becomes '10.5' and 5
  // becomes '5', which then matches the selected stake.
  expect(lobbyView(parseWdfsLobbyResponse(lobby(['010.500', 5])), '5')).toMatchObject({
    stakes: ['10.5', '5'],
    selectedStake: '5',
  })
  expect(lobbyView({ status: 'STARTED', matchId: 'm' }).message).toBe('已有比赛中的对局，等待对战功能开放')
  // Here the error is a message to show, not a field path as with the match readers.
  expect(outcome(() => parseWdfsLobbyResponse(lobby(['1', '1.0'])))).toBe('大厅场次配置重复，请重试')
  // Zero, a bare point at either end, exponents and non-numbers are refused. The last one is a
  // number, but JavaScript writes it as '1e-7'.
  for (const stake of ['0.000', '5.', '.5', '1e3', true, 1e-7]) expect(() => stakeText(stake)).toThrow()
  expect(ownWdfsLobbyPush(lobby([1], { userId: 42 }), 42)).toEqual({ status: 'READY', stakes: ['1'] })
  // The same push with a public race's snapshot in it must not count as the user's own lobby.
  expect(ownWdfsLobbyPush(lobby([1], { userId: 42, snapshot: { mode: 'PUBLIC' } }), 42)).toBeNull()
  expect(wdfsGemBalance([{ assetCode: 'GEM', userId: 42, available: '12.3400' }], 42)).toBe('12.34')
})
