import { StyleSheet, View } from 'react-native'
import Svg, { Text as SvgText } from 'react-native-svg'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { Picture } from '#/ui/picture/Picture'

const banner = require('@assets/game/shared-jackpot/candy-jackpot-sweets.webp')

const WIDTH = 776
const HEIGHT = 170
const LARGEST = 52
/** Room for the amount, and how wide a character is for its size. */
const ROOM = 390
const CHARACTER = 0.64

/** The weekly candy pool, in its banner. */
export const CandyJackpot = ({ amount, width }: { amount?: string | null; width: number }) => {
  const shown = amount?.trim() ? formatCandyAmount(amount.trim()) : ''
  const text = shown || '—'
  const letters = {
    x: 270,
    y: 134,
    fontFamily: 'sans-serif',
    fontStyle: 'italic',
    fontWeight: '900',
    fontSize: Math.min(LARGEST, ROOM / Math.max(1, CHARACTER * text.length)),
  } as const
  return (
    <View
      accessible
      accessibilityRole="text"
      accessibilityLabel={`糖果奖池，${shown || '暂无数据'}`}
      style={[styles.banner, { width, height: (width * HEIGHT) / WIDTH }]}
    >
      <Picture source={banner} contentFit="fill" style={StyleSheet.absoluteFill} aria-hidden accessible={false} />
      <Svg style={StyleSheet.absoluteFill} viewBox={`0 0 ${WIDTH} ${HEIGHT}`} preserveAspectRatio="none" aria-hidden>
        <SvgText {...letters} fill="none" stroke="#100D15" strokeWidth={8} strokeLinejoin="round">
          {text}
        </SvgText>
        <SvgText {...letters} fill="#FFFFFF">
          {text}
        </SvgText>
      </Svg>
    </View>
  )
}

const styles = StyleSheet.create({ banner: { pointerEvents: 'none' } })
