/*
 * Gives the named people and the simulated users their levels, and then a past of daily walks and
 * claims. Levels have to be set first, because a claim at level 0 is refused and the steps to walk
 * depend on the level. Simulated users go on walking each day through the agenda.
 */
import type { User, World } from '../../kit'
import { DEMO, EXTREMES, FRIEND, RESTRICTED } from '../account/people'
import { termsOf } from './levels'
import type { Walks } from './walks'

const LEVELS = { [DEMO]: 7, [FRIEND]: 12, [RESTRICTED]: 2, [EXTREMES]: 50 }
const MONTH = 30
const CODES = 12

export const seedWalks = (world: World, walks: Walks) => {
  const walkAndClaim = (userId: number) => {
    // Always 842 steps more than the level requires, so the claim that follows passes; level 7
    // walks 3700 + 842 = 4542.
    walks.walk(userId, termsOf(walks.levelOf(userId)).required_steps + 842)
    walks.claim(world.users.must(userId))
  }

  for (const [userId, level] of Object.entries(LEVELS)) walks.setLevel(Number(userId), level)
  for (let daysAgo = MONTH; daysAgo > 0; daysAgo--) {
    world.history(daysAgo, '19:30', () => Object.keys(LEVELS).forEach(userId => walkAndClaim(Number(userId))))
  }
  for (let made = 0; made < CODES; made++) walks.codes.make(DEMO)
  // Ready to be claimed as soon as the demo begins, whatever the hour.
  world.history(0, '00:00', () => walks.walk(DEMO, 8216))

  const simulated = Array.from(world.users.all).filter(user => user.simulated)
  // Every fourth user stays at level 0 and is left out of the walkers below; the others get 1 to
  // 9, so index 3 gets 0 and index 10 gets 2.
  simulated.forEach((user, index) => walks.setLevel(user.id, index % 4 === 3 ? 0 : 1 + (index % 9)))
  const walkers = simulated.filter(user => walks.levelOf(user.id) > 0)
  const belongsToDemo = (user: User) => world.users.above(user).some(({ id }) => id === DEMO)
  const walkDaily = (team: readonly User[]) =>
    world.agenda.daily('00:10', () => team.forEach(({ id }) => walkAndClaim(id)))
  walkDaily(walkers.filter(belongsToDemo))
  // Hundreds of others need no long past.
  world.history(3, '00:00', () => walkDaily(walkers.filter(user => !belongsToDemo(user))))
}
