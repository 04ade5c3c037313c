/*
 * Reads a store manager's dashboard and sends stock transfers, keeping the published dashboard in
 * step with both. The two share `refreshes`: a refresh starts a run there, and a transfer cancels
 * what is running, so that an older reading cannot bring back stock that has gone out. A transfer
 * lowers the published stock at once and then refreshes in the background.
 */
import { Runs } from '#/core/async/Runs'
import type { Methods } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { fields, isRecord, isWhole } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import { sessionChanged } from '#/core/session/sessionErrors'
import type { ServerRecord } from '#/core/session/types'

import type { CLOSED_COMMANDS } from './commands'

type Commands = Methods<typeof CLOSED_COMMANDS>

const unreadable = () => new BackendError('店长数据暂时无法读取，请稍后重试', 'PROTOCOL_ERROR')

/**
 * Stops at zero: 5 less 8 gives 0, not -3. A row whose inventory is not a whole number is returned
 * as it is.
 */
const without = (row: ServerRecord, number: number): ServerRecord =>
  isWhole(row.inventory) ? { ...row, inventory: Math.max(0, row.inventory - number) } : row

/**
 * Takes the number off the total and off the rows of that product. With a total of 10 and GEM_MINE
 * at 6, sending 4 of GEM_MINE leaves 6 and 2. When `inventoryByProduct` is not an array, only the
 * total changes.
 */
const afterTransfer = (dashboard: ServerRecord, number: number, productCode: string) => {
  const { inventoryByProduct: products } = dashboard
  const left = (row: unknown) => (isRecord(row) && row.productCode === productCode ? without(row, number) : row)
  return {
    ...without(dashboard, number),
    ...(Array.isArray(products) && { inventoryByProduct: products.map(left) }),
  }
}

/** A store manager's stock, as the server last told it and less what has gone out since. */
export const storeManagerOperations = (core: SessionCore, commands: Commands) => {
  const refreshes = new Runs()

  const refreshStoreManagerDashboard = async () => {
    const run = refreshes.start()
    const mark = core.mark()
    // The run answers for transfers made meanwhile, the mark for the session; either one going
    // stale makes the reply useless.
    const isCurrent = () => !run.stale && !mark.stale
    const reply = await commands.getMyStoreManager(true).catch((failure: unknown) => {
      // FORBIDDEN is also an answer: the user is no store manager, so the old dashboard is
      // cleared. The failure is still thrown on, and other failures leave the published state
      // alone.
      if (isCurrent() && failure instanceof BackendError && failure.code === 'FORBIDDEN') {
        core.publish({ currentStoreManager: null, storeManagerDashboard: null, storeManagerStatus: 'not-manager' })
      }
      throw failure
    })
    if (!isCurrent()) throw sessionChanged('店长数据已更新，请重新刷新')
    const dashboard = fields(reply, unreadable)
    // Read before anything is published, so a level other than 1 or 2 leaves the last dashboard in
    // place.
    const managerLevel = dashboard.oneOf('managerLevel', [1, 2])
    core.publish({
      storeManagerDashboard: dashboard.record,
      currentStoreManager: { isManager: true, managerLevel },
      storeManagerStatus: 'manager',
    })
    return dashboard.record
  }

  // Makes both transfer methods from one body; they differ only in the command that is sent.
  const transferBy =
    (send: Commands['transferStoreManagerCards']) =>
    async (userNo: string, number: number, productCode = 'GEM_MINE') => {
      const mark = core.mark()
      // A dashboard read before or during the transfer may still show the old stock.
      refreshes.cancel()
      const reply = await mark.still(send(userNo, number, productCode))
      // A refresh may have begun while the reply was awaited, too late for the first cancel.
      refreshes.cancel()
      // Taken after the wait, since the dashboard may have changed meanwhile. The number in the
      // reply is what comes off, not the number asked for.
      const { storeManagerDashboard } = core.published
      if (storeManagerDashboard && isRecord(reply) && isWhole(reply.number)) {
        core.publish({ storeManagerDashboard: afterTransfer(storeManagerDashboard, reply.number, productCode) })
      }
      // The stock shown is right already; the next refresh brings the rest.
      refreshStoreManagerDashboard().catch(() => undefined)
      return reply
    }

  return {
    refreshStoreManagerDashboard,
    transferStoreManagerCards: transferBy(commands.transferStoreManagerCards),
    transferSecondaryStoreManagerInventory: transferBy(commands.transferSecondaryStoreManagerInventory),
  }
}
