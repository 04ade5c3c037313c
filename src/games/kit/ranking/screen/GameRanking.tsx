import type { AmountText } from '#/core/backend/walletAmounts'

import { DesignCanvas } from '../../canvas/DesignCanvas'
import { vodAssetNames } from '../../gameAssets'
import { VodAssetIcon } from '../../widgets/VodAssetIcon'
import { mapVodRanking } from '../rankingRows'
import type { useGameWeeklyRanking } from '../useGameWeeklyRanking'
import { EscapeRankingScreen } from './EscapeRankingScreen'
import { vodRankingBackground } from './rankingPictures'

interface GameRankingProps {
  ranking: ReturnType<typeof useGameWeeklyRanking>
  balances: Readonly<Record<'CANDY' | 'GOLD', AmountText>> | null
  gameName?: string
  onBack: () => void
}

/** A game's weekly ranking as a view of its own. */
export const GameRanking = ({ ranking, balances, ...screen }: GameRankingProps) => {
  const { data, loading, error, periodType, setPeriodType, refresh } = ranking
  const rows = mapVodRanking(data)
  return (
    <DesignCanvas bleedBackground={vodRankingBackground}>
      <EscapeRankingScreen
        {...screen}
        rankings={rows.ranking}
        myRanking={rows.myRanking}
        rankingData={data}
        loading={loading}
        error={error}
        period={periodType === 1 ? 'current' : 'previous'}
        balances={(['CANDY', 'GOLD'] as const).map(code => ({
          code,
          label: vodAssetNames[code],
          value: balances?.[code] ?? null,
          icon: <VodAssetIcon assetCode={code} size={68} />,
        }))}
        onPeriodChange={period => setPeriodType(period === 'current' ? 1 : 2)}
        onRetry={refresh}
      />
    </DesignCanvas>
  )
}
