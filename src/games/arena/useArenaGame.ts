import { useEffect } from 'react'

import { useSessionValue } from '#/core/session/useAppSession'
import { useGameWeeklyRanking } from '#/games/kit/ranking/useGameWeeklyRanking'
import { useGameAudioPlayer } from '#/games/kit/sound/useGameAudio'
import { useGameBalances, useGameScreen, useGameVisit, useStore } from '#/games/kit/visit/useGameVisit'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'

import { ArenaController } from './controller/ArenaController'
import { transportAudio } from './controller/ArenaSounds'
import { betOptions } from './model/betRules'
import { otherShip, TRANSPORT_GAME_CODE } from './model/sides'

const MUSIC_VOLUME = 0.34

/** One visit of the arena: its controller, and all that comes to it through the screen. */
export const useArenaGame = (onLeave: () => void) => {
  const game = useGameVisit(ArenaController, TRANSPORT_GAME_CODE)
  const state = useStore(game)
  const round = useStore(game.round)

  const { data, error, loading, refresh } = useGameBalances(() => ({}))
  const isFighting = round.phase === 'flight'
  useEffect(() => {
    // The new balance would tell who wins before the fight does.
    if (!isFighting) game.bets.takeBalances(data ?? null, error ?? null, loading)
  }, [game, data, error, loading, isFighting])

  const isFocused = useGameScreen(game, {
    music: useGameAudioPlayer(transportAudio.background),
    volume: MUSIC_VOLUME,
    wantsMusic: state.view === 'game' && !round.isPaused,
    refreshBalances: refresh,
    onLeave,
  })
  const isRanking = state.view === 'ranking'
  const ranking = useGameWeeklyRanking({
    gameCode: TRANSPORT_GAME_CODE,
    active: isFocused,
    refreshKey: state.rankingKey,
    pollCurrent: isRanking,
    pollPending: isRanking,
  })

  const reduceMotion = useReducedMotion()
  useEffect(() => game.round.setReducedMotion(reduceMotion), [game, reduceMotion])

  const records = useStore(game.records)
  const lastWinner = round.page?.lastWinner
  // Without any results the page still knows who won last.
  const recent20 =
    records.recent20.length || !lastWinner ? records.recent20 : [{ period: '', attackedShip: otherShip(lastWinner) }]

  const bets = useStore(game.bets)
  const isConnected = useSessionValue(session => session.connectionState === 'ready')
  return {
    game,
    state,
    round,
    ranking,
    reduceMotion,
    pages: useStore(game.pages),
    bets,
    isConnected,
    options: betOptions(bets, { round, isConnected, now: state.now }),
    records: { ...records, recent20 },
    userId: useSessionValue(session => session.user?.id),
    refreshBalances: refresh,
  }
}

export type ArenaGame = ReturnType<typeof useArenaGame>
