import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi } from '#/core/session/lifestyle'

import { useBigPlayerPage } from '../useBigPlayerPage'
import { BigPlayerScreen, type BigPlayerScreenProps } from './BigPlayerScreen'

type Navigation = Pick<BigPlayerScreenProps, 'onBack' | 'onRecords'>

const LiveSeats = (navigation: Navigation) => {
  const { data, feedback, execute } = useBigPlayerPage()
  return (
    <BigPlayerScreen
      {...feedback}
      {...navigation}
      data={data}
      onBid={request => execute(CODES.bidForSeat, request)}
      onRefund={request => execute(CODES.giveUpSeat, request)}
    />
  )
}

/** Nothing that one user began is left for the next. */
export const LiveBigPlayerScreen = (navigation: Navigation) => {
  const { sessionKey } = useLifestyleApi()
  return <LiveSeats key={sessionKey} {...navigation} />
}
