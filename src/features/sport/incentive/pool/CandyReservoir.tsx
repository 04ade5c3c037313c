/*
 * Draws the candy pool as a jar whose contents and side gauge rise to the remaining share. The
 * percentage and amount first become a reading, which decides the fill level, the texts and the
 * spoken description. The measures are then computed from that reading and the size of the box,
 * because the length of the texts limits their font size. One animated value drives both the candy
 * and the gauge, so they move together.
 */
import { useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet, Text, View } from 'react-native'

import { type AmountText, formatCandyAmount } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { Picture } from '#/ui/picture/Picture'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeLabelStyle, homeNumberStyle, homeTitleStyle, palette } from '#/ui/theme'

const vaultPicture = require('@assets/lifestyle/candy-vault-refined.webp')
const candyPicture = require('@assets/lifestyle/candy-fill.webp')

/**
 * The proportions the layout is designed in: scale is 1 at this height, and the width follows from
 * it when a caller gives none.
 */
const DRAWN_HEIGHT = 448
const DRAWN_WIDTH = 220
const NOT_READ = '—'
const FILL_MS = 1100
const TICKS = Array.from({ length: 9 }, (_, tick) => tick)

/** A soft vertical gradient that fills its parent, one even stop for each colour ("#RRGGBB" or "#RRGGBBAA"). */
export const CandyGradient = ({ colors, radius = 0 }: { colors: readonly string[]; radius?: number }) => (
  <View style={[StyleSheet.absoluteFill, styles.clip, { borderRadius: radius }]} pointerEvents="none" aria-hidden>
    <SportGradient vertical colors={colors} />
  </View>
)

/** What the jar tells, in figures and in words. */
export const reservoirReading = (percent: number | null, remaining: AmountText) => {
  // A percentage outside 0 to 100 counts as unknown, and so does NaN, which fails both
  // comparisons. Zero is a known share and stays 0, which is why later code tests for null and not
  // for falsiness.
  const share = percent !== null && percent >= 0 && percent <= 100 ? percent : null
  const amount = formatCandyAmount(remaining)
  const percentText = share === null ? '糖果池' : `${share.toFixed(2)}%`
  // The words name the share only when it is known, so the placeholder in percentText never ends
  // up in the spoken sentence. The level has its own rule: with no share, '0.000' matches the zero
  // pattern and gives 0, while '12.5' gives 100, as does an unread '—'.
  const shareWords = share === null ? '' : `，剩余比例 ${percentText}`
  return {
    share,
    /** Without a known share, a jar that holds anything is drawn full. */
    level: share ?? (/^0(\.0+)?$/.test(remaining) ? 0 : 100),
    percentText,
    amount,
    description: remaining === NOT_READ ? '糖果池余额待同步' : `剩余 ${amount} 糖果${shareWords}`,
  }
}

type Reading = ReturnType<typeof reservoirReading>

/** Everything scales by the height of the drawing and the width of its vessel. */
export const reservoirMeasures = (width: number, height: number, { share, percentText, amount }: Reading) => {
  const scale = height / DRAWN_HEIGHT
  // The vessel never gets wider than 0.64 of its height. In a wider box it is centred by the
  // margin, and the chamber, the gauge and the normal percentage plate add that margin to stay on
  // the glass.
  const vessel = Math.min(width, 0.64 * height)
  const margin = (width - vessel) / 2
  const isVeryShort = height < 180
  // Estimated width of a character as a part of the font size: the placeholder is made of
  // full-width Chinese characters, a percentage of narrower digits and signs.
  const characterWidth = share === null ? 1 : 0.76
  // Takes the largest size that fits the plate, between 11 and 57 times the scale. In a box of 220
  // by 448, '50.00%' gets (0.76 * 220 - 8) / (6 * 0.76), about 34.9, well under the cap of 57. A
  // very short jar skips this and uses 16.
  const percentSize = isVeryShort
    ? 16
    : Math.max(11, Math.min(57 * scale, (0.76 * vessel - 8) / (percentText.length * characterWidth)))
  const icon = Math.max(14, 23 * scale)
  // What the icon and 18 of spacing leave is shared among the characters, kept between 10 and 20.
  // With a width of 100 and an icon of 14, four characters would allow 24.3 and get 20; twelve
  // would allow 8.1 and get 10. Beyond twelve the size stops shrinking here and the text's own
  // scaling has to do the rest.
  const amountSize = Math.max(10, Math.min(20, (width - icon - 18) / (Math.min(amount.length, 12) * 0.7)))
  // Side space around a plate 84 wide; a box narrower than that gives 0, so the plate takes its
  // whole width.
  const centred = Math.max(0, (width - 84) / 2)
  // The chamber keeps 1 - 0.22 - 0.24 = 0.54 of the height, and candyHeight has to equal that. The
  // picture then stays at full size while the rising level uncovers it, instead of being
  // stretched. Change these three numbers together.
  return {
    vessel: { left: margin, width: vessel, height },
    chamber: {
      top: 0.22 * height,
      bottom: 0.24 * height,
      left: margin + 0.07 * vessel,
      right: margin + 0.07 * vessel,
      borderRadius: 50 * scale,
    },
    candyHeight: 0.54 * height,
    gauge: {
      top: 0.24 * height,
      bottom: 0.29 * height,
      right: margin + 0.07 * vessel,
      width: Math.max(8, 18 * scale),
    },
    percentPlate: isVeryShort
      ? { top: 0.24 * height, left: centred, right: centred }
      : { top: 0.38 * height, left: margin + 0.1 * vessel, right: margin + 0.14 * vessel },
    isSmallPlate: height < 200,
    captionSize: Math.max(10, 16 * scale),
    percent: { fontSize: percentSize, lineHeight: Math.max(height < 200 ? 19 : 28, 1.2 * percentSize) },
    isCompactAmount: height < 350,
    icon,
    amount: { fontSize: amountSize, lineHeight: 1.2 * amountSize },
  }
}

/** Rises to its level, and sinks when candy has been given out. */
const useFillLevel = (level: number) => {
  const reduced = useReducedMotion()
  // The initialiser runs once, so the same animated value lives through every render. It starts at
  // 0, which makes a newly mounted jar fill from empty; later changes move on from wherever the
  // level stands.
  const [shown] = useState(() => new Animated.Value(0))
  useEffect(() => {
    // With reduced motion the level is set at once. setValue returns nothing, so the effect has no
    // cleanup to run in this case.
    if (reduced) return shown.setValue(level)
    // A height can't be animated by the native driver.
    const rise = { toValue: level, duration: FILL_MS, easing: Easing.out(Easing.cubic), useNativeDriver: false }
    const animation = Animated.timing(shown, rise)
    animation.start()
    // Stops the running animation before a new level starts its own, and when the jar unmounts.
    return () => animation.stop()
  }, [level, reduced, shown])
  // Level and percentage of height are the same number, so 33.33 becomes '33.33%' of the parent.
  // The level has to stay within 0 to 100, as reservoirReading ensures, because interpolation
  // extends past its range by default.
  return shown.interpolate({ inputRange: [0, 100], outputRange: ['0%', '100%'] })
}

export interface CandyReservoirProps {
  height: number
  /**
   * When left out, it follows the drawn proportions: a height of 300 gives 300 * 220 / 448, about
   * 147.
   */
  width?: number
  /** The remaining share of the pool; null when none can be given. */
  percent: number | null
  /** "—" when it has not been read. */
  remaining: AmountText
}

/** The candy pool as a glass jar, filled to what is left in it. */
export const CandyReservoir = ({ height, width: ownWidth, percent, remaining }: CandyReservoirProps) => {
  const width = ownWidth ?? (height * DRAWN_WIDTH) / DRAWN_HEIGHT
  const reading = reservoirReading(percent, remaining)
  const { share, level, percentText, description } = reading
  const measures = reservoirMeasures(width, height, reading)
  const fill = useFillLevel(level)
  // A progress bar needs a current value, so without a known share the jar is announced as an
  // image that carries only the description.
  const spoken =
    share === null
      ? { role: 'img' as const, 'aria-valuetext': description }
      : {
          role: 'progressbar' as const,
          'aria-valuemin': 0,
          'aria-valuemax': 100,
          'aria-valuenow': share,
          'aria-valuetext': description,
        }

  // The outer view is the single accessible element; everything inside is hidden from assistive
  // technology, or the caption, percentage and amount would be read out a second time.
  return (
    <View accessible aria-label="剩余可瓜分糖果" {...spoken} style={{ width, height }}>
      <View style={StyleSheet.absoluteFill} aria-hidden importantForAccessibility="no-hide-descendants">
        <View style={[styles.chamber, measures.chamber]}>
          {level > 0 ? (
            <Animated.View style={[styles.candy, { height: fill }]}>
              <Picture
                source={candyPicture}
                style={[styles.candyPicture, { height: measures.candyHeight }]}
                contentFit="cover"
              />
            </Animated.View>
          ) : null}
        </View>
        <Picture source={vaultPicture} style={[styles.vessel, measures.vessel]} contentFit="fill" />
        <View style={[styles.gauge, { borderRadius: measures.gauge.width / 2 }, measures.gauge]}>
          {share === null ? null : <Animated.View style={[styles.gaugeFill, { height: fill }]} />}
          <View style={styles.ticks}>
            {TICKS.map(tick => (
              <View key={tick} style={styles.tick} />
            ))}
          </View>
        </View>
        <View style={[styles.percentPlate, measures.isSmallPlate && styles.smallPercentPlate, measures.percentPlate]}>
          <CandyGradient colors={['#FFFFFFF5', '#F6EEFFEB']} radius={measures.isSmallPlate ? 9 : 13} />
          <FitText
            maxFontSizeMultiplier={1}
            minimumFontScale={0.6}
            style={[styles.caption, { fontSize: measures.captionSize, lineHeight: 1.35 * measures.captionSize }]}
          >
            剩余可瓜分
          </FitText>
          <FitText maxFontSizeMultiplier={1} minimumFontScale={0.5} style={[styles.percent, measures.percent]}>
            {percentText}
          </FitText>
        </View>
        <View style={[styles.amountPlate, measures.isCompactAmount && styles.compactAmountPlate]}>
          <CandyGradient colors={['#FFFFFF', '#F3EAFF']} radius={12} />
          <Text maxFontSizeMultiplier={1} style={styles.amountCaption}>
            奖池剩余 · 糖果
          </Text>
          <AssetAmount
            asset="candy"
            value={remaining}
            size={measures.icon}
            maxFontSizeMultiplier={1}
            minimumFontScale={0.5}
            textStyle={[styles.amount, measures.amount]}
          />
        </View>
      </View>
    </View>
  )
}

/**
 * The candy and its picture are both anchored to the bottom, and the candy clips what overflows,
 * so growth in height uncovers the picture from below.
 */
const styles = StyleSheet.create({
  clip: { overflow: 'hidden' },
  chamber: { position: 'absolute', overflow: 'hidden', backgroundColor: 'rgba(255, 255, 255, 0.3)' },
  candy: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    overflow: 'hidden',
    borderTopLeftRadius: 12,
    borderTopRightRadius: 12,
  },
  candyPicture: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  vessel: { position: 'absolute', top: 0 },
  gauge: {
    position: 'absolute',
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: 'rgba(255, 255, 255, 0.9)',
    backgroundColor: 'rgba(81, 50, 117, 0.32)',
  },
  gaugeFill: { position: 'absolute', left: 0, right: 0, bottom: 0, backgroundColor: glaze.swoosh },
  ticks: {
    position: 'absolute',
    top: 13,
    bottom: 13,
    left: 0,
    right: 0,
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  tick: { width: '50%', height: 1, backgroundColor: 'rgba(81, 50, 117, 0.55)' },
  percentPlate: {
    position: 'absolute',
    alignItems: 'center',
    paddingHorizontal: 4,
    paddingVertical: 5,
    borderRadius: 13,
    boxShadow: '0 3px 10px rgba(91, 63, 168, 0.22)',
  },
  smallPercentPlate: { borderRadius: 9, paddingVertical: 2 },
  caption: { ...homeLabelStyle, color: glaze.plumMuted },
  percent: { ...homeNumberStyle, fontWeight: '800', color: glaze.plum },
  amountPlate: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: 6,
    paddingVertical: 8,
    borderRadius: 12,
    boxShadow: '0 4px 12px rgba(91, 63, 168, 0.22)',
  },
  compactAmountPlate: { paddingVertical: 4, gap: 0 },
  amountCaption: { ...homeLabelStyle, fontSize: 11, lineHeight: 15, color: glaze.plumMuted },
  amount: { ...homeTitleStyle, fontVariant: ['tabular-nums'], color: palette.ink },
})
