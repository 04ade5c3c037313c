import type { World } from '../../kit'
import { DEMO, EXTREMES, FRIEND, RESTRICTED } from '../account/people'
import type { RoomGame } from './rooms/RoomGame'

const DAYS = 20
const STAKES = ['10', '50', '5', '100', '1']
const EXTREME_ROUNDS_A_DAY = 12

const at = (hour: number, minute: number) => `${String(hour).padStart(2, '0')}:${String(minute).padStart(2, '0')}`

/** Weeks of rounds for records and rankings. Which of them were won does not change from start to start. */
export const seedRounds = (world: World, game: RoomGame, rooms: number) => {
  const user = (id: number) => world.users.must(id)
  for (let daysAgo = DAYS; daysAgo >= 0; daysAgo--) {
    const stake = STAKES[daysAgo % STAKES.length] ?? '1'
    const player = (id: number, room: number, amount = stake) => ({
      user: user(id),
      room: room % rooms,
      asset: daysAgo % 4 === 1 ? ('GOLD' as const) : ('CANDY' as const),
      amount,
    })
    // Soon after midnight, so that a day which has just begun has its round too.
    world.history(daysAgo, '00:01', () =>
      game.playPast(
        [player(DEMO, daysAgo), player(FRIEND, daysAgo + 1, '50')],
        daysAgo % 3 ? rooms - 1 : daysAgo % rooms,
      ),
    )
    if (!daysAgo) continue
    world.history(daysAgo, '19:40', () => game.playPast([player(DEMO, 2, '10'), player(RESTRICTED, 1, '5')], 1))
    for (let round = 0; round < EXTREME_ROUNDS_A_DAY; round++) {
      world.history(daysAgo, at(20, round * 3), () =>
        game.playPast([player(EXTREMES, round, '500')], (round % 5) % rooms),
      )
    }
  }
}
