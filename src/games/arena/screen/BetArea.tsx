import { Image } from 'expo-image'
import { Pressable, StyleSheet, View } from 'react-native'

import { formatGameCurrency } from '#/core/backend/walletAmounts'
import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import { homeTitleStyle } from '#/ui/theme'

import type { ArenaBets } from '../controller/ArenaBets'
import { formatTransportAmount } from '../model/amounts'
import type { BetOptions } from '../model/betRules'
import { combatImages } from '../pictures/combatImages'

const BAR_HEIGHT = 119
const TOUCH_DP = 44
const COLUMN = 247
const ROWS = 7
const MENU_WIDTH = 780

interface BetAreaProps {
  bets: ArenaBets
  options: BetOptions
  isMenuOpen: boolean
  isLocked: boolean
}

/** Grows upwards over the scene. */
const StakeMenu = ({
  bets,
  options: { asset, assetLabel, stakes, stake },
  bottom,
}: Pick<BetAreaProps, 'bets' | 'options'> & { bottom: number }) => {
  const scale = useVodCanvasScale()
  const columns = Math.max(1, Math.ceil(stakes.length / ROWS))
  const size = { width: `${100 / columns}%`, height: Math.max(78, TOUCH_DP / scale) } as const
  return (
    <View accessibilityRole="menu" style={[styles.menu, { bottom, width: Math.min(MENU_WIDTH, COLUMN * columns) }]}>
      {stakes.map(option => (
        <Pressable
          key={option}
          accessibilityRole="menuitem"
          accessibilityLabel={`投入 ${formatGameCurrency(option, asset)} ${assetLabel}`}
          accessibilityState={{ selected: option === stake }}
          onPress={() => bets.chooseStake(option)}
          style={({ pressed }) => [styles.option, size, option === stake && styles.chosen, pressed && styles.pressed]}
        >
          <VireZivaAmount
            value={formatGameCurrency(option, asset, formatTransportAmount)}
            style={[styles.stake, styles.optionText, option === stake && styles.chosenText]}
          />
        </Pressable>
      ))}
    </View>
  )
}

/** How much, and go. */
export const BetArea = ({ bets, options, isMenuOpen, isLocked }: BetAreaProps) => {
  const { asset, assetLabel, stake, stakeText, canChooseStake, canPlaceBet } = options
  const height = Math.max(BAR_HEIGHT, TOUCH_DP / useVodCanvasScale())
  const isOpen = isMenuOpen && canChooseStake
  return (
    <>
      {isOpen ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="关闭投入数量列表"
          onPress={bets.closeMenu}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
      <View style={[styles.area, { top: 2170 - (height - BAR_HEIGHT) / 2, height }]}>
        <Image source={combatImages.stakeBase} contentFit="fill" style={styles.bar} />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`当前单次投入 ${stakeText} ${assetLabel}`}
          accessibilityHint={`打开${assetLabel}投入数量列表`}
          accessibilityState={{ disabled: !canChooseStake, expanded: isOpen }}
          disabled={!canChooseStake}
          onPress={bets.toggleMenu}
          style={({ pressed }) => [styles.selector, !canChooseStake && styles.disabled, pressed && styles.pressed]}
        >
          <VodAssetIcon assetCode={asset} size={50} />
          <VireZivaAmount
            value={stakeText}
            containerStyle={styles.stakeBox}
            style={[styles.stake, stake ? null : styles.noStake]}
          />
          <Image
            source={combatImages.arrow}
            style={[styles.arrow, isOpen && styles.turned]}
            aria-hidden
            accessible={false}
          />
        </Pressable>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`投入${assetLabel}参与对决`}
          accessibilityState={{ disabled: !canPlaceBet }}
          disabled={!canPlaceBet}
          onPress={() => void bets.placeBet()}
          style={({ pressed }) => [styles.participate, !canPlaceBet && styles.disabled, pressed && styles.pressed]}
        >
          <Image source={style2UiImages.participate} style={styles.participatePicture} aria-hidden accessible={false} />
        </Pressable>
        {isOpen ? <StakeMenu bets={bets} options={options} bottom={height + 14} /> : null}
      </View>
      <SceneText size={26} fits style={styles.unit}>
        单次投入数量 · {assetLabel}
        {isLocked ? ' · 本局已锁定' : ' · 点击顶部余额切换'}
      </SceneText>
    </>
  )
}

const styles = StyleSheet.create({
  area: { position: 'absolute', left: 264, width: 556, justifyContent: 'center' },
  bar: { position: 'absolute', width: 556, height: BAR_HEIGHT, pointerEvents: 'none' },
  selector: {
    width: 246,
    height: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 24,
    paddingRight: 12,
  },
  stakeBox: { flex: 1, minWidth: 0 },
  stake: { ...homeTitleStyle, fontWeight: '700', fontSize: 42, lineHeight: 52, color: '#FFFFFF', textAlign: 'center' },
  noStake: { fontSize: 28 },
  arrow: { width: 35, height: 25 },
  turned: { transform: [{ rotate: '180deg' }] },
  participate: { position: 'absolute', right: 0, width: 310, height: '100%', justifyContent: 'center' },
  participatePicture: { width: 310, height: 194 },
  disabled: { opacity: 0.55 },
  pressed: { opacity: 0.8 },
  menu: {
    position: 'absolute',
    left: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    overflow: 'hidden',
    borderWidth: 4,
    borderColor: '#9B86FF',
    borderRadius: 32,
    backgroundColor: '#241C47',
  },
  option: { justifyContent: 'center', paddingHorizontal: 14 },
  optionText: { fontSize: 40, lineHeight: 50 },
  chosen: { backgroundColor: '#FFE344' },
  chosenText: { color: '#3B2A5E' },
  unit: {
    position: 'absolute',
    left: 264,
    top: 2312,
    width: 556,
    textAlign: 'center',
    color: '#CFC4F5',
    pointerEvents: 'none',
  },
})
