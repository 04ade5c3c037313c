import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useState } from 'react'
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type { TeamCounts } from '#/core/session/types'
import { formatCandyAmount } from '#/core/backend/walletAmounts'
import type { SpendableBalances } from '#/features/shop/commerceReaders'
import { AssetIcon } from '#/ui/amount/AssetIcon'
import { assetLabels, type DisplayAsset } from '#/ui/amount/displayAsset'
import { VireZivaAmount, vireZivaAmountNeedsFullWidth } from '#/ui/amount/VireZivaAmount'
import type { AppPath } from '#/ui/appPaths'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Glyph, type GlyphName } from '#/ui/icons/Glyph'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { Avatar } from '#/ui/picture/Avatar'
import { Picture, type ImageSource } from '#/ui/picture/Picture'
import { Press } from '#/ui/press/Press'
import { PressArea } from '#/ui/press/PressArea'
import { FitText } from '#/ui/text/FitText'
import {
  homeLabelStyle,
  homeNumberStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestylePanelStyle,
  palette,
} from '#/ui/theme'
import { AccountBackground, TeamBackground } from './ProfileBackdrops'
import { useCopyUserNumber } from './useCopyUserNumber'

const balanceOrder = ['equity', 'candy', 'coupon', 'gold'] as const satisfies readonly (DisplayAsset &
  keyof SpendableBalances)[]

const orderShortcuts: readonly { label: string; status: string; picture: ImageSource }[] = [
  { label: '待填地址', status: 'WAIT_ADDRESS', picture: require('@assets/lifestyle/account-v2/order-address.webp') },
  { label: '待发货', status: 'PENDING_SHIPMENT', picture: require('@assets/lifestyle/account-v2/order-parcel.webp') },
  { label: '待收货', status: 'SHIPPED', picture: require('@assets/lifestyle/account-v2/order-truck.webp') },
]

interface Entry {
  label: string
  icon: GlyphName
  path: AppPath
}

const services: readonly Entry[] = [
  { label: '平台公告', icon: 'megaphone-outline', path: '/prototype/announcements' },
  { label: '实名认证', icon: 'shield-checkmark-outline', path: '/prototype/identity' },
  { label: '社交信息', icon: 'chatbubbles-outline', path: '/social-info' },
  { label: '我的邀请人', icon: 'person-add-outline', path: '/my-inviter' },
  { label: '我的激活码', icon: 'key-outline', path: '/activation-codes' },
  { label: '收货地址', icon: 'location-outline', path: '/addresses' },
  { label: '在线客服', icon: 'headset-outline', path: '/prototype/support' },
  { label: '问题反馈', icon: 'chatbox-ellipses-outline', path: '/feedback' },
]

const assetActions: readonly Entry[] = [
  { label: '转赠', icon: 'swap-horizontal-outline', path: '/transfer' },
  { label: '记录', icon: 'reader-outline', path: '/records' },
  { label: '闪兑', icon: 'flash-outline', path: '/flash-exchange' },
]

export interface AccountScreenProps {
  account?: { nickname?: string; id?: string; avatarUrl?: string | null }
  balances?: SpendableBalances
  /** Stands under the assets when they could not be read. */
  assetNotice?: ReactNode
  teamCounts?: TeamCounts | null
  transferDisabled?: boolean
  bottomInset?: number
  refreshing?: boolean
  onRefresh?: () => void
  onNavigate: (path: AppPath) => void
}

const BalanceCell = ({ asset, amount, width }: { asset: DisplayAsset; amount?: string; width: number }) => {
  const { fontScale } = useWindowDimensions()
  const text = amount ? (asset === 'candy' ? formatCandyAmount(amount) : amount) : '待同步'
  const spoken = `${assetLabels[asset]} ${text}`
  return (
    <View style={styles.balance}>
      <View style={[styles.amountBox, { height: 24 * fontScale }]} accessible accessibilityLabel={spoken}>
        {vireZivaAmountNeedsFullWidth([text], width - 6, fontScale) ? (
          <>
            <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.scrolled}>
              <Text selectable style={[styles.amount, styles.longAmount]}>
                {text}
              </Text>
            </ScrollView>
            {/* Without it the figures in view would pass for the whole amount. */}
            <View style={styles.moreFigures} pointerEvents="none">
              <SportGradient horizontal colors={['#FFFFFF00', '#FFFFFF']} />
            </View>
          </>
        ) : (
          <VireZivaAmount value={text} style={styles.amount} />
        )}
      </View>
      <AssetIcon asset={asset} size={19} />
    </View>
  )
}

const Chevron = ({ color }: { color: string }) => <Glyph name="chevron-forward" size={15} color={color} />

/** The user's own page: who they are, what they hold, and the way to everything that is theirs. */
export const AccountScreen = ({
  account,
  balances,
  assetNotice,
  teamCounts,
  transferDisabled = false,
  bottomInset = 82,
  refreshing = false,
  onRefresh,
  onNavigate,
}: AccountScreenProps) => {
  const insets = useSafeAreaInsets()
  const copyNumber = useCopyUserNumber()
  const [rowWidth, setRowWidth] = useState(354)
  const number = account?.id
  const teamText = teamCounts ? `团队人数 ${teamCounts.teamTotal} 人` : '人数待同步'

  return (
    <View style={styles.screen}>
      <StatusBar style="dark" />
      <AccountBackground />
      <ScrollView
        showsVerticalScrollIndicator={false}
        refreshControl={onRefresh && <PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
        contentContainerStyle={[
          styles.page,
          {
            paddingTop: Math.max(insets.top + 8, 18),
            paddingBottom: Math.max(60 + insets.bottom, bottomInset - 22) + 14,
          },
        ]}
      >
        <View style={styles.header}>
          <Picture
            source={require('@assets/sport-home/art-v2/wordmark-profile.webp')}
            style={styles.wordmark}
            contentFit="contain"
            accessibilityRole="header"
            accessibilityLabel="我的"
          />
          <Press label="设置" style={styles.settings} onPress={() => onNavigate('/settings')}>
            <Glyph name="settings-outline" size={24} color={palette.ink} />
          </Press>
        </View>

        <View style={styles.identity}>
          <Press label="账户设置" onPress={() => onNavigate('/settings')}>
            <Avatar uri={account?.avatarUrl} size={64} />
          </Press>
          <View style={styles.names}>
            <Text numberOfLines={2} style={styles.nickname}>
              {account?.nickname || '用户信息未获取'}
            </Text>
            <View style={styles.numberLine}>
              <Text selectable style={styles.userNumber}>
                {number ? `用户编号 ${number}` : '用户编号待同步'}
              </Text>
              {number ? (
                <PressArea label="复制用户编号" onPress={() => copyNumber(number)} style={styles.copy}>
                  <Glyph name="copy-outline" size={13} color="#6E35C9" />
                  <Text style={styles.copyLabel}>复制</Text>
                </PressArea>
              ) : null}
            </View>
          </View>
        </View>

        <View style={styles.card}>
          <Text accessibilityRole="header" style={styles.heading}>
            可用资产
          </Text>
          <View style={styles.balances} onLayout={({ nativeEvent }) => setRowWidth(nativeEvent.layout.width)}>
            {balanceOrder.map((asset, place) => (
              <View key={asset} style={[styles.cell, place > 0 && styles.divided]}>
                <BalanceCell asset={asset} amount={balances?.[asset]} width={rowWidth / 4} />
              </View>
            ))}
          </View>
          {assetNotice}
          <View style={styles.actions}>
            {assetActions.map(({ label, icon, path }, place) => (
              <View key={path} style={[styles.cell, place > 0 && styles.divided]}>
                <Press
                  label={label}
                  disabled={path === '/transfer' && transferDisabled}
                  onPress={() => onNavigate(path)}
                  style={styles.action}
                >
                  <Glyph name={icon} size={18} color="#6E35C9" />
                  <Text style={styles.actionLabel}>{label}</Text>
                </Press>
              </View>
            ))}
          </View>
          {transferDisabled && <Text style={styles.hint}>当前账户暂不支持转出糖果或金币。</Text>}
        </View>

        <View style={styles.team}>
          <TeamBackground />
          <Picture
            source={require('@assets/lifestyle/team-invite.webp')}
            style={styles.teamPicture}
            contentFit="contain"
            aria-hidden
          />
          <View style={styles.teamTop}>
            <Text accessibilityRole="header" style={styles.teamHeading}>
              我的团队
            </Text>
            <Press label="查看团队详情" style={styles.more} onPress={() => onNavigate('/promotion')}>
              <Text style={styles.teamMore}>查看详情</Text>
              <Chevron color="#FFFFFF" />
            </Press>
          </View>
          <FitText minimumFontScale={0.75} accessibilityLabel={teamText} style={styles.teamCount}>
            {teamText}
          </FitText>
          <Press label="邀请好友" style={styles.invite} onPress={() => onNavigate('/invite-friends')}>
            <Text style={styles.inviteLabel}>{teamCounts?.teamTotal === 0 ? '邀请第一位好友' : '邀请好友'}</Text>
          </Press>
        </View>

        <View style={styles.card}>
          <View style={styles.cardTop}>
            <Text accessibilityRole="header" style={styles.heading}>
              我的订单
            </Text>
            <Press label="全部订单" style={styles.more} onPress={() => onNavigate('/orders')}>
              <Text style={styles.moreLabel}>全部订单</Text>
              <Chevron color={palette.inkMuted} />
            </Press>
          </View>
          <View style={styles.orders}>
            {orderShortcuts.map(({ label, status, picture }) => (
              <Press
                key={status}
                label={label}
                style={styles.order}
                onPress={() => onNavigate(`/orders?status=${status}`)}
              >
                <Picture source={picture} style={styles.orderPicture} contentFit="contain" aria-hidden />
                <Text style={styles.orderLabel}>{label}</Text>
              </Press>
            ))}
          </View>
        </View>

        <View style={styles.card}>
          <Text accessibilityRole="header" style={styles.heading}>
            账户与服务
          </Text>
          {services.map(({ label, icon, path }, place) => (
            <Press
              key={path}
              label={label}
              style={[styles.service, place < services.length - 1 ? styles.underlined : {}]}
              onPress={() => onNavigate(path)}
            >
              <Glyph name={icon} size={20} color="#6E35C9" />
              <Text style={styles.serviceLabel}>{label}</Text>
              <Chevron color="#B4AEC2" />
            </Press>
          ))}
        </View>
      </ScrollView>
    </View>
  )
}

const line = '#ECE6F7'

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#F7F5FC' },
  page: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingHorizontal: 16, gap: 14 },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 44 },
  wordmark: { width: 102, height: 42 },
  settings: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  identity: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  names: { flex: 1, gap: 4 },
  nickname: { ...homeTitleStyle, fontSize: 21, lineHeight: 28, color: palette.ink },
  numberLine: { flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: 8 },
  userNumber: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: '#5D5670' },
  copy: { flexDirection: 'row', alignItems: 'center', gap: 3, minHeight: 24 },
  copyLabel: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: '#6E35C9' },
  card: { ...lifestylePanelStyle, backgroundColor: '#FFFFFF', padding: 16 },
  cardTop: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  heading: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: palette.ink },
  balances: { flexDirection: 'row', marginTop: 12 },
  cell: { flex: 1, minWidth: 0 },
  divided: { borderLeftWidth: StyleSheet.hairlineWidth, borderLeftColor: '#DCD3EC' },
  balance: { alignItems: 'center', gap: 5, paddingHorizontal: 3 },
  amountBox: { alignSelf: 'stretch', justifyContent: 'center' },
  amount: { ...homeNumberStyle, fontSize: 18, fontWeight: '700', textAlign: 'center', color: palette.ink },
  scrolled: { flexGrow: 1, alignItems: 'center' },
  longAmount: { fontSize: 12, paddingRight: 24 },
  moreFigures: { position: 'absolute', top: 0, right: 0, bottom: 0, width: 24 },
  actions: {
    flexDirection: 'row',
    marginTop: 14,
    paddingTop: 6,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: line,
  },
  action: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  actionLabel: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: '#3E3654' },
  hint: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: palette.inkMuted, marginTop: 4 },
  team: { minHeight: 168, paddingHorizontal: 18, paddingTop: 14, paddingBottom: 24, gap: 8 },
  teamPicture: { position: 'absolute', right: 10, bottom: 14, width: 124, height: 108 },
  teamTop: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  teamHeading: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: '#FFFFFF' },
  teamMore: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: '#FFFFFF' },
  teamCount: { ...homeLabelStyle, fontSize: 15, lineHeight: 21, color: '#FFFFFF', maxWidth: '54%' },
  invite: {
    alignSelf: 'flex-start',
    minHeight: 40,
    justifyContent: 'center',
    paddingHorizontal: 18,
    borderRadius: 20,
    backgroundColor: '#FFE95B',
  },
  inviteLabel: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: '#513275' },
  more: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 2 },
  moreLabel: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: palette.inkMuted },
  orders: { flexDirection: 'row' },
  order: { flex: 1, alignItems: 'center', gap: 4, paddingVertical: 6 },
  orderPicture: { width: 46, height: 46 },
  orderLabel: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: '#3E3654' },
  service: { minHeight: 50, flexDirection: 'row', alignItems: 'center', gap: 12 },
  underlined: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: line },
  serviceLabel: { ...homeTextStyle, flex: 1, fontSize: 15, lineHeight: 21, color: palette.ink },
})
