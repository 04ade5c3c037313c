/*
 * Connects the movement commands to one shared Walks, which the seed also fills and which is
 * handed out as the family's api, so other families see the same levels, steps and claims. A
 * command checks its input here, while the rules about codes, levels and rewards are kept in
 * Walks.
 */
import { family, journaled, paid, read, refuse, write } from '../../kit'
import { allTerms, MAX_LEVEL } from './levels'
import { seedWalks } from './seed'
import { Walks } from './walks'

/** Activation, steps, levels and the daily reward. */
export const movement = family<Walks>('movement', world => {
  const walks = new Walks(world)

  return {
    commands: {
      210101: read(({ user }) => walks.home(user.id)),

      210102: journaled(({ user, input }) => {
        walks.activate(user, input.text('code'))
        return { activated: true, level: 1 }
      }),

      210103: write(({ user, input }) => {
        const steps = input.integer('steps', 0, 200_000)
        input.oneOf('source', ['ANDROID_HEALTH', 'ANDROID_SENSOR'])
        input.time('sampledAt')
        // Walks files steps under the clock's today, so a report carrying yesterday's date just
        // after midnight would otherwise count for the new day.
        if (input.day('date') !== world.clock.today) refuse('INVALID_ARGUMENT', '步数日期已变化，请刷新后重试')
        walks.walk(user.id, steps)
        return walks.home(user.id)
      }),

      210104: write(({ user }) => ({ reward: walks.claim(user).reward })),

      210105: paid(({ user, input }) => walks.upgrade(user, input.integer('expectedLevel', 1, MAX_LEVEL))),

      210111: read(() => allTerms),
    },
    seed: () => seedWalks(world, walks),
    api: walks,
  }
})
