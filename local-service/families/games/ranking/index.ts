import { family, read } from '../../../kit'
import { endedWeek, WeeklyRanking } from './WeeklyRanking'

const GAMES = ['VOD', 'VAV', 'ZAV'] as const
export type GameCode = (typeof GAMES)[number]

interface RankingsApi {
  of(gameCode: GameCode): WeeklyRanking
  /** Further fields of a game's ranking, for one user. */
  extend(gameCode: GameCode, more: (userId: number) => object): void
}

/** The weekly rankings of the live games. */
export const rankings = family<RankingsApi>('game rankings', world => {
  const games = new Map(GAMES.map(gameCode => [gameCode, new WeeklyRanking(world, gameCode)]))
  const extensions = new Map<GameCode, (userId: number) => object>()
  const of = (gameCode: GameCode) => games.get(gameCode) as WeeklyRanking

  return {
    commands: {
      100033: read(({ user, input }) => {
        const gameCode = input.oneOf('gameCode', GAMES)
        return { ...of(gameCode).show(user.id, input.oneOf('type', [1, 2])), ...extensions.get(gameCode)?.(user.id) }
      }),
    },
    seed: () =>
      // Rewards are booked some minutes after the week has closed.
      world.agenda.daily('00:05', () => {
        const week = endedWeek(world.clock.now())
        if (week) for (const game of games.values()) game.payOut(week)
      }),
    api: { of, extend: (gameCode, more) => void extensions.set(gameCode, more) },
  }
})
