import { commandsOf } from '#/core/backend/commands/table'
import type { AppSession } from '#/core/session/AppSession'
import { guarded, READY } from '#/core/session/life/guarded'
import type { SessionCore } from '#/core/session/life/SessionCore'
import type { Wallets } from '#/core/session/wallets/Wallets'

import { CLOSED_GAME_COMMANDS } from '../games/commands'
import { TRIBE_COMMANDS } from '../tribe/commands'
import type { TribeWalletVersions } from '../tribe/fieldRules'
import { type TribeBalances, versionedBalances } from '../tribe/wallets'
import { cardOperations } from './cards'
import { CLOSED_COMMANDS } from './commands'
import { paymentOperations } from './payments'

type Methods = Record<string, (...args: never[]) => Promise<unknown>>

/** Sent under the present session only; the answer of an earlier one reaches nobody. */
const readyOnly = <M extends Methods>(core: SessionCore, methods: M) =>
  Object.fromEntries(
    Object.entries(methods).map(([name, method]) => [
      name,
      (...args: never[]) => guarded(core, READY, () => method(...args)),
    ]),
  ) as M

const operations = (core: SessionCore, wallets: Wallets) => {
  const { client } = core.services
  const commands = commandsOf(client, CLOSED_COMMANDS)
  return {
    ...commands,
    ...cardOperations(core, commands),
    ...paymentOperations(core, wallets, commands),
    games: commandsOf(client, CLOSED_GAME_COMMANDS),
    tribe: readyOnly(core, commandsOf(client, TRIBE_COMMANDS)),
    applyTribeBalances: (balances: TribeBalances, versions: TribeWalletVersions) =>
      wallets.applyVersioned(versionedBalances(balances, versions)),
  }
}

/** What the session can do for closed features. Nothing of it exists before somebody asks. */
export const retiredSession = ({ extend }: AppSession) => extend(operations)
