import { use, useEffect, useState, useSyncExternalStore } from 'react'
import { BackHandler } from 'react-native'

import { money, rowOf } from '#/core/commerce/values'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { AppSessionContext } from '#/core/session/useAppSession'
import { betJournalOf } from '#/games/kit/bets/CombatBetJournal'
import { useGameWeeklyRanking } from '#/games/kit/ranking/useGameWeeklyRanking'
import { useGameAudioPlayer, useGameBackgroundMusic } from '#/games/kit/sound/useGameAudio'
import { device } from '#/platform/device'
import { useScreenFocused } from '#/platform/screenFocus'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'

import { EscapeController } from './controller/EscapeController'
import { riDedAziriAudio } from './controller/riDedAziriAudio'
import type { VodBalances } from './model/betRules'
import { VOD_GAME_CODE } from './model/page'
import { asRecord } from './model/readers'

const BALANCES = '220115'
const BALANCE_POLL_MS = 30_000
const MUSIC_VOLUME = 0.36

const useStore = <State>(store: { subscribe: (listener: () => void) => () => void; getSnapshot: () => State }) =>
  useSyncExternalStore(store.subscribe, store.getSnapshot, store.getSnapshot)

/** One visit of the game: its controller, and all that comes to it through the screen. */
export const useEscapeGame = (onLeave: () => void) => {
  const source = use(AppSessionContext)
  if (!source) throw new Error('The escape game must be used inside AppSessionProvider')
  const [game] = useState(() => {
    const journal = betJournalOf(VOD_GAME_CODE, source.getSnapshot().user?.id)
    return new EscapeController(source, device, journal)
  })
  const state = useStore(game)
  const { view, isPaused } = state
  const round = useStore(game.round)

  const { request } = useLifestyleApi()
  const balances = useLiveQuery(
    async (): Promise<VodBalances> => {
      // Named before the server looks, so that only bets which it has seen count as included.
      const { settledOrder } = game.bets
      const { candy, gold } = rowOf(await request(BALANCES))
      return { CANDY: money(candy), GOLD: money(gold), settledOrder }
    },
    [],
    { pollMs: BALANCE_POLL_MS },
  )
  const { data, error, refresh } = balances
  useEffect(() => game.bets.takeBalances(data ?? null, error ?? null), [game, data, error])

  const isRanking = view === 'ranking'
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

  const { showToast } = useAppFeedback()
  const music = useGameAudioPlayer(riDedAziriAudio.background)
  const pauseMusic = useGameBackgroundMusic(music, !isPaused && view === 'game', MUSIC_VOLUME)
  useEffect(() => game.lend({ showToast, refreshBalances: refresh, pauseMusic, onLeave }))

  useEffect(() => game.open(), [game])
  const isFocused = useScreenFocused()
  useEffect(() => game.setFocused(isFocused), [game, isFocused])
  useEffect(() => {
    if (!isFocused) return
    const { remove } = BackHandler.addEventListener('hardwareBackPress', game.stepBack)
    return remove
  }, [game, isFocused])

  return {
    game,
    state,
    round,
    ranking,
    crowd: useStore(game.crowd).members,
    loader: useStore(game.loader),
    records: useStore(game.records),
    bets: useStore(game.bets),
    refreshBalances: refresh,
  }
}
