import { Pressable, StyleSheet, View } from 'react-native'

import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { StakeMenu } from '#/games/kit/widgets/StakeMenu'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import type { ArenaBets } from '../controller/ArenaBets'
import { formatTransportAmount } from '../model/amounts'
import type { BetOptions } from '../model/betRules'
import { combatImages } from '../pictures/combatImages'

const BAR_HEIGHT = 119
const TOUCH_DP = 44
/** Where the last line of the screen begins. */
export const UNIT_TOP = 2326

interface BetAreaProps {
  bets: ArenaBets
  options: BetOptions
  isMenuOpen: boolean
  isLocked: boolean
}

/** How much, and go. */
export const BetArea = ({ bets, options, isMenuOpen, isLocked }: BetAreaProps) => {
  const { asset, assetLabel, stakes, stake, stakeText, canChooseStake, canPlaceBet } = options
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
        <Picture source={combatImages.stakeBase} contentFit="fill" style={styles.bar} />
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
          <Picture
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
          <Picture
            source={style2UiImages.participate}
            style={styles.participatePicture}
            aria-hidden
            accessible={false}
          />
        </Pressable>
        {isOpen ? (
          <StakeMenu
            role="menu"
            stakes={stakes}
            stake={stake}
            asset={asset}
            rowHeight={78}
            format={formatTransportAmount}
            onChoose={bets.chooseStake}
            style={{ left: 0, bottom: height + 14 }}
          />
        ) : null}
      </View>
      <View style={styles.unit}>
        <ReadableText size={26} fits maxFontSizeMultiplier={1} style={styles.unitText}>
          单次投入数量 · {assetLabel}
          {isLocked ? ' · 本局已锁定' : ' · 点击顶部余额切换'}
        </ReadableText>
      </View>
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
  unit: { position: 'absolute', left: 60, right: 60, top: UNIT_TOP, pointerEvents: 'none' },
  unitText: { textAlign: 'center', color: '#CFC4F5' },
})
