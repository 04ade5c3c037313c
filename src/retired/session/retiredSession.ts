/*
 * Gathers the commands and operations of closed features into one object that extends the session.
 * Most groups land flat on the result, so a later group with the same method name would replace an
 * earlier one, while `games` and `tribe` stay nested. Balances from the tribe and from sport meets
 * take different ways in, but both end in `wallets.applyVersioned` together with their versions.
 */
import { commandsOf } from '#/core/backend/commands/table'
import type { AppSession } from '#/core/session/AppSession'
import { guarded, READY } from '#/core/session/life/guarded'
import type { SessionCore } from '#/core/session/life/SessionCore'
import type { Profile } from '#/core/session/profile/Profile'
import type { Wallets } from '#/core/session/wallets/Wallets'

import { CLOSED_GAME_COMMANDS } from '../games/commands'
import { parseZavWallet } from '../games/zav/fieldRules'
import { TRIBE_COMMANDS } from '../tribe/commands'
import type { TribeWalletVersions } from '../tribe/fieldRules'
import { type TribeBalances, versionedBalances } from '../tribe/wallets'
import { accountOperations } from './account'
import { addressOperations } from './addresses'
import { cardOperations } from './cards'
import { CLOSED_COMMANDS, PASSED_COMMANDS } from './commands'
import { congVeinOperations } from './congVeins'
import { numberedMoves, paymentOperations } from './payments'
import { storeManagerOperations } from './storeManagers'
import { worldOperations } from './world'

/**
 * The `never[]` parameters let methods with differing parameter lists fit one type; `readyOnly`
 * casts its result back to M, so callers keep the exact signatures.
 */
type Methods = Record<string, (...args: never[]) => Promise<unknown>>

/** Sent under the present session only; the answer of an earlier one reaches nobody. */
const readyOnly = <M extends Methods>(core: SessionCore, methods: M) =>
  Object.fromEntries(
    Object.entries(methods).map(([name, method]) => [
      name,
      (...args: never[]) => guarded(core, READY, () => method(...args)),
    ]),
  ) as M

const operations = (core: SessionCore, wallets: Wallets, profile: Profile) => {
  const { client } = core.services
  const commands = commandsOf(client, CLOSED_COMMANDS)
  const move = numberedMoves(core)
  // Held in a variable because the card operations need its `refreshIncomePreview`, besides its
  // being spread into the result.
  const world = worldOperations(core, commands)
  return {
    ...commandsOf(client, PASSED_COMMANDS),
    ...accountOperations(core, wallets, profile, commands),
    ...addressOperations(core),
    ...world,
    ...cardOperations(core, commands, world.refreshIncomePreview),
    ...storeManagerOperations(core, commands),
    ...congVeinOperations(core, wallets, commands, move),
    ...paymentOperations(core, wallets, commands, move),
    games: commandsOf(client, CLOSED_GAME_COMMANDS),
    tribe: readyOnly(core, commandsOf(client, TRIBE_COMMANDS)),
    applyTribeBalances: (balances: TribeBalances, versions: TribeWalletVersions) =>
      wallets.applyVersioned(versionedBalances(balances, versions)),
    /** The gems that a sport meet left; ignored when they are another user's or an earlier session's. */
    applyZavWallet: (rawWallet: unknown, userIdText: string, epoch: number) => {
      // Checked before parsing, so a wallet that comes too late is dropped without being read.
      // With `core.epoch` at 5, one sent along with epoch 4 stops here even when the user is the
      // same.
      if (core.disposed || epoch !== core.epoch || core.userId !== userIdText) return
      const { assetCode, availableBalance: available, walletVersion: versionText } = parseZavWallet(rawWallet)
      wallets.applyVersioned([{ assetCode, available, versionText }])
    },
  }
}

/**
 * Derived from `operations`, so a method added there is in the type without a second edit.
 */
export type RetiredSession = ReturnType<typeof operations>

/** What the session can do for closed features. Nothing of it exists before somebody asks. */
export const retiredSession = ({ extend }: AppSession) => extend(operations)
