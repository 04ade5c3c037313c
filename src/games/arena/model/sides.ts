import { vodAssetNames } from '#/games/kit/gameAssets'
import { type BetAsset, stringValue } from '#/games/kit/page/looseValues'

export { DESIGN_HEIGHT, DESIGN_WIDTH } from '#/games/kit/canvas/canvasFit'

export const TRANSPORT_GAME_CODE = 'VAV'
export const TRANSPORT_GAME_ID = 5
/** A result closes by itself after so long. */
export const RESULT_DURATION_MS = 4200

/** The two sides of the ring. */
export type TransportShip = 'holy' | 'night'
/** Earlier rounds were also played with gems. */
export type RecordAsset = BetAsset | 'GEM'

/** Something for each side. */
export type BySide<Value> = Readonly<Record<TransportShip, Value>>

export const ships: readonly TransportShip[] = ['holy', 'night']
export const shipNames: BySide<string> = { holy: '青岚', night: '赤焰' }
export const transportAssetNames: Readonly<Record<RecordAsset, string>> = vodAssetNames

export const otherShip = (ship: TransportShip): TransportShip => (ship === 'holy' ? 'night' : 'holy')

/** What the server calls the sides. */
export const roomByShip: BySide<string> = { holy: '0', night: '1' }

/** The room that a value names, in one of the server's forms. */
export const roomKey = (value: unknown): string | null => {
  if (Array.isArray(value)) return roomKey(value[0])
  return stringValue(value).trim() || null
}

export const shipForRoom = (room: unknown): TransportShip | null => {
  const key = roomKey(room)
  return ships.find(ship => roomByShip[ship] === key) ?? null
}
