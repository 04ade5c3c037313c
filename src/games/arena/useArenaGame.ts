import { Asset } from 'expo-asset'
import { Image } from 'expo-image'
import { use, useEffect, useState, useSyncExternalStore } from 'react'
import { BackHandler } from 'react-native'

import { money, rowOf } from '#/core/commerce/values'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { AppSessionContext, useSessionValue } from '#/core/session/useAppSession'
import { betJournalOf } from '#/games/kit/bets/CombatBetJournal'
import { useGameWeeklyRanking } from '#/games/kit/ranking/useGameWeeklyRanking'
import { useGameAudioPlayer, useGameBackgroundMusic } from '#/games/kit/sound/useGameAudio'
import { device } from '#/platform/device'
import { useScreenFocused } from '#/platform/screenFocus'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'

import { ArenaController } from './controller/ArenaController'
import { transportAudio } from './controller/ArenaSounds'
import { betOptions } from './model/betRules'
import { TRANSPORT_GAME_CODE } from './model/sides'
import { combatResultBackground } from './pictures/combatImages'

const BALANCES = '220115'
const BALANCE_POLL_MS = 30_000
const MUSIC_VOLUME = 0.34

const useStore = <State>(store: { subscribe: (listener: () => void) => () => void; getSnapshot: () => State }) =>
  useSyncExternalStore(store.subscribe, store.getSnapshot, store.getSnapshot)

/** One visit of the arena: its controller, and all that comes to it through the screen. */
export const useArenaGame = (onLeave: () => void) => {
  const source = use(AppSessionContext)
  if (!source) throw new Error('The arena must be used inside AppSessionProvider')
  const [game] = useState(() => {
    const journal = betJournalOf(TRANSPORT_GAME_CODE, source.getSnapshot().user?.id)
    return new ArenaController(source, device, journal)
  })
  const state = useStore(game)
  const round = useStore(game.round)
  const { view } = state

  const { request } = useLifestyleApi()
  const readBalances = async () => {
    const { candy, gold } = rowOf(await request(BALANCES))
    return { CANDY: money(candy), GOLD: money(gold) }
  }
  const { data, error, refresh } = useLiveQuery(readBalances, [], { pollMs: BALANCE_POLL_MS })
  const isFighting = round.phase === 'flight'
  useEffect(() => {
    // The new balance would tell who wins before the fight does.
    if (!isFighting) game.bets.takeBalances(data ?? null, error ?? null)
  }, [game, data, error, isFighting])

  const isFocused = useScreenFocused()
  const isRanking = view === 'ranking'
  const ranking = useGameWeeklyRanking({
    gameCode: TRANSPORT_GAME_CODE,
    active: isFocused,
    refreshKey: state.rankingKey,
    pollCurrent: isRanking,
    pollPending: isRanking,
  })

  const { showToast } = useAppFeedback()
  const music = useGameAudioPlayer(transportAudio.background)
  const pauseMusic = useGameBackgroundMusic(music, !round.isPaused && view === 'game', MUSIC_VOLUME)
  useEffect(() => game.lend({ showToast, refreshBalances: refresh, pauseMusic, onLeave }))

  const reduceMotion = useReducedMotion()
  useEffect(() => game.round.setReducedMotion(reduceMotion), [game, reduceMotion])
  useEffect(() => game.open(), [game])
  useEffect(() => game.setFocused(isFocused), [game, isFocused])
  useEffect(() => {
    if (!isFocused) return
    const { remove } = BackHandler.addEventListener('hardwareBackPress', game.stepBack)
    return remove
  }, [game, isFocused])
  useEffect(() => {
    // The first result should not wait for its ground.
    Image.prefetch(Asset.fromModule(combatResultBackground).uri, 'memory-disk').catch(() => undefined)
  }, [])

  const pages = useStore(game.pages)
  const bets = useStore(game.bets)
  const isConnected = useSessionValue(session => session.connectionState === 'ready')
  return {
    game,
    state,
    round,
    ranking,
    reduceMotion,
    pages,
    bets,
    isConnected,
    options: betOptions(bets, { round, pages, isConnected, now: state.now }),
    records: useStore(game.records),
    userId: useSessionValue(session => session.user?.id),
    refreshBalances: refresh,
  }
}

export type ArenaGame = ReturnType<typeof useArenaGame>
