import type { BlindBoxEquipment, BlindBoxPrize } from '../protocol'

export const BLIND_BOX_REVEAL_TILE_WIDTH = 124
export const BLIND_BOX_REVEAL_TILE_GAP = 14
/** The tile on which the strip stops. */
export const BLIND_BOX_REVEAL_LANDING_INDEX = 22
const TILE_COUNT = 27

/** What a tile shows, of a prize in the pool or of the equipment that was won. */
export type RevealItem = Pick<BlindBoxPrize, 'name' | 'quality' | 'imageUrl'>

/** The pool over and over, with the prize where the strip stops. */
export const createBlindBoxRevealStrip = (
  equipment: BlindBoxEquipment,
  prizes: readonly BlindBoxPrize[],
): RevealItem[] =>
  Array.from({ length: TILE_COUNT }, (_, index) =>
    index === BLIND_BOX_REVEAL_LANDING_INDEX ? equipment : (prizes[index % prizes.length] ?? equipment),
  )

/** The left edge of a strip whose tile of this index stands in the middle of the viewport. */
export const blindBoxRevealOffset = (viewportWidth: number, index: number) =>
  (viewportWidth - BLIND_BOX_REVEAL_TILE_WIDTH) / 2 - index * (BLIND_BOX_REVEAL_TILE_WIDTH + BLIND_BOX_REVEAL_TILE_GAP)
