import { NavigationBar } from 'expo-navigation-bar'
import { StatusBar } from 'expo-status-bar'

import { useSessionValue } from '#/core/session/useAppSession'
import { DesignCanvas } from '#/games/kit/canvas/DesignCanvas'
import { riDedAziriImages } from '#/games/kit/pictures/riDedAziriImages'
import { GameRanking } from '#/games/kit/ranking/screen/GameRanking'
import { useVisitKey } from '#/games/kit/visit/useGameVisit'
import { LivePageGate } from '#/ui/state/LivePageGate'

import { GameScreen } from './screen/GameScreen'
import { useEscapeGame } from './useEscapeGame'
import { vodRecordsBackdrop, vodRecordsBackground } from './views/paper'
import { RecordsScreen } from './views/RecordsScreen'
import { RulesScreen } from './views/RulesScreen'

interface RiDedAziriProps {
  /** Shows the screen before. */
  onLeave: () => void
}

const RiDedAziriGame = ({ onLeave }: RiDedAziriProps) => {
  const live = useEscapeGame(onLeave)
  const { game, state, round, ranking, crowd, pages, records, bets, refreshBalances } = live
  const isConnected = useSessionValue(session => session.connectionState === 'ready')
  const { page } = round

  if (!page || (!bets.balances && !bets.pending.length)) {
    const error = pages.error ?? bets.balanceError
    return (
      <LivePageGate
        ready={false}
        loading={!error}
        error={error}
        darkBackground="#252329"
        onRetry={() => void Promise.all([game.retryLoad(), refreshBalances()])}
        onBack={game.closeGame}
      />
    )
  }
  switch (state.view) {
    case 'ranking':
      return <GameRanking ranking={ranking} balances={bets.balances} onBack={game.closeView} />
    case 'records':
      return (
        <DesignCanvas
          bleedBackground={vodRecordsBackground}
          dimLetterbox={vodRecordsBackdrop}
          onBackdropPress={game.closeQuietly}
        >
          <RecordsScreen
            {...records}
            onBack={game.closeView}
            onRetry={() => void game.records.load()}
            onLoadMore={() => void game.records.loadMore()}
          />
        </DesignCanvas>
      )
    case 'rules':
      return (
        <DesignCanvas bleedBackground={riDedAziriImages.expandedBackground} backgroundInsetX={1} dimLetterbox>
          <RulesScreen poolRewards={ranking.rewardModel !== undefined} onBack={game.closeQuietly} />
        </DesignCanvas>
      )
    default:
      return (
        <GameScreen
          game={game}
          state={state}
          round={round}
          page={page}
          crowd={crowd}
          pages={pages}
          records={records}
          bets={bets}
          isConnected={isConnected}
          jackpot={ranking.poolAmount}
        />
      )
  }
}

/** The escape game, anew for every user and every sign-in. */
export const RiDedAziriScreen = (props: RiDedAziriProps) => (
  <>
    <StatusBar style="light" />
    <NavigationBar style="light" />
    <RiDedAziriGame key={useVisitKey()} {...props} />
  </>
)
