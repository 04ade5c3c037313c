import { DesignCanvas } from '#/games/kit/canvas/DesignCanvas'
import { mapVodRanking } from '#/games/kit/ranking/rankingRows'
import { EscapeRankingScreen } from '#/games/kit/ranking/screen/EscapeRankingScreen'
import { vodRankingBackground } from '#/games/kit/ranking/screen/rankingPictures'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'

import { CURRENCY_LABELS } from '../labels'
import type { DfjcRankingResult } from './useDfjcRanking'

interface DfjcRankingScreenProps extends Pick<DfjcRankingResult, 'data' | 'error' | 'loading' | 'periodType'> {
  candyBalance: string | null
  goldBalance: string | null
  onPeriodChange: (type: 1 | 2) => void
  onRetry: () => void
  onBack: () => void
}

const balance = (code: keyof typeof CURRENCY_LABELS, value: string | null) => ({
  code,
  label: CURRENCY_LABELS[code],
  icon: <VodAssetIcon assetCode={code} size={68} />,
  value,
})

export const DfjcRankingScreen = ({
  data,
  periodType,
  candyBalance,
  goldBalance,
  onPeriodChange,
  ...rest
}: DfjcRankingScreenProps) => {
  const shown = data?.type === periodType ? data : null
  const { ranking, myRanking } = mapVodRanking(shown)
  return (
    <DesignCanvas bleedBackground={vodRankingBackground}>
      <EscapeRankingScreen
        {...rest}
        gameName="razo"
        balances={[balance('CANDY', candyBalance), balance('GOLD', goldBalance)]}
        rankingData={shown}
        rankings={ranking}
        myRanking={myRanking}
        period={periodType === 1 ? 'current' : 'previous'}
        onPeriodChange={period => onPeriodChange(period === 'current' ? 1 : 2)}
      />
    </DesignCanvas>
  )
}
