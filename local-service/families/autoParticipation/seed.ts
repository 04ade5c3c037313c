import type { World } from '../../kit'
import { DEMO, EXTREMES } from '../account/people'
import type { Catalogue } from './catalogue'
import type { Participations } from './participations'

/** How long ago the demo user let a product run, which one, and for how many minutes. */
const RAN: [daysAgo: number, time: string, no: number, minutes: number][] = [
  [5, '20:00', 3, 14],
  [2, '09:00', 15, 9],
]
const EXTREME_DAYS = 12

const later = (time: string, minutes: number) => {
  const [hours = 0, minute = 0] = time.split(':').map(Number)
  const end = hours * 60 + minute + minutes
  return `${String(Math.floor(end / 60)).padStart(2, '0')}:${String(end % 60).padStart(2, '0')}`
}

/** Nothing runs for the demo user at the start, so that balances move only by what is shown. */
export const seedParticipations = (world: World, catalogue: Catalogue, participations: Participations) => {
  const start = (userId: number, no: number) => {
    const product = catalogue.all[no - 1]
    if (product?.isEnabled) participations.start(world.users.must(userId), product, BigInt(product.version))
  }
  const pause = (userId: number, no: number) => {
    const product = catalogue.all[no - 1]
    if (product) participations.pause(world.users.must(userId), product)
  }

  for (const [daysAgo, time, no, minutes] of RAN) {
    world.history(daysAgo, time, () => start(DEMO, no))
    world.history(daysAgo, later(time, minutes + 1), () => pause(DEMO, no))
  }

  world.history(EXTREME_DAYS, '06:00', () => catalogue.all.forEach((_, index) => start(EXTREMES, index + 1)))
  // One goes on: the tent, whose name is the longest.
  world.history(EXTREME_DAYS, '06:02', () =>
    catalogue.all.forEach((_, index) => index + 1 !== 20 && pause(EXTREMES, index + 1)),
  )
}
