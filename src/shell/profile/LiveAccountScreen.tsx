/*
 * Connects the account screen to live data: user and team counts come from the session, balances
 * from a query over two backend requests. The same refresh serves the screen's own refreshing and
 * the retry button, which is passed down only when the query reports an error.
 */
import { Text } from 'react-native'
import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import { balances, type SpendableBalances } from '#/features/shop/commerceReaders'
import { movementBalance } from '#/core/session/wallets/movementBalance'
import type { MovementHome } from '#/features/sport/movementHome'
import type { AppPath } from '#/ui/appPaths'
import { Press } from '#/ui/press/Press'
import { secondaryActionLabelStyle, secondaryActionStyle } from '#/ui/theme'
import { AccountScreen } from './AccountScreen'

interface Props {
  bottomInset: number
  onNavigate: (path: AppPath) => void
}

export const LiveAccountScreen = ({ bottomInset, onNavigate }: Props) => {
  const { request } = useLifestyleApi()
  const user = useSessionValue(session => session.user)
  const teamCounts = useSessionValue(session => session.teamCounts)

  // Both requests run together, and if either fails the whole read fails, so balances never come
  // from just one reply.
  const readBalances = async (): Promise<SpendableBalances> => {
    const [home, spendable] = await Promise.all([request(CODES.movementHome), request(CODES.spendableBalances)])
    // `equity` stands after the spread so that the figure from the movement home replaces any
    // `equity` that `balances` returns.
    return { ...balances(spendable), equity: movementBalance(home as MovementHome, 'EQUITY') }
  }
  const { data, error, refreshing, refresh } = useLiveQuery(readBalances, [], {
    cacheKey: 'home:account',
    persist: true,
  })

  // Without a user, `account` is undefined and transfers are not marked disabled, since only an
  // explicit true does that.
  return (
    <AccountScreen
      account={user ? { nickname: user.nickname, id: user.userNo, avatarUrl: user.avatarUrl } : undefined}
      balances={data}
      assetNotice={
        error && (
          <Press label="重新读取资产" onPress={refresh} style={secondaryActionStyle}>
            <Text accessibilityLiveRegion="polite" style={secondaryActionLabelStyle}>
              {error} · 点击重试
            </Text>
          </Press>
        )
      }
      teamCounts={teamCounts}
      transferDisabled={user?.transferDisabled === true}
      bottomInset={bottomInset}
      refreshing={refreshing}
      onRefresh={refresh}
      onNavigate={onNavigate}
    />
  )
}
