import { NavigationBar } from 'expo-navigation-bar'
import { StatusBar } from 'expo-status-bar'

import { DesignCanvas } from '#/games/kit/canvas/DesignCanvas'
import { GameRanking } from '#/games/kit/ranking/screen/GameRanking'
import { useVisitKey } from '#/games/kit/visit/useGameVisit'
import { PictureAhead } from '#/ui/picture/PictureAhead'
import { LivePageGate } from '#/ui/state/LivePageGate'

import { combatImages, combatResultBackground } from './pictures/combatImages'
import { ArenaGameView } from './screen/ArenaGameView'
import { type ArenaGame, useArenaGame } from './useArenaGame'
import { TransportRecordsScreen } from './views/TransportRecordsScreen'
import { TransportRulesScreen } from './views/TransportRulesScreen'

const ArenaView = (live: ArenaGame) => {
  const { game, state, round, pages, records, bets, refreshBalances } = live

  // With a bet to be checked the game opens at once: that is what the user came for.
  const isReady = round.page !== null && ((bets.balances !== null && records.isLoaded) || bets.pending.length > 0)
  if (!isReady) {
    const error = pages.error ?? bets.balanceError
    return (
      <LivePageGate
        ready={false}
        loading={!error}
        error={error}
        darkBackground="#29243E"
        onRetry={() => void Promise.all([game.retryLoad(), refreshBalances()])}
        onBack={game.exitGame}
      />
    )
  }
  switch (state.view) {
    case 'ranking':
      return <GameRanking gameName="vivo" ranking={live.ranking} balances={bets.balances} onBack={game.closeView} />
    case 'rules':
      return (
        <DesignCanvas
          bleedBackground={combatImages.background}
          backgroundInsetTop={2}
          dimLetterbox="rgba(10,14,30,0.8)"
        >
          <TransportRulesScreen onBack={game.closeView} />
        </DesignCanvas>
      )
    case 'records':
      return (
        <DesignCanvas
          bleedBackground={combatImages.background}
          backgroundInsetTop={2}
          dimLetterbox="rgba(12,10,8,0.78)"
          onBackdropPress={game.closeView}
        >
          <TransportRecordsScreen
            {...records}
            onBack={game.closeView}
            onRetry={() => void game.records.retry()}
            onLoadMore={() => void game.records.loadMore()}
          />
        </DesignCanvas>
      )
    default: {
      const isResult = round.phase === 'result'
      return (
        <DesignCanvas
          bleedBackground={isResult ? combatResultBackground : combatImages.background}
          backgroundInsetTop={isResult ? 0 : 2}
        >
          <PictureAhead source={combatResultBackground} contentFit="fill" />
          <ArenaGameView {...live} />
        </DesignCanvas>
      )
    }
  }
}

interface ArenaProps {
  /** Shows the screen before. */
  onLeave: () => void
}

const RivaderozariZudezozidGame = ({ onLeave }: ArenaProps) => {
  const live = useArenaGame(onLeave)
  return (
    <>
      <StatusBar style="light" hidden={live.state.view === 'game'} />
      <ArenaView {...live} />
    </>
  )
}

/** The arena, anew for every user and every sign-in. */
export const RivaderozariZudezozidScreen = (props: ArenaProps) => (
  <>
    <NavigationBar style="light" />
    <RivaderozariZudezozidGame key={useVisitKey()} {...props} />
  </>
)
