import type { Family } from '../kit'
import { account } from './account'
import { activation } from './activation'
import { autoParticipation } from './autoParticipation'
import { bigPlayer } from './bigPlayer'
import { blindBoxes } from './blindBoxes'
import { commerce } from './commerce'
import { discovery } from './discovery'
import { dividends } from './dividends'
import { games } from './games'
import { movement } from './movement'
import { movementTransfers } from './movement/transfers'
import { promotion } from './promotion'
import { rentals } from './rentals'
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
  activation,
  promotion,
  commerce,
  blindBoxes,
  autoParticipation,
  bigPlayer,
  rentals,
  ...games,
]
