import { use, useEffect, useState, useSyncExternalStore } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { money, rowOf } from '#/core/commerce/values'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { AppSessionContext, type AppSessionSource, useSessionValue } from '#/core/session/useAppSession'
import { onBackButton } from '#/platform/backButton'
import { device } from '#/platform/device'
import { useScreenFocused } from '#/platform/screenFocus'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'

import { betJournalOf, type CombatBetJournal } from '../bets/CombatBetJournal'
import type { GameSound } from '../sound/GameSound'
import { useGameBackgroundMusic } from '../sound/useGameAudio'
import type { GameDevice, GameHelpers, GameVisit } from './GameVisit'

const BALANCE_POLL_MS = 30_000

interface Readable<State> {
  subscribe: (listener: () => void) => () => void
  getSnapshot: () => State
}

export const useStore = <State>({ subscribe, getSnapshot }: Readable<State>): State =>
  useSyncExternalStore(subscribe, getSnapshot, getSnapshot)

/** A key under which a game begins anew for every user and every sign-in. */
export const useVisitKey = () => {
  const epoch = useSessionValue(session => session.sessionEpoch)
  const userId = useSessionValue(session => session.user?.id ?? 'guest')
  return `${epoch}:${userId}`
}

type Controller<Game> = new (source: AppSessionSource, device: GameDevice, journal: CombatBetJournal) => Game

/** The controller of this visit; `useGameScreen` opens it. */
export const useGameVisit = <Game>(Controller: Controller<Game>, gameCode: 'VOD' | 'VAV'): Game => {
  const source = use(AppSessionContext)
  if (!source) throw new Error('A game must be used inside AppSessionProvider')
  const [game] = useState(() => new Controller(source, device, betJournalOf(gameCode, source.getSnapshot().user?.id)))
  return game
}

/** What can be staked. `mark` is called before the server looks, and its answer comes with what the server saw. */
export const useGameBalances = <Mark extends object>(mark: () => Mark) => {
  const { request } = useLifestyleApi()
  const read = async () => {
    const marks = mark()
    const { candy, gold } = rowOf(await request(CODES.spendableBalances))
    return { CANDY: money(candy), GOLD: money(gold), ...marks }
  }
  return useLiveQuery(read, [], { pollMs: BALANCE_POLL_MS })
}

interface ScreenParts extends Pick<GameHelpers, 'refreshBalances' | 'onLeave'> {
  music: GameSound
  volume: number
  wantsMusic: boolean
}

/** Joins the game to its screen: focus, music, the phone's back button, and what the screen lends it. */
export const useGameScreen = <State extends object>(
  game: GameVisit<State> & { stepBack: () => boolean },
  { music, volume, wantsMusic, ...helpers }: ScreenParts,
) => {
  const { showToast } = useAppFeedback()
  const pauseMusic = useGameBackgroundMusic(music, wantsMusic, volume)
  useEffect(() => game.lend({ showToast, pauseMusic, ...helpers }))
  useEffect(() => game.open(), [game])

  const isFocused = useScreenFocused()
  useEffect(() => {
    game.setFocused(isFocused)
    return isFocused ? onBackButton(game.stepBack) : undefined
  }, [game, isFocused])
  return isFocused
}
