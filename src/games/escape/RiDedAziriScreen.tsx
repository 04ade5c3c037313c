import { StatusBar } from 'expo-status-bar'

import { useSessionValue } from '#/core/session/useAppSession'
import { DesignCanvas } from '#/games/kit/canvas/DesignCanvas'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { riDedAziriImages } from '#/games/kit/pictures/riDedAziriImages'
import { mapVodRanking } from '#/games/kit/ranking/rankingRows'
import { EscapeRankingScreen } from '#/games/kit/ranking/screen/EscapeRankingScreen'
import { vodRankingBackground } from '#/games/kit/ranking/screen/rankingPictures'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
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
  const { game, state, round, ranking, crowd, loader, records, bets, refreshBalances } = live
  const isConnected = useSessionValue(session => session.connectionState === 'ready')
  const { page } = round
  const rows = mapVodRanking(ranking.data)

  if (!page || (!bets.balances && !bets.pending.length)) {
    const error = loader.error ?? bets.balanceError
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
      return (
        <DesignCanvas bleedBackground={vodRankingBackground}>
          <EscapeRankingScreen
            rankings={rows.ranking}
            myRanking={rows.myRanking}
            rankingData={ranking.data}
            loading={ranking.loading}
            error={ranking.error}
            period={ranking.periodType === 1 ? 'current' : 'previous'}
            balances={(['CANDY', 'GOLD'] as const).map(code => ({
              code,
              label: vodAssetNames[code],
              value: bets.balances?.[code] ?? null,
              icon: <VodAssetIcon assetCode={code} size={68} />,
            }))}
            onPeriodChange={period => ranking.setPeriodType(period === 'current' ? 1 : 2)}
            onRetry={() => void ranking.refresh()}
            onBack={game.closeView}
          />
        </DesignCanvas>
      )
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
          loader={loader}
          records={records}
          bets={bets}
          isConnected={isConnected}
          jackpot={ranking.poolAmount}
        />
      )
  }
}

/** The escape game, anew for every user and every sign-in. */
export const RiDedAziriScreen = (props: RiDedAziriProps) => {
  const epoch = useSessionValue(session => session.sessionEpoch)
  const userId = useSessionValue(session => session.user?.id ?? 'guest')
  return (
    <>
      <StatusBar style="light" />
      <RiDedAziriGame key={`${epoch}:${userId}`} {...props} />
    </>
  )
}
