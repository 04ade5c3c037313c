import type { Family } from '../kit'
import { account } from './account'
import { commerce } from './commerce'
import { discovery } from './discovery'
import { dividends } from './dividends'
import { movement } from './movement'
import { movementTransfers } from './movement/transfers'
import { verification } from './verification'
import { wallet } from './wallet'

/** Every command family. Seeds run in this order. */
export const families: readonly Family[] = [
  discovery,
  verification,
  ...account,
  wallet,
  movement,
  dividends,
  movementTransfers,
  commerce,
]
