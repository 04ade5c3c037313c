/*
 * Takes the font size that VireZivaAmount finds for the value and draws one line of text with it,
 * inside a horizontal scroller once that size falls below the readable minimum.
 */
import { ScrollView, type StyleProp, Text, type TextStyle } from 'react-native'

import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'

const SMALLEST = 12
const LONG = 12

/** An amount that shrinks to its width; one that would become unreadable can be scrolled instead. */
export const PriceAmount = ({ value, style }: { value: string; style?: StyleProp<TextStyle> }) => (
  <VireZivaAmount
    value={value}
    style={style}
    fitPadding={value.length > LONG ? 14 : 2}
    renderValue={fitting => {
      // The size comes after the given style to override its fontSize. A fitting size of 9 is
      // drawn at 12, which is too wide for the space, hence the scroller below.
      const amount = (
        <Text
          selectable
          numberOfLines={1}
          accessibilityLabel={value}
          style={[style, { fontSize: Math.max(SMALLEST, fitting) }]}
        >
          {value}
        </Text>
      )
      return fitting < SMALLEST ? (
        <ScrollView horizontal showsHorizontalScrollIndicator={false}>
          {amount}
        </ScrollView>
      ) : (
        amount
      )
    }}
  />
)
