/*
 * Draws the page for exchanging candy into MH coin and feeds it the candy balance from the
 * session. The page component reads the balance and supplies the way back, while the screen
 * component gets both as props and does the layout. No exchange is requested here: the gold button
 * answers with a toast saying that exchange opens after the coin is listed.
 */
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useSessionValue } from '#/core/session/useAppSession'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetIcon } from '#/ui/amount/AssetIcon'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { Glyph } from '#/ui/icons/Glyph'
import { PageFrame } from '#/ui/page/PageFrame'
import { IconButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { Badge } from '#/ui/text/Badge'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, lifestylePanelStyle, palette } from '#/ui/theme'
import { PageColumn } from '../navigation/PageColumn'
import { returnHome } from '../navigation/paths'

/**
 * Label and value pairs, drawn as rows in this order. The label doubles as the React key of its
 * row, so two entries must not share one.
 */
const terms = [
  ['目标资产', '区块链 MH 币'],
  ['兑换比例', '暂未公布'],
  ['开放时间', 'MH 币上线交易所后'],
] as const

/**
 * An undefined `candyBalance` means no balance is known and shows the waiting text. The test is
 * against undefined, not falsiness, so a balance of "0" still goes to `AssetAmount` as a real
 * amount.
 */
export const FlashExchangeScreen = ({ candyBalance, onBack }: { candyBalance?: string; onBack: () => void }) => {
  const insets = useSafeAreaInsets()
  const { height } = useWindowDimensions()
  const { showToast } = useAppFeedback()
  // Measures what is left between the insets. A height of 640 with insets of 24 and 0 leaves 616,
  // so the pair gets 14 of vertical padding instead of 26, which saves 24 in all; exactly 620
  // still counts as tall.
  const low = height - insets.top - insets.bottom < 620

  // The bottom inset is added to the padding inside the scrolling content, so the gold button can
  // be scrolled clear of the system area: an inset of 34 gives 58.
  return (
    <PageFrame
      title="闪兑"
      action={<IconButton icon="arrow-back" label="返回我的页面" color={palette.white} onPress={onBack} />}
    >
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + 24 }]}>
        <View style={[styles.pair, { paddingVertical: low ? 14 : 26 }]}>
          <View style={styles.side}>
            <Badge tone="lilac">兑出</Badge>
            <AssetIcon asset="candy" size={64} />
            <Text style={styles.name}>糖果</Text>
          </View>
          <View style={styles.arrow}>
            <View style={styles.rule} />
            <Glyph name="arrow-forward" size={24} color={glaze.plum} />
            <View style={styles.rule} />
          </View>
          <View style={styles.side}>
            <Badge tone="lilac">兑入</Badge>
            <View style={styles.coin}>
              <SportGradient colors={['#F8F2FF', '#B698E9', '#8060B5']} />
              <Text style={styles.monogram}>MH</Text>
            </View>
            <Text style={styles.name}>MH 币</Text>
          </View>
        </View>
        <View style={styles.panel}>
          <Text style={styles.term}>可用糖果</Text>
          {candyBalance === undefined ? (
            <Text style={styles.waiting}>待同步</Text>
          ) : (
            <AssetAmount asset="candy" value={candyBalance} size={29} selectable textStyle={styles.balance} />
          )}
          {terms.map(([label, value]) => (
            <View key={label} style={styles.row}>
              <Text style={styles.term}>{label}</Text>
              <Text style={styles.value}>{value}</Text>
            </View>
          ))}
          <GoldButton compact flat label="兑换 MH 币" onPress={() => showToast('等待上交易所后开放兑换', 2600)} />
        </View>
      </ScrollView>
    </PageFrame>
  )
}

export const FlashExchangePage = () => {
  // Takes the first wallet coded CANDY; without one, the optional chaining yields undefined and
  // the screen shows its waiting text.
  const candy = useSessionValue(({ wallets }) => wallets.find(wallet => wallet.assetCode === 'CANDY')?.available)
  return (
    <PageColumn>
      <FlashExchangeScreen candyBalance={candy} onBack={() => returnHome('profile')} />
    </PageColumn>
  )
}

/**
 * `flexGrow` with centring puts short content in the middle yet lets taller content scroll. The
 * coin's radius is half its side, and `overflow` clips the square gradient to that circle. Shared
 * text styles are spread first so that the sizes and colours after them win.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 16 },
  pair: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingHorizontal: 18 },
  side: { alignItems: 'center', gap: 8, minWidth: 84 },
  name: { ...homeTitleStyle, fontSize: 17, lineHeight: 24, color: glaze.plum },
  arrow: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 8 },
  rule: { flex: 1, height: 2, borderRadius: 1, backgroundColor: '#C9B8E8' },
  coin: {
    width: 64,
    height: 64,
    borderRadius: 32,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  monogram: { ...homeTitleStyle, fontWeight: '800', fontSize: 23, color: palette.white },
  panel: { ...lifestylePanelStyle, padding: 20, gap: 12 },
  term: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  balance: { fontSize: 26, color: palette.ink },
  waiting: { ...homeTitleStyle, fontSize: 22, lineHeight: 30, color: glaze.plumMuted },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 16, minHeight: 28, alignItems: 'center' },
  value: { ...homeLabelStyle, flexShrink: 1, textAlign: 'right', fontSize: 15, lineHeight: 21, color: palette.ink },
})
