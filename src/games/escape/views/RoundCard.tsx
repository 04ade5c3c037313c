import { ink } from '#/games/kit/records/ink'
import { RecordCard } from '#/games/kit/records/RecordCard'

import type { VodRoundRecord } from '../model/records'

const outcomeOf = ({ status, ghostRoom, won }: VodRoundRecord) => {
  if (status === 'PLACED') return { outcome: '待结算', color: ink.pending }
  const color = won ? ink.gain : ink.loss
  if (ghostRoom === null) return { outcome: '已结算', color }
  return { outcome: won ? '躲避成功' : '躲避失败', color }
}

export const RoundCard = ({ item }: { item: VodRoundRecord }) => {
  const { period, createdAt, assetCode, bet, payoutAmount, status } = item
  return (
    <RecordCard
      {...outcomeOf(item)}
      period={period}
      time={createdAt}
      assetCode={assetCode}
      isSettled={status === 'SETTLED'}
      stake={bet}
      payout={payoutAmount}
    />
  )
}
