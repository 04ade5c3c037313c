import { SingleFlight } from '#/core/async/SingleFlight'
import type { Methods } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import { fields, isRecord, isWhole } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import { congVeinProducts } from '#/core/session/snapshot/applyBootstrapSnapshot'
import type { ServerRecord } from '#/core/session/types'
import type { Wallets } from '#/core/session/wallets/Wallets'

import type { CLOSED_COMMANDS } from './commands'
import type { NumberedMove } from './payments'
import { withRow } from './rows'

const SYNC_INTERVAL_MS = 60_000

const read = (reply: unknown) =>
  fields(reply, () => new BackendError('琮脉数据暂时无法读取，请稍后重试', 'PROTOCOL_ERROR'))

const isCompleteSummary = (summary: unknown): summary is ServerRecord & { gemBalance: string } =>
  isRecord(summary) &&
  typeof summary.activeCount === 'number' &&
  [summary.totalDailyRate, summary.gemBalance, summary.calculatedAt].every(value => typeof value === 'string')

/** The user's cong veins: what can be opened, what runs, and what has run out. */
export const congVeinOperations = (
  core: SessionCore,
  wallets: Wallets,
  commands: Methods<typeof CLOSED_COMMANDS>,
  move: NumberedMove,
) => {
  const { storage, device } = core.services
  /** By the clock that never jumps; none once the connection was lost, since anything can have happened then. */
  let syncedAt: number | null = null
  let historyEpoch: number | null = null
  core.subscribe(() => {
    if (core.published.connectionState !== 'ready') syncedAt = null
  })

  const takeSummary = ({ summary }: ServerRecord) => {
    if (!isCompleteSummary(summary)) return
    wallets.applyGems(summary.gemBalance)
    const gemBalance = wallets.balanceOf('GEM')?.available ?? summary.gemBalance
    core.publish({ congVeinSummary: { ...summary, gemBalance } })
  }

  const refreshCongVeins = async () => {
    const { list, record } = read(await core.mark().still(commands.getActiveCongVeins()))
    core.publish({ congVeinActive: list('active', vein => vein.record) })
    takeSummary(record)
    return record
  }

  const loadCongVeinHistory = async (offset?: number, limit?: number) => {
    const { list, record } = read(await core.mark().still(commands.getCongVeinHistory(offset, limit)))
    core.publish({ congVeinHistory: list('history', vein => vein.record) })
    historyEpoch = core.epoch
    takeSummary(record)
    return record
  }

  const sync = new SingleFlight(async () => {
    if (historyEpoch === core.epoch) {
      const { settlement } = await refreshCongVeins()
      if (isRecord(settlement) && Number(settlement.expiredCount) > 0) await loadCongVeinHistory()
    } else {
      await Promise.all([refreshCongVeins(), loadCongVeinHistory()])
    }
    syncedAt = device.clock.monotonic()
  })

  return {
    refreshCongVeins,
    loadCongVeinHistory,

    /** Asks only for what is newer than the device's copy. */
    refreshCongVeinConfig: async () => {
      const mark = core.mark()
      const cached = await mark.still(storage.loadCongVeinConfig())
      const isUsable = cached?.data?.every(product => isRecord(product) && isWhole(product.maxActiveCount))
      const reply = read(await mark.still(commands.getCongVeinConfig(isUsable ? cached?.version : undefined)))
      if (reply.record.data == null) return core.publish(congVeinProducts(cached) ?? {})
      const config = { ...reply.record, version: reply.integer('version'), data: reply.list('data', row => row.record) }
      core.publish({ congVeinProducts: config.data })
      await storage.saveCongVeinConfig(config).catch((failure: unknown) => {
        apiLog('cong-vein-cache-save-failed', { error: failureForLog(failure) })
      })
    },

    syncCongVeinData: async ({ force = false } = {}) => {
      const isFresh = syncedAt !== null && device.clock.monotonic() - syncedAt < SYNC_INTERVAL_MS
      if (sync.running || force || !isFresh) await sync.run()
    },

    openCongVein: async (productCode: string) => {
      const reply = await move('app-cong', productCode, no => commands.openCongVein(no, productCode))
      if (isRecord(reply)) {
        if (typeof reply.gemBalance === 'string') wallets.applyGems(reply.gemBalance)
        const { instance } = reply
        if (isRecord(instance)) {
          core.publish({ congVeinActive: withRow(core.published.congVeinActive, instance, 'instanceNo') })
        }
      }
      // The vein is open, whether or not the list can be read at once.
      await refreshCongVeins().catch(() => undefined)
    },
  }
}
