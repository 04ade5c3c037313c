import type { AmountText } from '#/core/backend/walletAmounts'
import { compareIds } from '#/games/kit/page/visiblePlayers'

import { isPositiveTransportAmount } from './amounts'
import type { TransportPageSnapshot } from './page'
import { DESIGN_WIDTH, roomByShip, ships, type TransportShip } from './sides'

/** One spectator below the ring; `x` and `y` are where the feet stand. */
export interface CombatCrowdFigure {
  id: string
  side: TransportShip
  isSelf: boolean
  x: number
  y: number
  /** Differs, so that they don't sway in step. */
  animationOffsetMs: number
}

export const COMBAT_CROWD_HEIGHT = 102

const OWN_PLACE = [270, 1645] as const
/** The left stand; the right one is the same, half a canvas further. */
const PLACES = [
  OWN_PLACE,
  [80, 1668],
  [366, 1675],
  [469, 1658],
  [150, 1735],
  [270, 1738],
  [440, 1738],
  [66, 1815],
  [170, 1818],
  [275, 1822],
  [365, 1808],
  [470, 1820],
] as const

/** 32 bits that are the same for a text everywhere (FNV-1a). */
export const hashId = (text: string): number => {
  let hash = 2_166_136_261
  for (let at = 0; at < text.length; at++) hash = Math.imul(hash ^ text.charCodeAt(at), 16_777_619)
  return hash >>> 0
}

/** Back to front. Bettors who are known by name come first, the others are filled up without one. */
export const buildCombatCrowd = (
  page: TransportPageSnapshot | null,
  selectedShip: TransportShip | null,
  ownStake: AmountText,
  userId: number | string | null | undefined,
): CombatCrowdFigure[] => {
  if (!page) return []
  const selfId = userId == null ? null : String(userId)
  const hasOwnStake = selfId !== null && selectedShip !== null && isPositiveTransportAmount(ownStake)

  const bettorsOf = (side: TransportShip) => {
    const ids = [...page.participantBets]
      .filter(([id, { room, amount }]) => {
        // What the user has just chosen is newer than what the page lists.
        if (hasOwnStake && id === selfId) return false
        return room === roomByShip[side] && isPositiveTransportAmount(amount)
      })
      .map(([id]) => id)
    if (hasOwnStake && selectedShip === side) ids.push(selfId)
    return ids.sort((a, b) => Number(b === selfId) - Number(a === selfId) || compareIds(a, b))
  }

  const figuresOf = (side: TransportShip): CombatCrowdFigure[] => {
    const ids = bettorsOf(side)
    const told = Math.max(0, Math.trunc(page.roomCounts[side])) || 0
    const shift = side === 'holy' ? 0 : DESIGN_WIDTH / 2
    return PLACES.slice(0, Math.max(ids.length, told)).map(([x, y], place) => {
      const bettor = ids[place]
      const id = bettor === undefined ? `anonymous:${side}:${place}` : `user:${bettor}`
      const hash = hashId(id)
      const isSelf = bettor !== undefined && bettor === selfId
      return {
        id,
        side,
        isSelf,
        x: shift + (isSelf ? OWN_PLACE[0] : x + (hash % 9) - 4),
        y: isSelf ? OWN_PLACE[1] : y + ((hash >>> 8) % 7) - 3,
        animationOffsetMs: hash % 3000,
      }
    })
  }
  return ships.flatMap(figuresOf).sort((a, b) => a.y - b.y)
}
