/*
 * Shows the widgets that draw amounts, each with values chosen to strain it: zero, many decimals,
 * thousands separators, a missing value and a number too long for its place. The same few assets
 * and amounts feed the sections, so a difference between two widgets comes from the widget and not
 * from its data.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetIcon } from '#/ui/amount/AssetIcon'
import { AssetText } from '#/ui/amount/AssetText'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import { asName } from '#/ui/text/ownText'
import { FitText } from '#/ui/text/FitText'
import { homeNumberStyle, homeTextStyle, palette } from '#/ui/theme'
import { Section, Sheet } from './Section'

const assets = ['equity', 'candy', 'coupon', 'gold'] as const
/**
 * Kept as text because a JavaScript number cannot hold 18 digits and 8 decimals exactly. Order
 * matters, as the sections pick entries by position.
 */
const amounts = ['0', '12.3456', '1,234,567.89', '123456789012345678.12345678']

/**
 * slice(1, 3) takes 12.3456 and 1,234,567.89, and with undefined added each asset gets a row of
 * three cells. The longest amount goes into a box only 120 wide to show how it is fitted. In
 * AssetText, a product name that itself reads like an amount stands beside a real amount, and
 * another line mixes a number and nested bold text, so its children arrive in several pieces.
 */
export const Amounts = () => (
  <Sheet>
    <Section title="AssetAmount">
      {assets.map(asset => (
        <View key={asset} style={styles.row}>
          {[...amounts.slice(1, 3), undefined].map(value => (
            <AssetAmount key={value ?? ''} asset={asset} value={value} style={styles.cell} />
          ))}
        </View>
      ))}
      <View style={styles.narrow}>
        <AssetAmount asset="gold" value={amounts[3]} size={18} />
      </View>
    </Section>
    <Section title="AssetIcon 18 20 24 32">
      {[18, 20, 24, 32].map(size => (
        <View key={size} style={styles.row}>
          {assets.map(asset => (
            <AssetIcon key={asset} asset={asset} size={size} />
          ))}
        </View>
      ))}
    </Section>
    <Section title="AssetText">
      <AssetText style={styles.text}>消耗 100 糖果，获得 +20 抵扣券、-5 金币和 3.25 股权。</AssetText>
      <AssetText style={styles.text}>{`确认用 12.3456 糖果购买“${asName('100糖果礼盒')}”吗？`}</AssetText>
      <AssetText style={styles.text}>
        每天 {88} 糖果，<Text style={styles.strong}>连续七天</Text>，再得 1 金币
      </AssetText>
    </Section>
    <Section title="VireZivaAmount">
      {amounts.map(value => (
        <VireZivaAmount key={value} value={value} style={styles.amount} />
      ))}
      <VireZivaAmount
        value={amounts[3] ?? ''}
        style={[styles.amount, styles.end]}
        leading={<AssetIcon asset="candy" size={24} />}
        leadingWidth={24}
      />
      <VireZivaAmount
        value="88.00"
        style={[styles.amount, styles.end]}
        leading={<AssetIcon asset="candy" size={24} />}
        leadingWidth={24}
      />
    </Section>
    <Section title="FitText">
      <FitText style={styles.text}>这一行文字很长，但是它会缩小到刚好放进一行里面为止，不会换行</FitText>
      <FitText style={styles.text}>短文字</FitText>
    </Section>
  </Sheet>
)

/**
 * The theme's text styles are spread first, so the sizes and colors after them win.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  cell: { flex: 1 },
  narrow: { width: 120 },
  text: { ...homeTextStyle, fontSize: 16, lineHeight: 26, color: palette.ink },
  strong: { fontWeight: '700' },
  amount: { ...homeNumberStyle, fontSize: 30, color: palette.violet },
  end: { textAlign: 'right' },
})
