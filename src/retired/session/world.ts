/*
 * Reads the shared world data, the activity ranking and the income preview, and publishes them on
 * the session. Each method follows one path: the command is awaited under a session mark, the
 * reply's fields are checked, and only then is state published and the record returned, so a reply
 * that fails a check changes nothing. Ranking and income also go into the snapshot, which has to
 * agree with the published values.
 */
import type { Methods } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { fields, type Fields } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import { withCategoryRate } from '#/core/session/pushes/homeSummary'
import { startServerClock } from '#/core/session/snapshot/serverClock'
import type { ProductionRateSummary } from '#/core/session/types'
import { parseInstant } from '#/core/time/instant'

import type { CLOSED_COMMANDS } from './commands'

type RateSummary = Partial<ProductionRateSummary> | null | undefined
type IncomeRates = Pick<ProductionRateSummary, 'ownDailyRate' | 'directDailyRate' | 'indirectDailyRate'>

/** The rate with what the income preview knows better. A total that came without its parts is added up anew. */
const withIncome = (rate: RateSummary, { ownDailyRate, directDailyRate, indirectDailyRate }: IncomeRates) => {
  // One missing or empty part is enough to make the rate incomplete. A null or undefined rate is
  // incomplete too, and spreading it below gives an empty object to start from.
  const isComplete = rate?.ownDailyRate && rate.directDailyRate && rate.indirectDailyRate
  // Each call works on the result of the one before, so all three categories end up in the same
  // rate.
  const own = withCategoryRate(isComplete ? rate : { ...rate, totalDailyRate: undefined }, 'ownDailyRate', ownDailyRate)
  const direct = withCategoryRate(own, 'directDailyRate', directDailyRate)
  return withCategoryRate(direct, 'indirectDailyRate', indirectDailyRate)
}

const read = (reply: unknown, refusal: string) => fields(reply, () => new BackendError(refusal, 'PROTOCOL_ERROR'))

/**
 * Parsing serves only as the check: a time that gives NaN fails under its field name, and
 * otherwise the text itself is returned.
 */
const instant = (row: Fields, name: string) => {
  const text = row.text(name)
  return Number.isNaN(parseInstant(text, '+08:00')) ? row.fail(name) : text
}

/** The world that everybody shares, and what the user earns in it. */
export const worldOperations = (core: SessionCore, commands: Methods<typeof CLOSED_COMMANDS>) => ({
  refreshWorldInfo: async () => {
    const world = read(await core.mark().still(commands.getWorldInfo()), '沐禾世界数据暂时不可用')
    // These two calls are made for their checks alone; their results are dropped and the record is
    // published.
    world.measure('registeredUsers')
    instant(world, 'openedAt')
    core.publish({ worldInfo: world.record })
    return world.record
  },

  getInternalTestActivityRanking: async () => {
    const reply = await core.mark().still(commands.getInternalTestActivityRanking())
    const ranking = read(reply, '活动数据暂时不可用')
    const serverTime = instant(ranking, 'serverTime')
    // Only the number 1 means visible; `true` or the text '1' would not. The published state holds
    // a boolean, the snapshot 1 or 0.
    const isVisible = ranking.record.visible === 1
    const serverClock = startServerClock(serverTime, core.services.device.clock)
    core.publish({ internalTestActivityVisible: isVisible, serverClock })
    core.updateSnapshot(snapshot => ({ ...snapshot, serverTime, internalTestActivityVisible: isVisible ? 1 : 0 }))
    return ranking.record
  },

  refreshIncomePreview: async () => {
    const preview = read(await core.mark().still(commands.getIncomePreview()), '收益数据暂时不可用')
    const rates = {
      ownDailyRate: preview.amount('ownDailyRate'),
      directDailyRate: preview.amount('directDailyRate'),
      indirectDailyRate: preview.amount('indirectDailyRate'),
    }
    // Serves both the published state and the snapshot's summary. The two may hold different older
    // rates, so each is merged with its own.
    const earning = (held: { productionRate?: RateSummary; mineProductionRate?: RateSummary }) => ({
      productionRate: withIncome(held.productionRate, rates),
      mineProductionRate: withIncome(held.mineProductionRate, rates),
    })
    const income = preview.record
    core.publish({ income, ...earning(core.published) })
    // An undefined summary becomes an empty object here, so the new rates have a place even in a
    // snapshot that had none.
    core.updateSnapshot(({ summary = {}, ...snapshot }) => ({
      ...snapshot,
      incomeState: income,
      summary: { ...summary, ...earning(summary) },
    }))
    return income
  },
})
