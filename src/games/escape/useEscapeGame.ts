import { useEffect } from 'react'

import { useGameWeeklyRanking } from '#/games/kit/ranking/useGameWeeklyRanking'
import { useGameAudioPlayer } from '#/games/kit/sound/useGameAudio'
import { useGameBalances, useGameScreen, useGameVisit, useStore } from '#/games/kit/visit/useGameVisit'

import { EscapeController } from './controller/EscapeController'
import { riDedAziriAudio } from './controller/riDedAziriAudio'
import { VOD_GAME_CODE } from './model/page'
import { asRecord } from './model/readers'

const MUSIC_VOLUME = 0.36

/** One visit of the game: its controller, and all that comes to it through the screen. */
export const useEscapeGame = (onLeave: () => void) => {
  const game = useGameVisit(EscapeController, VOD_GAME_CODE)
  const state = useStore(game)
  const round = useStore(game.round)

  // Only bets that were through before the server looked count as included.
  const { data, error, loading, refresh } = useGameBalances(() => ({ settledOrder: game.bets.settledOrder }))
  useEffect(() => game.bets.takeBalances(data ?? null, error ?? null, loading), [game, data, error, loading])

  const isRanking = state.view === 'ranking'
  const ranking = useGameWeeklyRanking({
    gameCode: VOD_GAME_CODE,
    active: true,
    refreshKey: `${isRanking}:${round.settlementCount}`,
    pollCurrent: isRanking,
    pollPending: isRanking,
  })
  const immunity = asRecord(ranking.data?.myImmunity)
  const hasPage = round.page !== null
  useEffect(() => {
    if (immunity && hasPage) game.takeImmunity(immunity)
  }, [game, immunity, hasPage])

  useGameScreen(game, {
    music: useGameAudioPlayer(riDedAziriAudio.background),
    volume: MUSIC_VOLUME,
    wantsMusic: state.view === 'game' && round.time.pausedAt === null,
    refreshBalances: refresh,
    onLeave,
  })

  return {
    game,
    state,
    round,
    ranking,
    crowd: useStore(game.crowd).members,
    pages: useStore(game.pages),
    records: useStore(game.records),
    bets: useStore(game.bets),
    refreshBalances: refresh,
  }
}
