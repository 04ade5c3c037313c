import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import { type AmountText, formatGameCurrency } from '#/core/backend/walletAmounts'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import { homeTitleStyle } from '#/ui/theme'

import { useVodCanvasScale } from '../canvas/canvasScale'
import { vodAssetNames } from '../gameAssets'

const COLUMN = 247
const WIDTH = 780
const ROWS = 7
const TOUCH_DP = 44

const itemRoles = { radiogroup: 'radio', menu: 'menuitem' } as const

export interface StakeMenuProps {
  role: keyof typeof itemRoles
  stakes: readonly AmountText[]
  /** The chosen one. */
  stake: AmountText
  asset: keyof typeof vodAssetNames
  rowHeight: number
  /** How a stake of anything but candy is written. */
  format?: (amount: AmountText | number) => string
  onChoose: (stake: AmountText) => void
  /** Its place; it grows upwards from there. */
  style: StyleProp<ViewStyle>
}

/** The stakes on offer, in as many columns as they need. */
export const StakeMenu = ({ role, stakes, stake, asset, rowHeight, format, onChoose, style }: StakeMenuProps) => {
  const scale = useVodCanvasScale()
  const columns = Math.max(1, Math.ceil(stakes.length / ROWS))
  const size = { width: `${100 / columns}%`, height: Math.max(rowHeight, TOUCH_DP / scale) } as const
  return (
    <View accessibilityRole={role} style={[styles.menu, { width: Math.min(WIDTH, COLUMN * columns) }, style]}>
      {stakes.map(option => {
        const isChosen = option === stake
        return (
          <Pressable
            key={option}
            accessibilityRole={itemRoles[role]}
            accessibilityLabel={`投入 ${formatGameCurrency(option, asset)} ${vodAssetNames[asset]}`}
            {...(role === 'menu' ? { 'aria-selected': isChosen } : { 'aria-checked': isChosen })}
            onPress={() => onChoose(option)}
            style={({ pressed }) => [styles.option, size, isChosen && styles.chosen, pressed && styles.pressed]}
          >
            <VireZivaAmount
              value={formatGameCurrency(option, asset, format)}
              style={[styles.text, isChosen && styles.chosenText]}
            />
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  menu: {
    position: 'absolute',
    flexDirection: 'row',
    flexWrap: 'wrap',
    overflow: 'hidden',
    borderWidth: 4,
    borderColor: '#9B86FF',
    borderRadius: 32,
    backgroundColor: '#241C47',
  },
  option: { justifyContent: 'center', paddingHorizontal: 14 },
  pressed: { opacity: 0.7 },
  text: {
    ...homeTitleStyle,
    fontWeight: '700',
    fontSize: 40,
    lineHeight: 50,
    color: '#FFFFFF',
    textAlign: 'center',
  },
  chosen: { backgroundColor: '#FFE344' },
  chosenText: { color: '#3B2A5E' },
})
