import { BxxzContractError, bxxzCursor } from '#/core/backend/codec/recordsCommand'
import { decimalUnits } from '#/core/backend/gameDecimals'
import { parseInstant } from '#/core/time/instant'

import {
  accept,
  contract,
  list,
  named,
  nullish,
  oneOf,
  optional,
  record,
  type Rule,
  text as anyText,
  where,
  whole,
} from '../../contract/rules'

export const BXXZ_API_VERSION = 'bxxz-app-v2.1-20260917'
/** Sixteen boxes in six stages, and a last choice between two of them. */
export const BXXZ_RULE_VERSION = 'sixteen-box-six-round-net-loss-v2'
/** Ten boxes, opened one by one. */
export const BXXZ_LEGACY_RULE_VERSION = 'ten-box-net-loss-v1'
export const BXXZ_OPEN_QUOTAS = [3, 3, 3, 3, 2] as const

/** What the two rules allow. */
export const LIMITS = {
  [BXXZ_RULE_VERSION]: { boxes: 16, stages: 6, offers: 5 },
  [BXXZ_LEGACY_RULE_VERSION]: { boxes: 10, stages: 9, offers: 9 },
} as const

export const bxxzReader = contract({ error: field => new BxxzContractError(field) })

export const text = anyText(1, 512)

/** Decimal text of at most 20 whole digits; trailing zeros of the fraction don't count as places. */
export const money = (places = 18, isSigned = false) =>
  accept((value): value is string => {
    const [, sign, fraction = ''] =
      (typeof value === 'string' && value.length <= 96 && /^(-?)(?:0|[1-9]\d{0,19})(?:\.(\d+))?$/.exec(value)) || []
    return sign !== undefined && (isSigned || !sign) && fraction.replace(/0+$/, '').length <= places
  })

export const isEqual = (one: string, other: string) => decimalUnits(one) === decimalUnits(other)

export const date = where(
  text,
  value => /^\d{4}-\d\d-\d\dT.*(Z|\+00:00)$/.test(value) && Number.isFinite(parseInstant(value)),
)

export const cursor: Rule<string> = (value, at) => bxxzCursor(value, at.name)
export const apiVersion = oneOf(BXXZ_API_VERSION)
export const IDENTITY = { gameCode: oneOf('BXXZ'), gameId: oneOf(12) }
export const OPTIONAL_IDENTITY = { gameCode: optional(IDENTITY.gameCode), gameId: optional(IDENTITY.gameId) }
export const boxIdUpTo = (boxes: number) => nullish(whole(1, boxes))

export const roundState = oneOf('SELECT_READY', 'OPEN_READY', 'OFFER_READY', 'FINAL_READY', 'SETTLED')
export const endReason = oneOf('ACCEPT', 'FINAL_KEEP', 'FINAL_SWAP', 'TIMEOUT', 'FINAL_BOX')
export const finalChoice = oneOf('KEEP', 'SWAP')

/** Boxes with their amounts, each at most once. */
export const boxesOf = (listName: string, boxes: number) =>
  named(
    listName,
    where(
      list(
        record({
          boxId: named(`${listName}.boxId`, whole(1, boxes)),
          amount: named(`${listName}.amount`, money(4)),
        }),
        0,
        boxes,
      ),
      opened => new Set(opened.map(({ boxId }) => boxId)).size === opened.length,
    ),
  )
