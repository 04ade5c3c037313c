import { addDays, family, isoTime, momentOf, weekStartOf, type World } from '../../../kit'
import { DEMO } from '../../account/people'
import { rankings } from '../ranking'
import { RoomGame } from '../rooms/RoomGame'
import { seedRounds } from '../seed'
import { settleEscape } from './rules'

const ROOMS = 8
/** What the demo user won in earlier days, when the ranking gave immunity; it protects until the week ends. */
const DEMO_RATE = '12.5'

const immunity = (world: World, userId: number) => {
  const week = weekStartOf(world.clock.today)
  return {
    active: userId === DEMO,
    validFrom: isoTime(momentOf(week)),
    validUntil: isoTime(momentOf(addDays(week, 7))),
    ratePercent: userId === DEMO ? DEMO_RATE : '0',
  }
}

/** Eight rooms, one killer. */
export const escape = family('escape game', world => {
  const immunityOf = (userId: number) => immunity(world, userId)
  const game = new RoomGame(world, {
    gameCode: 'VOD',
    gameId: 1,
    name: '极限求生',
    rooms: ROOMS,
    bettorsToStart: 2,
    bettingMs: 45_000,
    pauseMs: 17_000,
    hasSpectators: true,
    readRoom: value => (typeof value === 'string' && /^[0-7]$/.test(value) ? Number(value) : undefined),
    settle: (stakes, hit) => settleEscape(stakes, hit, userId => immunityOf(userId).ratePercent),
    showResult: hit => ({ roomIds: JSON.stringify([hit]) }),
    showResults: results => ({
      result20: results.slice(0, 20).map(({ periodsNum, result }) => ({ periodsNum, gameResult: String(result) })),
      result100: Array.from({ length: ROOMS }, (_, room) => results.filter(({ result }) => result === room).length),
    }),
    page: userId => ({ myImmunity: immunityOf(userId) }),
  })
  world.use(rankings).extend('VOD', userId => ({ myImmunity: immunityOf(userId) }))

  return {
    commands: game.commands,
    switches: game.switches,
    left: game.left,
    seed: () => seedRounds(world, game, ROOMS),
  }
})
