import { BxxzContractError } from '#/core/backend/codec/recordsCommand'
import { isRecord } from '#/core/read/fields'

import {
  matching,
  named,
  nullable,
  nullish,
  oneOf,
  optional,
  type Read,
  record,
  type Rule,
  where,
  whole,
} from '../../contract/rules'
import { config } from './config'
import { BXXZ_RULE_VERSION, bxxzReader, date, finalChoice, isEqual, money, text } from './fieldRules'
import { type BxxzRound, round } from './round'

const balances = record(
  {
    balance: money(),
    /** Digits, since they may be more than a number can hold. */
    balanceVersion: matching(/^(0|[1-9]\d{0,95})$/),
    balanceUpdatedAt: date,
    serverTime: date,
    activeRound: named('round', nullable(round)),
    lastSettledRound: named('round', nullable(round)),
  },
  ({ activeRound, lastSettledRound }, at) => {
    const isOpen = !activeRound || (activeRound.state !== 'SETTLED' && !lastSettledRound)
    at.must(isOpen && (!lastSettledRound || lastSettledRound.state === 'SETTLED'), 'activeRound')
  },
)

export type BxxzSnapshot = Read<typeof balances> & { config: Read<typeof config> }

/** The configuration stands beside the balance, not in a record of its own. */
const snapshot: Rule<BxxzSnapshot> = (value, at, row) => ({
  config: config(value, at, row),
  ...balances(value, at, row),
})
export const parseBxxzSnapshot = bxxzReader('snapshot', snapshot)

export interface BxxzActionResult {
  round: BxxzRound
  balanceAfter: string | null
}

const actionResult: Rule<BxxzActionResult> = (value, at, row) => {
  const played = round(value, at, row)
  const told = isRecord(value) ? value.balanceAfter : undefined
  const settled = played.settlement?.balanceAfter ?? null
  const balanceAfter = nullish(money())(told, at.as('balanceAfter'), row) ?? settled
  at.must(played.state !== 'SELECT_READY' || balanceAfter !== null, 'balanceAfter')
  at.must(settled === null || balanceAfter === null || isEqual(settled, balanceAfter), 'balanceAfter')
  return { round: played, balanceAfter }
}
export const parseBxxzActionResult = bxxzReader('action', actionResult)

export const parseBxxzLeave = bxxzReader(
  'leave',
  record({ gameCode: named('leave', oneOf('BXXZ')), left: named('leave', oneOf(true)) }),
)

export interface BxxzActionInput {
  requestId: string
  amount?: string
  ruleVersion?: string
  roundId?: string
  expectedVersion?: number
  ownBoxId?: number
  boxId?: number
  quoteVersion?: number
  finalChoice?: 'KEEP' | 'SWAP'
}

const CHOICES = {
  requestId: matching(/^[A-Za-z0-9_-]{8,80}$/),
  ownBoxId: optional(whole(1, 16)),
  boxId: optional(whole(1, 16)),
  quoteVersion: optional(whole(1, 9)),
  finalChoice: optional(finalChoice),
}
const input = bxxzReader('input', (value, at, row) =>
  isRecord(value) && 'amount' in value
    ? record({
        ...CHOICES,
        amount: where(money(2), amount => !isEqual(amount, '0')),
        ruleVersion: oneOf(BXXZ_RULE_VERSION),
      })(value, at, row)
    : record({ ...CHOICES, roundId: text, expectedVersion: whole(1) })(value, at, row),
)

/** Gives the input back as it was, or fails before anything is sent. */
export const validateBxxzInput = (asked: BxxzActionInput): BxxzActionInput => {
  try {
    input(asked)
    return asked
  } catch {
    throw new BxxzContractError('请求参数', 'INVALID_ARGUMENT')
  }
}
