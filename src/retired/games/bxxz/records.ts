/*
 * Parses one page of BXXZ round records and refuses data whose fields contradict each other. An
 * item is read twice: first for its status and rule version, then in full under the limits of that
 * version, so that box and stage ranges fit the rules the round was played by. Checks across its
 * fields follow, and last the page as a whole is checked for order and cursor.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'

import {
  flag,
  isUnique,
  list,
  named,
  nullable,
  oneOf,
  type Read,
  record,
  type Rule,
  where,
  whole,
} from '../../contract/rules'
import {
  apiVersion,
  BXXZ_LEGACY_RULE_VERSION,
  BXXZ_RULE_VERSION,
  bxxzReader,
  cursor,
  date,
  endReason,
  finalChoice,
  LIMITS,
  money,
  OPTIONAL_IDENTITY,
  roundState,
  text,
} from './fieldRules'

const KINDS = {
  ...OPTIONAL_IDENTITY,
  status: named('record.status', roundState),
  ruleVersion: named('record.ruleVersion', oneOf(BXXZ_RULE_VERSION, BXXZ_LEGACY_RULE_VERSION)),
}

/**
 * Results are nullable here because open and settled rounds share this shape; the item rule
 * decides from the status when null is allowed.
 */
const rowUnder = ({ boxes, stages }: (typeof LIMITS)[keyof typeof LIMITS]) =>
  record({
    ...KINDS,
    id: named('record.id', cursor),
    roundId: named('record.roundId', text),
    betAmount: where(money(2), amount => decimalUnits(amount) > 0n),
    payoutAmount: nullable(money()),
    netProfit: nullable(money(18, true)),
    lossAmount: nullable(money()),
    congBaoReward: nullable(money()),
    endReason: nullable(endReason),
    stageIndex: whole(1, stages),
    ownBoxId: nullable(whole(1, boxes)),
    finalChoice: nullable(finalChoice),
    finalBoxId: nullable(whole(1, boxes)),
    createdAt: date,
    settledAt: nullable(date),
  })

type BxxzRecord = Read<ReturnType<typeof rowUnder>>

/** How each end of a round shows in its record. */
const isEndedRightly = (row: BxxzRecord) => {
  const { finalChoice: choice, finalBoxId, ownBoxId } = row
  switch (row.endReason) {
    case 'FINAL_KEEP':
      return choice === 'KEEP' && finalBoxId === ownBoxId
    case 'FINAL_SWAP':
      return choice === 'SWAP' && finalBoxId !== null && finalBoxId !== ownBoxId
    case 'ACCEPT':
    case 'FINAL_BOX':
      return choice === null && finalBoxId === null
    // Other ends, a timeout among them, put no demand on the choice fields.
    default:
      return true
  }
}

const item: Rule<BxxzRecord> = (value, at, page) => {
  const { status, ruleVersion } = record(KINDS)(value, at, page)
  const isLegacy = ruleVersion === BXXZ_LEGACY_RULE_VERSION
  const row = rowUnder(LIMITS[ruleVersion])(value, at, page)
  at.must(!isLegacy || (status !== 'SELECT_READY' && status !== 'FINAL_READY'), 'record rules')
  // The own box is missing exactly while the round waits for one to be chosen.
  at.must((status === 'SELECT_READY') === (row.ownBoxId === null), 'record.ownBoxId')
  const { payoutAmount, netProfit, lossAmount, endReason: end } = row
  const outcome = [payoutAmount, netProfit, lossAmount, row.congBaoReward, row.settledAt, end]
  if (status !== 'SETTLED') {
    const isOpen = [...outcome, row.finalChoice, row.finalBoxId].every(field => field === null)
    at.must(isOpen, 'active record settlement')
    return row
  }
  at.must(!outcome.includes(null), 'record settlement')
  // With a bet of 10 and a payout of 4, profit is -6 and loss is 6; with a payout of 15, profit is
  // 5 and loss is 0.
  const profit = decimalUnits(payoutAmount ?? '0') - decimalUnits(row.betAmount)
  const loss = profit < 0n ? -profit : 0n
  const isExact = decimalUnits(netProfit ?? '0') === profit && decimalUnits(lossAmount ?? '0') === loss
  at.must(isExact, 'record amounts')
  at.must(isEndedRightly(row), 'record finalChoice')
  // FINAL_BOX belongs to the legacy rules at stage 9, the keep and swap ends to the newer rules at
  // stage 6.
  at.must(end !== 'FINAL_BOX' || (isLegacy && row.stageIndex === 9), 'record final rules')
  const isChoice = end === 'FINAL_KEEP' || end === 'FINAL_SWAP'
  at.must(!isChoice || (!isLegacy && row.stageIndex === 6), 'record final rules')
  return row
}

const records = record(
  {
    ...OPTIONAL_IDENTITY,
    gameCode: named('records.gameCode', oneOf('BXXZ')),
    items: named('records.items', list(item, 0, 100)),
    hasMore: flag,
    nextCursor: nullable(cursor),
    apiVersion,
  },
  ({ items, hasMore, nextCursor }, at) => {
    // Ids fall strictly. The first is held against 2^63, so it too must fit a signed 64-bit
    // integer, and BigInt keeps digits that a number would round.
    const isFalling = items.every(({ id }, index) => BigInt(id) < BigInt(items[index - 1]?.id ?? '9223372036854775808'))
    at.must(isFalling && isUnique(items.map(({ roundId }) => roundId)), 'records order')
    // The cursor repeats the id of the last item, so an empty page can't claim that more follow.
    at.must(hasMore ? nextCursor !== null && nextCursor === items.at(-1)?.id : nextCursor === null, 'records cursor')
  },
)

export type BxxzRecordsPage = Read<typeof records>
export const parseBxxzRecords = bxxzReader('records', records)
