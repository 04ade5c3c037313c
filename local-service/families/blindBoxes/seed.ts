/*
 * Registers the midnight payout and opens boxes in the past through the normal store, so charges,
 * stock and instalments come about as they do for a live user. The quality of each box is fixed
 * beforehand.
 */
import type { World } from '../../kit'
import { DEMO, EXTREMES, FRIEND } from '../account/people'
import type { EquipmentStore } from './equipment'
import type { Zones } from './zones'

const OPENED: [userId: number, daysAgo: number, zoneId: bigint, quality: number][] = [
  [DEMO, 34, 1n, 2],
  [DEMO, 29, 2n, 3],
  [FRIEND, 27, 5n, 4],
  [DEMO, 23, 4n, 1],
  [DEMO, 17, 5n, 5],
  [DEMO, 12, 1n, 1],
  [FRIEND, 10, 4n, 2],
  [DEMO, 8, 2n, 4],
  [DEMO, 3, 4n, 3],
  [DEMO, 1, 1n, 2],
]

const EXTREME_DAYS = 30
const EXTREME_BOXES_A_DAY = 7

export const seedEquipment = (world: World, zones: Zones, equipment: EquipmentStore) => {
  const open = (userId: number, zoneId: bigint, quality: number) => {
    const zone = zones.get(zoneId)
    // The draw uses this up, so it has to be set again for each box.
    zone.nextQuality = quality
    // What was opened before the demo began left the shelves full.
    zone.stock++
    equipment.open(world.users.must(userId), zone)
  }

  world.agenda.daily('00:00', () => equipment.payAll())
  for (const [userId, daysAgo, zoneId, quality] of OPENED) {
    world.history(daysAgo, '20:30', () => open(userId, zoneId, quality))
  }
  for (let daysAgo = EXTREME_DAYS; daysAgo > 0; daysAgo--) {
    for (let box = 0; box < EXTREME_BOXES_A_DAY; box++) {
      // Boxes run through zones 1 to 5 and start again, while the quality changes by day. In all
      // this makes 210 boxes.
      world.history(daysAgo, `13:0${box}`, () => open(EXTREMES, BigInt((box % 5) + 1), (daysAgo % 5) + 1))
    }
  }
}
