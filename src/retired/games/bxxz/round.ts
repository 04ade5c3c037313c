/*
 * Reads one full BXXZ round and checks that its parts agree. The rule version is read first, since
 * it picks the limits under which the other fields are read. The typed round then passes the
 * checks common to all states, and after them either the settlement checks or, while it is still
 * open, a check that no hidden value shows. The later checks count on the shapes and ranges
 * settled by the earlier ones, so this order has to stay.
 */
import { BxxzContractError } from '#/core/backend/codec/recordsCommand'
import { decimalUnits } from '#/core/backend/gameDecimals'
import { isRecord } from '#/core/read/fields'

import {
  each,
  flag,
  list,
  named,
  nullable,
  nullish,
  oneOf,
  optional,
  type Place,
  type Read,
  record,
  type Rule,
  whole,
} from '../../contract/rules'
import {
  apiVersion,
  boxesOf,
  boxIdUpTo,
  BXXZ_LEGACY_RULE_VERSION,
  BXXZ_OPEN_QUOTAS,
  bxxzReader,
  date,
  endReason,
  finalChoice,
  IDENTITY,
  isEqual,
  LIMITS,
  money,
  roundState,
  text,
} from './fieldRules'

type RuleVersion = keyof typeof LIMITS

const disposition = oneOf('ELIGIBLE', 'RETAINED_IN_SOUL_HALL_NO_VALID_BENEFICIARY')

/**
 * Leniency touches only the two dispositions, which may then be null or absent; the amounts stay
 * required either way.
 */
const settlementOf = (boxes: number, isLenient: boolean) =>
  record(
    {
      ...each(['payoutAmount', 'lossAmount', 'congBaoReward', 'balanceAfter'], money()),
      netProfit: money(18, true),
      settledAt: date,
      calculationBaseType: oneOf('NET_LOSS'),
      ...each(
        ['directReward', 'indirectReward', 'tribeAmount', 'fountainAmount', 'retainedReferral', 'soulAttribution'],
        money(),
      ),
      soulNet: money(18, true),
      ...each(['directDisposition', 'indirectDisposition'], isLenient ? nullish(disposition) : disposition),
      endReason,
      finalChoice: nullish(finalChoice),
      /** The box that paid out. */
      finalBoxId: boxIdUpTo(boxes),
      timeoutAction: nullish(oneOf('SELECT_AND_QUOTE', 'COMPLETE_STAGE_AND_QUOTE', 'ACCEPT_OFFER', 'KEEP_OWN')),
    },
    (settled, at) => {
      const { endReason: end, finalChoice: choice } = settled
      // These rules run one way. A timeout action needs the end TIMEOUT, but a timeout need not
      // name an action; FINAL_KEEP needs the choice KEEP, but a timed-out settlement may carry
      // KEEP as well.
      at.must(settled.timeoutAction === null || end === 'TIMEOUT', 'timeoutAction')
      at.must(end !== 'FINAL_KEEP' || choice === 'KEEP', 'finalChoice')
      at.must(end !== 'FINAL_SWAP' || choice === 'SWAP', 'finalChoice')
      at.must(end !== 'ACCEPT' || (choice === null && settled.finalBoxId === null), 'accepted finalChoice')
    },
  )

type Settlement = Read<ReturnType<typeof settlementOf>>

const settlementIn =
  (boxes: number): Rule<Settlement> =>
  (value, at, round) => {
    // The end reason is taken from the raw value because it decides which rule reads that value.
    // Dispositions may be missing after a timeout or when the enclosing round gives no apiVersion.
    const isTimeout = isRecord(value) && value.endReason === 'TIMEOUT'
    return settlementOf(boxes, round.apiVersion === undefined || isTimeout)(value, at, round)
  }

const roundFields = (version: RuleVersion) => {
  const { boxes, stages, offers } = LIMITS[version]
  // The fewest boxes that can stay closed: one under the legacy rules, otherwise two, the own box
  // and the one it may be swapped for. With 10 boxes, that would allow 9 opened under the legacy
  // rules and 8 under the newer ones.
  const leastLeft = version === BXXZ_LEGACY_RULE_VERSION ? 1 : 2
  const offer = record({
    stageIndex: named('offerHistory.stageIndex', whole(1, offers)),
    quoteVersion: named('offerHistory.quoteVersion', whole(1, offers)),
    amount: named('offerHistory.amount', money(8)),
  })
  // Some fields accept a single value: autoSettleEnabled must be false, expiresAt must be null,
  // and the box and stage counts must be those of the version. A null or absent revealedBoxes
  // becomes an empty list, so that later checks can use its length.
  return {
    ...IDENTITY,
    autoSettleEnabled: named('autoSettleEnabled/expiresAt', oneOf(false)),
    expiresAt: named('autoSettleEnabled/expiresAt', oneOf(null)),
    boxCount: named('round rules', oneOf(boxes)),
    apiVersion: optional(apiVersion),
    roundId: text,
    state: roundState,
    version: whole(1),
    quoteVersion: whole(0, offers),
    betAmount: money(2),
    ownBoxId: nullable(whole(1, boxes)),
    stageCount: named('round rules', oneOf(stages)),
    stageIndex: whole(1, stages),
    ...each(['stageOpenTarget', 'stageOpenedCount', 'stageRemainingToOpen'], whole(0, 3)),
    openedCount: whole(0, boxes - leastLeft),
    remainingCount: whole(leastLeft, boxes),
    openedBoxes: boxesOf('openedBoxes', boxes),
    /** What is still in play, in rising order: it does not tell which box holds what. */
    remainingPrizeAmounts: list(money(4), 0, boxes),
    currentOffer: nullable(money(8)),
    offerHistory: list(offer, 0, offers),
    otherFinalBoxId: nullable(whole(1, boxes)),
    finalBoxId: nullable(whole(1, boxes)),
    ...each(['canChoose', 'canOpen', 'canAccept', 'canContinue', 'canKeep', 'canSwap'], flag),
    createdAt: date,
    serverTime: date,
    settlement: nullable(settlementIn(boxes)),
    ownBoxAmount: nullish(money()),
    revealedBoxes: ((value, at, row) =>
      value == null ? [] : boxesOf('revealedBoxes', boxes)(value, at, row)) as ReturnType<typeof boxesOf>,
  }
}

type Fields = Read<ReturnType<typeof record<ReturnType<typeof roundFields>>>>
export type BxxzRound = Fields & { ruleVersion: RuleVersion; supportedRules: true }

/**
 * The flags a state may raise, not those it must raise: OFFER_READY passes with canContinue false,
 * but is refused with canOpen true.
 */
const ALLOWED_ACTIONS: Record<Fields['state'], readonly (keyof Fields)[]> = {
  SELECT_READY: ['canChoose'],
  OPEN_READY: ['canOpen'],
  OFFER_READY: ['canAccept', 'canContinue'],
  FINAL_READY: ['canKeep', 'canSwap'],
  SETTLED: [],
}
const ACTIONS = Object.values(ALLOWED_ACTIONS).flat()

const sum = (counts: readonly number[]) => counts.reduce((total, count) => total + count, 0)
/**
 * Equal neighbours pass, so a prize may occur twice. The comparison uses decimal units because as
 * text '10' would come before '9'.
 */
const isRising = (amounts: readonly string[]) =>
  amounts.every((amount, index) => decimalUnits(amount) >= decimalUnits(amounts[index - 1] ?? '0'))

/** What any round must keep to, whatever its state. */
const checkRound = (round: BxxzRound, at: Place) => {
  const { state, stageIndex, quoteVersion, openedCount, offerHistory, ownBoxId, otherFinalBoxId, currentOffer } = round
  const isLegacy = round.ruleVersion === BXXZ_LEGACY_RULE_VERSION
  const isTimedOut = state === 'SETTLED' && round.settlement?.endReason === 'TIMEOUT'
  const openedIds = round.openedBoxes.map(({ boxId }) => boxId)
  // A legacy stage opens one box. Otherwise the quota list tells how many, and the boxes opened
  // earlier are the sum of the quotas before this stage: if the list began 3, 2, stage 3 would
  // start with 5 opened.
  const target = isLegacy ? 1 : (BXXZ_OPEN_QUOTAS[stageIndex - 1] ?? 0)
  const openedBefore = isLegacy ? stageIndex - 1 : sum(BXXZ_OPEN_QUOTAS.slice(0, stageIndex - 1))
  const left = round.boxCount - openedCount

  at.must(decimalUnits(round.betAmount) > 0n, 'round rules')
  at.must(!isLegacy || (state !== 'SELECT_READY' && state !== 'FINAL_READY'), 'round rules')
  const areCounted = openedIds.length === openedCount && round.remainingPrizeAmounts.length === left
  at.must(areCounted && round.remainingCount === left, 'remainingCount')
  at.must(ownBoxId === null || !openedIds.includes(ownBoxId), 'opened ownBoxId')
  const isStage = round.stageOpenTarget === target && round.stageOpenedCount <= target
  at.must(isStage && round.stageRemainingToOpen === target - round.stageOpenedCount, 'stage counts')
  // Boxes of earlier stages and of this one must add up to the total. After a timeout the total is
  // held only to the lists of opened boxes and remaining prizes.
  at.must(isTimedOut || openedBefore + round.stageOpenedCount === openedCount, 'openedCount')
  // With a target of one, a legacy stage has opened nothing while OPEN_READY and one box in its
  // other states.
  at.must(!isLegacy || round.stageOpenedCount === (state === 'OPEN_READY' ? 0 : 1), 'legacy stage count')
  at.must(!ACTIONS.some(action => round[action] && !ALLOWED_ACTIONS[state].includes(action)), 'can flags')

  // Before the choice the round must be untouched: no own box, nothing opened, first stage.
  const isNew = ownBoxId === null && openedCount === 0 && stageIndex === 1
  at.must(state === 'SELECT_READY' ? isNew : ownBoxId !== null, 'ownBoxId')
  if (state === 'OFFER_READY') {
    // An offer is due once the stage has no box left to open and another stage follows. Offers are
    // numbered like their stages, so the one at stage 3 has quoteVersion 3.
    const isDue = round.stageRemainingToOpen === 0 && stageIndex < round.stageCount && quoteVersion === stageIndex
    at.must(currentOffer !== null && isDue, 'currentOffer')
  } else at.must(currentOffer === null, 'stale currentOffer')
  at.must(state !== 'OPEN_READY' || round.stageRemainingToOpen > 0, 'OPEN_READY')
  const isLast = stageIndex === 6 && round.remainingCount === 2 && otherFinalBoxId !== null
  at.must(state !== 'FINAL_READY' || (isLast && otherFinalBoxId !== ownBoxId), 'FINAL_READY')
  const mayHaveOther = state === 'FINAL_READY' || state === 'SETTLED'
  // The 0 only satisfies the type, since the next check lets a null otherFinalBoxId pass before
  // this result counts.
  const isOtherFree = otherFinalBoxId !== ownBoxId && !openedIds.includes(otherFinalBoxId ?? 0)
  at.must(otherFinalBoxId === null || (mayHaveOther && isOtherFree), 'otherFinalBoxId')

  // Under the newer rules this length check works with the strict rise and upper bound below:
  // three offers at quoteVersion 3 can only be versions 1, 2 and 3.
  at.must(isLegacy || isTimedOut || offerHistory.length === quoteVersion, 'offerHistory')
  const areInOrder = offerHistory.every((offer, index) => {
    const before = offerHistory[index - 1]
    const isLater = !before || (offer.stageIndex > before.stageIndex && offer.quoteVersion > before.quoteVersion)
    return isLater && offer.quoteVersion <= quoteVersion
  })
  at.must(areInOrder, 'offerHistory')
  // The quotes that must have been made by now. OFFER_READY and SETTLED have no entry and fall
  // back to their own value, so the check passes for them. It takes ?? here, because 0 is a real
  // entry that || would skip.
  const quotes = { SELECT_READY: 0, OPEN_READY: stageIndex - 1, FINAL_READY: 5 } as Partial<Record<string, number>>
  at.must(quoteVersion === (quotes[state] ?? quoteVersion), 'quoteVersion')
  at.must(isRising(round.remainingPrizeAmounts), 'remainingPrizeAmounts order')
  // A legacy history need not hold the current quote; then there is nothing to compare the offer
  // with.
  const quoted = offerHistory.find(offer => offer.quoteVersion === quoteVersion)
  at.must(currentOffer === null || !quoted || isEqual(currentOffer, quoted.amount), 'offer amount')
}

/** What a settled round must reveal, and how its money must add up. */
const checkSettled = (round: BxxzRound, at: Place) => {
  const { settlement, ownBoxAmount, revealedBoxes, finalBoxId, otherFinalBoxId, ownBoxId, boxCount } = round
  // Timeouts are held to this as well: a settled round reveals its own amount and as many boxes as
  // it has. The checks below need all three parts.
  if (!settlement || ownBoxAmount === null || revealedBoxes.length !== boxCount) {
    return at.must(false, 'settlement reveal')
  }
  const { endReason: end, payoutAmount, finalChoice: choice } = settlement
  const isLegacy = round.ruleVersion === BXXZ_LEGACY_RULE_VERSION
  const holds = (boxId: number | null, amount: string) =>
    revealedBoxes.some(box => box.boxId === boxId && isEqual(box.amount, amount))
  // A bet of 20 with a payout of 12 needs a netProfit of -8 and a lossAmount of 8.
  const profit = decimalUnits(payoutAmount) - decimalUnits(round.betAmount)
  const loss = profit < 0n ? -profit : 0n
  const isExact = decimalUnits(settlement.netProfit) === profit && decimalUnits(settlement.lossAmount) === loss
  at.must(isExact, 'settlement amounts')
  at.must(holds(ownBoxId, ownBoxAmount), 'ownBoxAmount')
  // After a timeout the settlement may leave its box null even where the round names one, but a
  // box it does name has to agree.
  const isUnnamed = end === 'TIMEOUT' && settlement.finalBoxId === null
  at.must(isUnnamed || settlement.finalBoxId === finalBoxId, 'finalBoxId')
  at.must(finalBoxId === null || holds(finalBoxId, payoutAmount), 'final payout')
  const chosen = { KEEP: ownBoxId, SWAP: otherFinalBoxId }
  at.must(choice === null || finalBoxId === chosen[choice], 'final choice box')
  // A legacy round played to the end has nine boxes opened, and what is left to pay is the amount
  // in the own box.
  const isLastBox = isLegacy && isEqual(payoutAmount, ownBoxAmount) && round.openedCount === 9
  at.must(end !== 'FINAL_BOX' || isLastBox, 'legacy final payout')
  // Accepting an offer or ending on the last legacy box involves no final choice, so the round
  // must name no final box, no other box and no choice.
  const isUndecided = finalBoxId === null && otherFinalBoxId === null && choice === null
  at.must((end !== 'ACCEPT' && end !== 'FINAL_BOX') || isUndecided, 'final box choice')
  const isDecided = !isLegacy && round.stageIndex === 6 && finalBoxId !== null && otherFinalBoxId !== null
  at.must((end !== 'FINAL_KEEP' && end !== 'FINAL_SWAP') || isDecided, 'final box choice')
  // Opened boxes show their amounts before the end, so the final reveal must repeat them.
  at.must(
    round.openedBoxes.every(({ boxId, amount }) => holds(boxId, amount)),
    'opened amount changed',
  )
}

const readVersion = record({ ...IDENTITY, ruleVersion: text })

export const round: Rule<BxxzRound> = (value, at, row) => {
  const { ruleVersion } = readVersion(value, at, row)
  // An unknown version gets an error code of its own, before any field that depends on the version
  // is read. Object.hasOwn also turns away inherited names such as 'toString', which makes the
  // cast below hold.
  if (!Object.hasOwn(LIMITS, ruleVersion)) throw new BxxzContractError('ruleVersion', 'UNSUPPORTED_BXXZ_RULE')
  const version = ruleVersion as RuleVersion
  const read: BxxzRound = {
    ...record(roundFields(version))(value, at, row),
    ruleVersion: version,
    supportedRules: true,
  }
  checkRound(read, at)
  if (read.state === 'SETTLED') checkSettled(read, at)
  else {
    // Until it is settled, a round must not give away the own box's amount, the revealed boxes or
    // the box that pays out.
    const isHidden = !read.settlement && read.ownBoxAmount === null && read.revealedBoxes.length === 0
    at.must(isHidden && read.finalBoxId === null, 'hidden box values')
  }
  return read
}

export const parseBxxzRound = bxxzReader('round', round)
