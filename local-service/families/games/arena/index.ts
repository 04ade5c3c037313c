import { Dec, family } from '../../../kit'
import { RoomGame } from '../rooms/RoomGame'
import { seedRounds } from '../seed'

const SIDES = 2
/** What a won stake becomes, the stake included. */
const FACTOR = '1.97'

/** Two fighters, and rounds that follow one another without a pause. */
export const arena = family('arena', world => {
  const game = new RoomGame(world, {
    gameCode: 'VAV',
    gameId: 5,
    name: '街头争霸',
    rooms: SIDES,
    bettingMs: 45_000,
    readRoom: value => (value === 0 || value === 1 ? value : undefined),
    settle: (stakes, winner) =>
      new Map(
        stakes.map(stake => {
          const hasWon = stake.room === winner
          const payout = hasWon ? stake.total.times(FACTOR).cut(8) : Dec.zero
          return [stake, { roomResult: hasWon ? 1 : 0, payout, refund: Dec.zero }]
        }),
      ),
    showResult: side => ({ side }),
    showResults: results => {
      const shown = results.map(({ periodsNum, result }) => ({ periodsNum, side: result }))
      return { result20: shown.slice(0, 20), result100: shown }
    },
    page: (_userId, lastResult) => ({ lookList: [], lastResult }),
  })

  return {
    commands: game.commands,
    switches: game.switches,
    left: game.left,
    seed: () => seedRounds(world, game, SIDES),
  }
})
