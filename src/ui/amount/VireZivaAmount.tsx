/*
 * Shows an amount on one line at a font size computed from two measurements: the width of the box
 * and the natural width of a hidden copy of the text. The copy is laid out at the base size in a
 * very wide view, so the box never squeezes it. Each measurement is kept in state and leads to a
 * new render, in which `fitVireZivaAmountFont` picks the size. Until the copy is measured, an
 * estimate stands in for its width.
 */
import { type ReactNode, useState } from 'react'
import {
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native'

import { FitText } from '../text/FitText'
import { fitVireZivaAmountFont } from './fitAmount'

export { fitVireZivaAmountFont, vireZivaAmountNeedsFullWidth } from './fitAmount'

/**
 * Used both for the row's gap and in the width left for the figures; the two must agree or the
 * text overflows.
 */
const GAP = 5
const ESTIMATED_CHARACTER = 0.75
const justify = { right: 'flex-end', center: 'center' } as const

export interface VireZivaAmountProps {
  /** Already formatted. */
  value: string
  style?: StyleProp<TextStyle>
  containerStyle?: StyleProp<ViewStyle>
  leading?: ReactNode
  leadingWidth?: number
  /** Draws the value itself, at the size that fits. */
  renderValue?: (fontSize: number) => ReactNode
  fitPadding?: number
}

/** An amount on one line, as large as its box allows. */
export const VireZivaAmount = ({
  value,
  style,
  containerStyle,
  leading,
  leadingWidth = 0,
  renderValue,
  fitPadding = 2,
}: VireZivaAmountProps) => {
  const { fontScale } = useWindowDimensions()
  const [boxWidth, setBoxWidth] = useState(0)
  // The key tells which text and font the width belongs to, so a width measured for an earlier
  // value is not used for a new one.
  const [measured, setMeasured] = useState({ key: '', width: 0 })

  // `textAlign` is taken out because the row places the figures through `justify`; other
  // alignments, or none, start at the left.
  const { fontFamily, fontWeight, fontStyle, fontVariant, letterSpacing, textAlign, ...look } =
    StyleSheet.flatten(style) ?? {}
  const baseSize = look.fontSize ?? 16
  const font = { fontFamily, fontWeight, fontStyle, fontVariant, letterSpacing, fontSize: baseSize }
  // With figures of one width an amount of the same shape keeps its measurement while it changes.
  const shape = fontVariant?.includes('tabular-nums') ? value.replace(/\d/g, '0') : value
  // Also the React key of the hidden copy: a new key mounts a new copy, which reports its layout
  // afresh. Whatever changes the text's width belongs in here.
  const key = [shape, baseSize, fontFamily, fontWeight, fontStyle, letterSpacing, fontScale].join('|')

  const naturalWidth =
    measured.key === key && measured.width ? measured.width : value.length * baseSize * fontScale * ESTIMATED_CHARACTER
  // Stays 0 until the box is laid out, and the fitting then returns the base size unchanged.
  const available = Math.max(0, boxWidth - (leading ? leadingWidth + GAP : 0))
  const fontSize = fitVireZivaAmountFont(baseSize, naturalWidth, available, fitPadding)
  // Beside a leading element the figures get just their own width, so that both can be aligned as
  // a group. With base size 20, natural width 50, padding 2 and 100 available, the size stays 20
  // and the width is 52; a natural width of 200 gives size 9.8 and the full 100.
  const textWidth =
    leading && boxWidth ? Math.min(available, (naturalWidth * fontSize) / baseSize + fitPadding) : undefined

  return (
    <View style={[styles.box, containerStyle]} onLayout={event => setBoxWidth(event.nativeEvent.layout.width)}>
      <View style={styles.hidden} pointerEvents="none" aria-hidden importantForAccessibility="no-hide-descendants">
        <View style={styles.endless}>
          <Text
            key={key}
            numberOfLines={1}
            style={[font, styles.copy]}
            onLayout={event => setMeasured({ key, width: event.nativeEvent.layout.width })}
          >
            {value}
          </Text>
        </View>
      </View>
      {renderValue ? (
        renderValue(fontSize)
      ) : (
        <View style={[styles.row, { justifyContent: justify[textAlign as keyof typeof justify] ?? 'flex-start' }]}>
          {leading ? <View style={[styles.leading, { width: leadingWidth }]}>{leading}</View> : null}
          {/* Large text grows less than small text, so the computed size may still be too wide. */}
          <FitText
            selectable
            accessibilityLabel={value}
            style={[style, { fontSize }, textWidth === undefined ? styles.whole : { width: textWidth }]}
          >
            {value}
          </FitText>
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  box: { width: '100%', minWidth: 0, flexShrink: 1 },
  hidden: { position: 'absolute', width: 0, height: 0, overflow: 'hidden', opacity: 0 },
  endless: { width: 100_000, alignItems: 'flex-start' },
  copy: { flexShrink: 0 },
  row: { flexDirection: 'row', alignItems: 'center', gap: GAP, minWidth: 0 },
  leading: { flexShrink: 0 },
  whole: { flex: 1, minWidth: 0 },
})
