import { Runs } from '#/core/async/Runs'
import { SerialQueue } from '#/core/async/SerialQueue'
import type { Methods } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { isRecord } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import { sessionChanged } from '#/core/session/sessionErrors'
import type { ServerRecord } from '#/core/session/types'

import type { CLOSED_COMMANDS } from './commands'

const MINE = 'GEM_MINE'

const rowsOf = (reply: unknown): ServerRecord[] => {
  if (!Array.isArray(reply)) throw new BackendError('卡片数据暂时无法读取，请稍后重试', 'PROTOCOL_ERROR')
  return reply.filter(isRecord)
}

const isMineCard = ({ productCode }: ServerRecord) =>
  productCode == null || productCode === MINE || (typeof productCode === 'string' && productCode.trim() === '')
const isActivatable = (card: ServerRecord) => isMineCard(card) && card.status === 'PICKED_UP'

/** The row in the place of its older copy, or first when it is new. */
const withRow = (rows: ServerRecord[], row: ServerRecord) =>
  rows.some(({ id }) => id === row.id) ? rows.map(held => (held.id === row.id ? row : held)) : [row, ...rows]

/** The user's cards and the mines made of them, kept current in the shared state. */
export const cardOperations = (core: SessionCore, commands: Methods<typeof CLOSED_COMMANDS>) => {
  const refreshes = new Runs()
  const reloads = new SerialQueue()

  const countActivatable = (count: number) => {
    const change = { activatableCount: count }
    const { cardSummary } = core.published
    core.publish({ cardCount: count, cardSummary: cardSummary && { ...cardSummary, ...change } })
    core.updateSnapshot(({ summary, ...snapshot }) => ({
      ...snapshot,
      summary: { ...summary, card: summary?.card && { ...summary.card, ...change } },
    }))
  }

  const setMines = (mines: ServerRecord[]) => {
    core.publish({ cardMines: mines, mineCount: mines.filter(({ status }) => status === 'ACTIVE').length })
    core.updateSnapshot(snapshot => ({ ...snapshot, mines }))
    return mines
  }

  const refreshCards = async () => {
    const run = refreshes.start()
    const mark = core.mark()
    const { cardSummary } = core.published
    const reply = await commands.getCards(true)
    if (run.stale || mark.ended) throw sessionChanged('卡片已更新，请重新刷新')
    const cards = rowsOf(reply)
    core.publish({ cards })
    core.updateSnapshot(snapshot => ({ ...snapshot, cards }))
    // A summary that came meanwhile knows the count better than this list.
    if (core.published.cardSummary === cardSummary) countActivatable(cards.filter(isActivatable).length)
    return cards
  }

  const refreshCardMines = async () => {
    const mark = core.mark()
    return setMines(rowsOf(await mark.still(commands.getCardMines())))
  }

  const activateCardMine = async (cardId: number | string) => {
    const card = core.published.cards.find(({ id }) => id === cardId)
    if (card && !isMineCard(card)) throw new BackendError('请在对应卡片页面激活', 'INVALID_ARGUMENT')
    const mine = await core.mark().still(commands.activateCardMine(cardId))
    if (!isRecord(mine)) throw new BackendError('激活结果待确认，请刷新卡片核对', 'RESULT_UNKNOWN')
    countActivatable(Math.max(0, (core.published.cardCount ?? 0) - 1))
    setMines(withRow(core.published.cardMines, mine))
    await reloads.run(MINE, refreshCards)
    return mine
  }

  const pickupCardOrder = async (orderNo: string, addressId?: number | string) => {
    const reply = await core.mark().still(commands.pickupCardOrder(orderNo, addressId))
    // The order is picked up, whether or not the cards can be shown at once.
    await refreshCards().catch(() => undefined)
    return reply
  }

  return { refreshCards, refreshCardMines, activateCardMine, pickupCardOrder }
}
