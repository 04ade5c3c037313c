import { Pressable, StyleSheet, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { GameRoomTotalValue } from '#/games/kit/widgets/GameRoomTotalValue'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { homeTitleStyle } from '#/ui/theme'

import { formatTransportAmount } from '../model/amounts'
import { shipNames, type TransportShip } from '../model/sides'

export const STAND = { holy: 0, night: 547 }
export const STAND_BOX = { top: 1572, width: 533, height: 261 } as const

interface ArenaChoiceProps {
  side: TransportShip
  amount: AmountText
  count: number
  isSelected: boolean
  disabled: boolean
  onPress: () => void
}

/** A side's stand; pressing it joins its supporters. */
export const ArenaChoice = ({ side, amount, count, isSelected, disabled, onPress }: ArenaChoiceProps) => {
  const name = shipNames[side]
  const isRight = side === 'night'
  const turnout = count > 0 ? `${count} 人参与` : isSelected ? '已选择 · 等待参与' : '点击选择阵营'
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={`选择${name}，${count}人参与，总参与量${formatTransportAmount(amount)}`}
      accessibilityState={{ checked: isSelected, disabled }}
      aria-checked={isSelected}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.box, { left: STAND[side] }, pressed && styles.pressed]}
    >
      <View style={[styles.line, isRight && styles.right]}>
        <ReadableText size={38} shadowed maxFontSizeMultiplier={1} style={[styles.name, styles[side]]}>
          {name}
        </ReadableText>
        <ReadableText size={28} fits shadowed maxFontSizeMultiplier={1} style={styles.turnout}>
          {turnout}
        </ReadableText>
      </View>
      <View style={[styles.line, isRight && styles.right]}>
        <SceneText size={26} style={styles.caption}>
          总参与
        </SceneText>
        <GameRoomTotalValue
          amount={amount}
          formatAmount={formatTransportAmount}
          allowFontScaling={false}
          minimumFontScale={0.6}
          style={styles.total}
        />
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    top: STAND_BOX.top,
    width: STAND_BOX.width,
    height: STAND_BOX.height + 92,
    paddingTop: STAND_BOX.height + 2,
  },
  pressed: { opacity: 0.8 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 45, paddingLeft: 28, paddingRight: 150 },
  right: { justifyContent: 'flex-end', paddingLeft: 150, paddingRight: 28 },
  name: { flexShrink: 0 },
  holy: { color: '#8CC4FF' },
  night: { color: '#FFAA7A' },
  turnout: { flexShrink: 1 },
  caption: { color: '#CFC4F5' },
  total: { ...homeTitleStyle, fontWeight: '700', fontSize: 34, color: '#FFE344' },
})
