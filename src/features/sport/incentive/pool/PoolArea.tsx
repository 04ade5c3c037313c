/*
 * Lays out the jar beside a bubble with the amount to be released and the mascot. The space
 * available is known only after layout, so the first render is an empty area; its onLayout stores
 * the size, and the next render derives the jar from it. The side column takes the jar's height,
 * which keeps the two level with each other.
 */
import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Picture } from '#/ui/picture/Picture'
import { mascotPicture } from '#/ui/pictures'
import { glaze, homeLabelStyle, homeNumberStyle } from '#/ui/theme'

import { CandyReservoir } from './CandyReservoir'

/**
 * The jar's part of the area's width, then its height for each unit of width, then a ceiling for
 * that height.
 */
const JAR_SHARE = 0.39
const JAR_SLIMNESS = 2.1
const TALLEST_JAR = 300

export interface PoolAreaProps {
  remainingPercent: number | null
  /**
   * Text that is blank after trimming is handed to the jar as '—', which the jar describes as not
   * yet synced.
   */
  remainingCandy: AmountText
  plannedAmount: AmountText | null
  /**
   * Holds the area open before anything is drawn in it. The content is positioned absolutely and
   * adds no height of its own.
   */
  minHeight: number
}

/** The candy that is left, and what of it goes out next. */
export const PoolArea = ({ remainingPercent, remainingCandy, plannedAmount, minHeight }: PoolAreaProps) => {
  // Zero means not measured yet, and nothing is drawn until the height is above it.
  const [area, setArea] = useState({ width: 0, height: 0 })
  const jarWidth = JAR_SHARE * area.width
  // The tightest of three limits wins. An area of 360 by 400 gives a jar 140.4 wide and 294.84
  // high; at 400 by 400 the width would allow 327.6, so the ceiling of 300 holds. The lower bound
  // of 1 keeps the height, from which the jar scales everything, above zero.
  const jarHeight = Math.max(1, Math.min(area.height, JAR_SLIMNESS * jarWidth, TALLEST_JAR))
  // The outer view is rendered in both states because it is the one being measured; moving
  // onLayout inside the condition would leave the size at zero for good.
  return (
    <View style={[styles.area, { minHeight }]} onLayout={({ nativeEvent: { layout } }) => setArea(layout)}>
      {area.height > 0 ? (
        <View style={styles.content}>
          <CandyReservoir
            width={jarWidth}
            height={jarHeight}
            percent={remainingPercent}
            remaining={remainingCandy.trim() || '—'}
          />
          <View style={[styles.side, { height: jarHeight }]}>
            <View style={styles.bubble}>
              <Text style={styles.label}>本期即将释放（糖果）</Text>
              <AssetAmount
                asset="candy"
                value={plannedAmount}
                size={30}
                style={styles.planned}
                textStyle={styles.amount}
              />
              <View style={styles.tail} />
            </View>
            <View style={styles.lion} aria-hidden>
              <View style={styles.shadow} />
              <Picture source={mascotPicture} style={StyleSheet.absoluteFill} contentFit="contain" />
            </View>
          </View>
        </View>
      ) : null}
    </View>
  )
}

/**
 * The mascot's box takes the height that the bubble leaves in the side column. Its minHeight of 0
 * lets it shrink there, and the aspect ratio sets its width from that height.
 */
const styles = StyleSheet.create({
  area: { flexGrow: 1 },
  // Lies over the area instead of filling it, so that a jar drawn tall never keeps the area from shrinking.
  content: {
    ...StyleSheet.absoluteFill,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 14,
  },
  side: { flex: 1, alignItems: 'center', gap: 12 },
  bubble: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 12,
    paddingVertical: 12,
    borderRadius: 18,
    backgroundColor: glaze.porcelain,
    boxShadow: '0 4px 14px rgba(91, 63, 168, 0.14)',
  },
  tail: {
    position: 'absolute',
    bottom: -6,
    width: 14,
    height: 14,
    borderRadius: 3,
    backgroundColor: glaze.porcelain,
    transform: [{ rotate: '45deg' }],
  },
  label: { ...homeLabelStyle, fontSize: 13, lineHeight: 19, color: glaze.plum },
  planned: { maxWidth: '100%' },
  amount: { ...homeNumberStyle, flexShrink: 1, fontSize: 28, lineHeight: 36, color: glaze.plum },
  lion: { flex: 1, minHeight: 0, aspectRatio: 1 },
  shadow: {
    position: 'absolute',
    left: '28%',
    right: '28%',
    top: '92%',
    height: '4.5%',
    borderRadius: 999,
    backgroundColor: 'rgba(91, 63, 168, 0.16)',
  },
})
