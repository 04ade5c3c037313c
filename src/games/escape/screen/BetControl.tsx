import { Pressable, StyleSheet, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { StakeMenu } from '#/games/kit/widgets/StakeMenu'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import type { BetOptions } from '../model/betRules'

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
      <Picture source={style2UiImages.betPanel} contentFit="fill" style={styles.panel} />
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
        <Picture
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
        <Picture source={style2UiImages.participate} style={StyleSheet.absoluteFill} aria-hidden accessible={false} />
      </Pressable>
      {isMenuOpen && canChooseStake ? (
        <StakeMenu
          role="radiogroup"
          stakes={stakes}
          stake={stake}
          asset={asset}
          rowHeight={68}
          onChoose={onChooseStake}
          style={styles.menu}
        />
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
  menu: { left: 13, bottom: 162 },
})
