import { Image } from 'expo-image'
import { Pressable, StyleSheet, View } from 'react-native'

import { type AmountText, formatGameCurrency } from '#/core/backend/walletAmounts'
import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import { homeTitleStyle } from '#/ui/theme'

import type { BetOptions } from '../model/betRules'
import type { BetAsset } from '../model/readers'
import { SceneText } from '#/games/kit/widgets/SceneText'

const COLUMN = 247
const MENU_WIDTH = 780
const ROWS = 7
const TOUCH_DP = 44

interface StakeMenuProps {
  stakes: readonly AmountText[]
  stake: AmountText
  asset: BetAsset
  onChoose: (stake: AmountText) => void
}

/** Grows upward over the scene; the first stakes are on top. */
const StakeMenu = ({ stakes, stake, asset, onChoose }: StakeMenuProps) => {
  const scale = useVodCanvasScale()
  const columns = Math.max(1, Math.ceil(stakes.length / ROWS))
  const size = { width: `${100 / columns}%`, height: Math.max(68, TOUCH_DP / scale) } as const
  return (
    <View accessibilityRole="radiogroup" style={[styles.menu, { width: Math.min(MENU_WIDTH, COLUMN * columns) }]}>
      {stakes.map(option => (
        <Pressable
          key={option}
          accessibilityRole="radio"
          accessibilityLabel={`投入 ${formatGameCurrency(option, asset)} ${vodAssetNames[asset]}`}
          aria-checked={option === stake}
          onPress={() => onChoose(option)}
          style={({ pressed }) => [styles.option, size, option === stake && styles.chosen, pressed && styles.pressed]}
        >
          <VireZivaAmount
            value={formatGameCurrency(option, asset)}
            style={[styles.stake, styles.optionText, option === stake && styles.chosenText]}
          />
        </Pressable>
      ))}
    </View>
  )
}

export interface BetControlProps {
  options: BetOptions
  isMenuOpen: boolean
  isRecovering: boolean
  roomName: string
  onToggleMenu: () => void
  onChooseStake: (stake: AmountText) => void
  onBet: () => void
}

/** How much, and go. */
export const BetControl = ({
  options,
  isMenuOpen,
  isRecovering,
  roomName,
  onToggleMenu,
  onChooseStake,
  onBet,
}: BetControlProps) => {
  const { asset, stakes, stake, stakeLabel, canChooseStake, canPlaceBet } = options
  const name = vodAssetNames[asset]
  return (
    <View style={styles.control}>
      <Image source={style2UiImages.betPanel} contentFit="fill" style={styles.panel} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`选择投入${name}数量，当前 ${stakeLabel}`}
        aria-expanded={isMenuOpen}
        disabled={!canChooseStake}
        onPress={onToggleMenu}
        style={({ pressed }) => [styles.selector, pressed && styles.pressed]}
      >
        <View style={styles.selected}>
          <SceneText size={25} style={styles.asset}>
            {name}
          </SceneText>
          <VireZivaAmount value={stakeLabel} style={[styles.stake, stake ? null : styles.noStake]} />
        </View>
        <Image
          source={style2UiImages.betMenuArrow}
          style={[styles.arrow, isMenuOpen && styles.turned]}
          aria-hidden
          accessible={false}
        />
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`投入 ${stakeLabel} ${name}参与${roomName}`}
        aria-busy={isRecovering}
        disabled={!canPlaceBet}
        onPress={onBet}
        style={({ pressed }) => [styles.participate, !canPlaceBet && styles.disabled, pressed && styles.pressed]}
      >
        <Image source={style2UiImages.participate} style={StyleSheet.absoluteFill} aria-hidden accessible={false} />
      </Pressable>
      {isMenuOpen && canChooseStake ? (
        <StakeMenu stakes={stakes} stake={stake} asset={asset} onChoose={onChooseStake} />
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  control: {
    position: 'absolute',
    left: 263,
    top: 2130,
    width: 556,
    height: 194,
    zIndex: 55,
    pointerEvents: 'box-none',
  },
  panel: { position: 'absolute', left: 0, top: 39, width: 556, height: 119, pointerEvents: 'none' },
  selector: {
    position: 'absolute',
    width: 246,
    height: 194,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 30,
    paddingRight: 14,
    gap: 8,
  },
  selected: { flex: 1, minWidth: 0 },
  asset: { color: '#CFC4F5', lineHeight: 30 },
  stake: { ...homeTitleStyle, fontWeight: '700', fontSize: 46, lineHeight: 56, color: '#FFFFFF' },
  noStake: { fontSize: 32 },
  arrow: { width: 46, height: 33 },
  turned: { transform: [{ rotate: '180deg' }] },
  participate: { position: 'absolute', right: 0, width: 310, height: 194 },
  disabled: { opacity: 0.5 },
  pressed: { opacity: 0.7 },
  menu: {
    position: 'absolute',
    left: 13,
    bottom: 162,
    flexDirection: 'row',
    flexWrap: 'wrap',
    overflow: 'hidden',
    borderWidth: 4,
    borderColor: '#9B86FF',
    borderRadius: 32,
    backgroundColor: '#241C47',
  },
  option: { justifyContent: 'center', paddingHorizontal: 14 },
  optionText: { fontSize: 40, lineHeight: 50, textAlign: 'center' },
  chosen: { backgroundColor: '#FFE344' },
  chosenText: { color: '#3B2A5E' },
})
