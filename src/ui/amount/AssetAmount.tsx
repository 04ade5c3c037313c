/*
 * Shows one asset's amount as its icon followed by the figures, shrunk by `FitText` when space is
 * short. `shownAmount` formats the value once, and that result feeds both the visible text and the
 * spoken label on the row. A missing value is drawn as a dash but spoken as "待更新".
 */
import { type StyleProp, StyleSheet, type TextProps, type TextStyle, View, type ViewStyle } from 'react-native'

import { FitText } from '../text/FitText'
import { homeNumberStyle, palette } from '../theme'
import { AssetIcon } from './AssetIcon'
import { assetLabels, type DisplayAsset, shownAmount, type ShownAmount } from './displayAsset'

export interface AssetAmountProps extends Omit<TextProps, 'style' | 'children'> {
  asset: DisplayAsset
  value: ShownAmount
  /** The picture's width and height. */
  size?: number
  style?: StyleProp<ViewStyle>
  textStyle?: StyleProp<TextStyle>
}

/**
 * `rest` goes to the figures after `minimumFontScale`, so a caller can override 0.4; `style`
 * dresses the row.
 */
export const AssetAmount = ({ asset, value, size = 20, style, textStyle, ...rest }: AssetAmountProps) => {
  const amount = shownAmount(asset, value)
  return (
    <View accessible accessibilityLabel={`${assetLabels[asset]} ${amount ?? '待更新'}`} style={[styles.row, style]}>
      <AssetIcon asset={asset} size={size} />
      <FitText minimumFontScale={0.4} {...rest} style={[styles.number, textStyle]}>
        {amount ?? '—'}
      </FitText>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 5, minWidth: 0 },
  number: { ...homeNumberStyle, fontSize: 16, color: palette.ink },
})
