import { Pressable, StyleSheet, View } from 'react-native'

import { type AmountText, formatGameAssetAmount } from '#/core/backend/walletAmounts'
import { riDedAziriImages } from '#/games/kit/pictures/riDedAziriImages'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { GameRoomTotalValue } from '#/games/kit/widgets/GameRoomTotalValue'
import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import { type Rectangle, roomLayout, roomNames, type VodRoomGeometry } from '../model/rooms'

const at = ([left, top, width, height]: Rectangle) => ({ left, top, width, height })

/** Lights the chosen room, under the feet of those in it. */
export const RoomSelectionLayer = ({ selectedRoom }: { selectedRoom: number }) => {
  const room = roomLayout[selectedRoom]
  return room ? (
    <Picture
      source={style2UiImages.roomSelections[selectedRoom]}
      contentFit="fill"
      aria-hidden
      accessible={false}
      style={[styles.glow, at(room.glow)]}
    />
  ) : null
}

const totalBox = ({ amountLabel, label, glow: [left, , width] }: VodRoomGeometry) => ({
  left: amountLabel,
  top: label[1] + 57,
  width: Math.min(200, left + width - amountLabel - 12),
})

/** Signs over the doors, and what is staked on each room. */
export const RoomSigns = ({ pools }: { pools: readonly AmountText[] }) => (
  <View style={[StyleSheet.absoluteFill, styles.signs]}>
    {roomLayout.map((room, i) => {
      const amount = pools[i] ?? '0'
      return (
        <View key={i}>
          <Picture
            source={riDedAziriImages.roomNames[i]}
            contentFit="contain"
            accessible
            accessibilityLabel={roomNames[i]}
            style={[styles.sign, { left: room.label[0], top: room.label[1] }]}
          />
          <View
            accessible
            accessibilityLabel={`${roomNames[i]}合计投入 ${formatGameAssetAmount(amount)}`}
            style={[styles.total, totalBox(room)]}
          >
            <GameRoomTotalValue
              amount={amount}
              formatAmount={formatGameAssetAmount}
              allowFontScaling={false}
              minimumFontScale={0.55}
              style={styles.amount}
            />
          </View>
        </View>
      )
    })}
  </View>
)

export interface RoomPressesProps {
  selectedRoom: number
  canSelect: boolean
  onSelect: (room: number) => void
}

/** A little wider than the walls. */
const REACH = 6

export const RoomPresses = ({ selectedRoom, canSelect, onSelect }: RoomPressesProps) => (
  <View style={[StyleSheet.absoluteFill, styles.presses]} accessibilityRole="radiogroup">
    {roomLayout.map(({ glow: [left, top, width, height] }, i) => (
      <Pressable
        key={i}
        accessibilityRole="radio"
        accessibilityLabel={`选择${roomNames[i]}`}
        aria-checked={i === selectedRoom}
        disabled={!canSelect}
        onPress={() => onSelect(i)}
        style={[styles.press, at([left - REACH, top - REACH, width + 2 * REACH, height + 2 * REACH])]}
      />
    ))}
  </View>
)

const styles = StyleSheet.create({
  glow: { position: 'absolute', zIndex: 12, pointerEvents: 'none' },
  signs: { zIndex: 35, pointerEvents: 'none' },
  sign: { position: 'absolute', width: 128, height: 49 },
  total: {
    position: 'absolute',
    height: 60,
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderRadius: 30,
    backgroundColor: 'rgba(20,15,42,0.62)',
  },
  amount: { ...homeTitleStyle, fontWeight: '700', fontSize: 40, lineHeight: 50, color: '#FFFFFF', textAlign: 'center' },
  presses: { zIndex: 50, pointerEvents: 'box-none' },
  press: { position: 'absolute' },
})
