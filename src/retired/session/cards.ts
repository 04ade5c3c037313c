import { Runs } from '#/core/async/Runs'
import { SerialQueue } from '#/core/async/SerialQueue'
import type { Methods } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { isRecord } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import { sessionChanged } from '#/core/session/sessionErrors'
import type { ServerRecord } from '#/core/session/types'

import type { CLOSED_COMMANDS } from './commands'
import { withRow } from './rows'

const MINE = 'GEM_MINE'

const rowsOf = (reply: unknown): ServerRecord[] => {
  if (!Array.isArray(reply)) throw new BackendError('卡片数据暂时无法读取，请稍后重试', 'PROTOCOL_ERROR')
  return reply.filter(isRecord)
}

const isMineCard = ({ productCode }: ServerRecord) =>
  productCode == null || productCode === MINE || (typeof productCode === 'string' && productCode.trim() === '')
const isActivatable = (card: ServerRecord) => isMineCard(card) && card.status === 'PICKED_UP'

/** The user's cards and the mines made of them, kept current in the shared state. */
export const cardOperations = (
  core: SessionCore,
  commands: Methods<typeof CLOSED_COMMANDS>,
  refreshIncome: () => Promise<unknown>,
) => {
  const refreshes = new Runs()
  const reloads = new SerialQueue()

  const countActivatable = (activatableCount: number) => {
    core.publish({ cardCount: activatableCount, cardSummary: { ...core.published.cardSummary, activatableCount } })
    core.updateSnapshot(({ summary, ...snapshot }) => ({
      ...snapshot,
      summary: { ...summary, card: { ...summary?.card, activatableCount } },
    }))
  }

  const setCards = (cards: ServerRecord[]) => {
    core.publish({ cards })
    core.updateSnapshot(snapshot => ({ ...snapshot, cards }))
    return cards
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
    const cards = setCards(rowsOf(reply))
    // A summary that came meanwhile knows the count better than this list.
    if (core.published.cardSummary === cardSummary) countActivatable(cards.filter(isActivatable).length)
    return cards
  }

  const refreshCardMines = async () => {
    const mark = core.mark()
    return setMines(rowsOf(await mark.still(commands.getCardMines())))
  }

  /** A card that has moved: it stays in the list only while it is the user's. */
  const takeCard = async (move: Promise<unknown>) => {
    const card = await core.mark().still(move)
    if (!isRecord(card)) throw new BackendError('卡片操作结果待确认，请刷新卡片核对', 'RESULT_UNKNOWN')
    const { cards } = core.published
    const isOwn = !core.snapshot || String(card.ownerUserId) === String(core.snapshot.user.id)
    setCards(isOwn ? withRow(cards, card) : cards.filter(({ id }) => id !== card.id))
    return card
  }

  const activateCardMine = async (cardId: number | string) => {
    const card = core.published.cards.find(({ id }) => id === cardId)
    if (card && !isMineCard(card)) throw new BackendError('请在对应卡片页面激活', 'INVALID_ARGUMENT')
    const mine = await core.mark().still(commands.activateCardMine(cardId))
    if (!isRecord(mine)) throw new BackendError('激活结果待确认，请刷新卡片核对', 'RESULT_UNKNOWN')
    countActivatable(Math.max(0, (core.published.cardCount ?? 0) - 1))
    setMines(withRow(core.published.cardMines, mine))
    // The card is spent and the mine runs, whether or not the lists can be read at once.
    await reloads.run(MINE, () => Promise.all([refreshCards(), refreshIncome()])).catch(() => undefined)
    return mine
  }

  const pickupCardOrder = async (orderNo: string, addressId?: number | string) => {
    const reply = await core.mark().still(commands.pickupCardOrder(orderNo, addressId))
    // The order is picked up, whether or not the cards can be shown at once.
    await refreshCards().catch(() => undefined)
    return reply
  }

  return {
    refreshCards,
    refreshCardMines,
    transferCardById: (cardId: number | string, recipientUserId: number | string) =>
      takeCard(commands.transferCardById(cardId, recipientUserId)),
    pickupCard: (cardId: number | string) => takeCard(commands.pickupCard(cardId)),
    activateCardMine,
    pickupCardOrder,
  }
}
