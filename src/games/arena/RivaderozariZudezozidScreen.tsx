import { StatusBar } from 'expo-status-bar'

import { useSessionValue } from '#/core/session/useAppSession'
import { DesignCanvas } from '#/games/kit/canvas/DesignCanvas'
import { mapVodRanking } from '#/games/kit/ranking/rankingRows'
import { EscapeRankingScreen } from '#/games/kit/ranking/screen/EscapeRankingScreen'
import { vodRankingBackground } from '#/games/kit/ranking/screen/rankingPictures'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { LivePageGate } from '#/ui/state/LivePageGate'

import { transportAssetNames } from './model/sides'
import { combatImages, combatResultBackground } from './pictures/combatImages'
import { ArenaGameView } from './screen/ArenaGameView'
import { type ArenaGame, useArenaGame } from './useArenaGame'
import { TransportRecordsScreen } from './views/TransportRecordsScreen'
import { TransportRulesScreen } from './views/TransportRulesScreen'

interface ArenaProps {
  /** Shows the screen before. */
  onLeave: () => void
}

const TransportRankingScreen = ({ game, ranking, bets }: ArenaGame) => {
  const { ranking: rankings, myRanking } = mapVodRanking(ranking.data)
  return (
    <EscapeRankingScreen
      gameName="vivo"
      assetIcon={VodAssetIcon}
      rankings={rankings}
      myRanking={myRanking}
      rankingData={ranking.data}
      loading={ranking.loading}
      error={ranking.error}
      period={ranking.periodType === 1 ? 'current' : 'previous'}
      balances={(['CANDY', 'GOLD'] as const).map(code => ({
        code,
        label: transportAssetNames[code],
        value: bets.balances?.[code] ?? null,
        icon: <VodAssetIcon assetCode={code} size={68} />,
      }))}
      onPeriodChange={period => ranking.setPeriodType(period === 'current' ? 1 : 2)}
      onRetry={() => void ranking.refresh()}
      onBack={game.closeView}
    />
  )
}

const RivaderozariZudezozidGame = ({ onLeave }: ArenaProps) => {
  const live = useArenaGame(onLeave)
  const { game, state, round, pages, records, bets, refreshBalances } = live

  // With a bet to be checked the game opens at once: that is what the user came for.
  const isReady = round.page !== null && ((bets.balances !== null && records.isLoaded) || bets.pending !== null)
  if (!isReady) {
    const error = pages.error ?? bets.balanceError ?? records.error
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
      return (
        <DesignCanvas bleedBackground={vodRankingBackground}>
          <TransportRankingScreen {...live} />
        </DesignCanvas>
      )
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
            onRetry={() => void game.records.load()}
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
          <StatusBar hidden />
          <ArenaGameView {...live} />
        </DesignCanvas>
      )
    }
  }
}

/** The arena, anew for every user and every sign-in. */
export const RivaderozariZudezozidScreen = (props: ArenaProps) => {
  const epoch = useSessionValue(session => session.sessionEpoch)
  const userId = useSessionValue(session => session.user?.id ?? 'guest')
  return (
    <>
      <StatusBar style="light" />
      <RivaderozariZudezozidGame key={`${epoch}:${userId}`} {...props} />
    </>
  )
}
