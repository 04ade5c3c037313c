/*
 * Draws a home tab's header with a pill at its right end, in which an amount stands on a gradient.
 * The amount's font size is worked out from the window's width and the shown text before anything
 * is laid out. The other page props pass straight through to HomeTabHeader.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native'

import { AssetAmount } from '../amount/AssetAmount'
import { type DisplayAsset, shownAmount, type ShownAmount } from '../amount/displayAsset'
import { SportGradient } from '../backdrop/SportGradient'
import { palette } from '../theme'
import { HomeTabHeader, type PageSize } from './HomeTabHeader'

export interface HomeAssetHeaderProps {
  title: string
  asset: DisplayAsset
  value: ShownAmount
  compact?: boolean
  pageSize?: PageSize
  bottomInset?: number
}

const PILL_SHARE = 0.66
const BESIDE_NUMBER = 61
const AVERAGE_CHARACTER = 0.62

/** Sized by the text's length alone, so that the balance never jumps while it is measured. */
export const balanceFontSize = (windowWidth: number, compact: boolean, text: string) => {
  const available = Math.min(480, windowWidth) - (compact ? 32 : 40)
  // At 360 wide and not compact, 15 characters get (320 * 0.66 - 61) / (15 * 0.62), about 16.15,
  // so 16. Counting at least one character keeps an empty text from dividing by zero.
  const size = (available * PILL_SHARE - BESIDE_NUMBER) / (Math.max(1, text.length) * AVERAGE_CHARACTER)
  return Math.min(21, Math.max(10, Math.floor(size)))
}

export const HomeAssetHeader = ({ title, asset, value, compact = false, ...page }: HomeAssetHeaderProps) => {
  const { width } = useWindowDimensions()
  // A missing amount is measured as a single dash, which ends at the upper limit on common widths.
  const fontSize = balanceFontSize(width, compact, shownAmount(asset, value) ?? '—')
  return (
    <HomeTabHeader title={title} {...page}>
      <View style={styles.pill}>
        <SportGradient colors={['#A17DE7', '#7652B4', '#66449B']} />
        <AssetAmount asset={asset} value={value} size={32} selectable textStyle={[styles.number, { fontSize }]} />
      </View>
    </HomeTabHeader>
  )
}

const styles = StyleSheet.create({
  pill: {
    maxWidth: `${PILL_SHARE * 100}%`,
    minHeight: 44,
    flexShrink: 1,
    paddingHorizontal: 12,
    borderRadius: 22,
    overflow: 'hidden',
    justifyContent: 'center',
  },
  number: { color: palette.white, textAlign: 'right' },
})
