import { ScrollView, type StyleProp, type TextStyle, Text } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'

const SMALLEST = 12
const LONG = 12
const ICON = 24

export interface PriceAmountProps {
  /** Already formatted. */
  value: string
  style?: StyleProp<TextStyle>
  /** The raw amount: the value is then drawn as candy. */
  candyValue?: AmountText
}

/** An amount that shrinks to its width; one that would become unreadable can be scrolled instead. */
export const PriceAmount = ({ value, style, candyValue }: PriceAmountProps) => {
  const draw = (fontSize: number) =>
    candyValue === undefined ? (
      <Text selectable numberOfLines={1} accessibilityLabel={value} style={[style, { fontSize }]}>
        {value}
      </Text>
    ) : (
      <AssetAmount selectable asset="candy" value={candyValue} size={ICON} textStyle={[style, { fontSize }]} />
    )
  return (
    <VireZivaAmount
      value={value}
      style={style}
      fitPadding={(candyValue === undefined ? 2 : 30) + (value.length > LONG ? 12 : 0)}
      renderValue={fontSize =>
        fontSize < SMALLEST ? (
          <ScrollView horizontal showsHorizontalScrollIndicator={false}>
            {draw(SMALLEST)}
          </ScrollView>
        ) : (
          draw(fontSize)
        )
      }
    />
  )
}
