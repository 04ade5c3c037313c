/*
 * Sets up the racing game and its seeded past: seedRaces derives the stakes from the day and the
 * bet's number, so they come out alike on each start, while the orders of arrival are random.
 */
import { dec, family, type World } from '../../../kit'
import { DEMO, EXTREMES, FRIEND } from '../../account/people'
import { shuffled } from './plan'
import { RaceGame } from './RaceGame'
import { CARS, MODES, type Stake } from './rules'

const DAYS = 16
const AMOUNTS = ['10', '50', '5', '100', '1'] as const

const seedRaces = (world: World, game: RaceGame) => {
  // Oldest day first, because runPast puts each race in front of those before it.
  for (let daysAgo = DAYS; daysAgo >= 0; daysAgo--) {
    const stake = (at: number): Stake => {
      const mode = MODES[(daysAgo + at) % MODES.length] ?? 'champion'
      const options = mode === 'size' || mode === 'parity' ? 2 : CARS.length
      return {
        mode,
        option: (daysAgo + 3 * at) % options,
        amount: dec(AMOUNTS[(daysAgo + at) % AMOUNTS.length] ?? '1'),
      }
    }
    const asset = daysAgo % 4 === 2 ? ('GOLD' as const) : ('CANDY' as const)
    const bets = (userId: number, count: number) => ({
      user: world.users.must(userId),
      asset,
      stakes: Array.from({ length: count }, (_, at) => stake(at)),
    })
    // Soon after midnight, so that a day which has just begun has its race too; one of them was called off.
    world.history(daysAgo, '00:02', () =>
      game.runPast([bets(DEMO, 2), bets(FRIEND, 1)], daysAgo === 3 ? null : shuffled(CARS)),
    )
    // Today gets only the early race, as its evening may still lie ahead; earlier days get eight
    // more, from 21:10 to 21:24.
    if (!daysAgo) continue
    for (let race = 0; race < 8; race++)
      world.history(daysAgo, `21:${String(10 + race * 2)}`, () => game.runPast([bets(EXTREMES, 4)], shuffled(CARS)))
  }
}

/** Ten cars race without end. */
export const racing = family('racing', world => {
  const game = new RaceGame(world)
  return { commands: game.commands, switches: game.switches, left: game.left, seed: () => seedRaces(world, game) }
})
