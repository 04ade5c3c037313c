import { StyleSheet, View } from 'react-native'

import { type AmountText, formatGameAssetAmount, formatGameCurrency } from '#/core/backend/walletAmounts'
import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { Picture } from '#/ui/picture/Picture'

import { SceneText } from '#/games/kit/widgets/SceneText'
import type { BetAsset } from '../model/readers'

export interface BalanceRowProps {
  asset: BetAsset
  left: number
  /** Null while it is not known. */
  amount: AmountText | null
  isChosen: boolean
  /** The round is played with it. */
  isLocked: boolean
  disabled: boolean
  onPress: () => void
}

/** A balance; pressing it chooses what the round is played with. */
export const BalanceRow = ({ asset, left, amount, isChosen, isLocked, disabled, onPress }: BalanceRowProps) => {
  const name = vodAssetNames[asset]
  // With all its decimals, gold would shrink until nobody could read it.
  const shown = amount === null ? '—' : formatGameCurrency(amount, asset, formatGameAssetAmount)
  const mark = isLocked ? ' · 本局已锁定' : isChosen ? ' · 已选' : ''
  return (
    <View style={styles.level}>
      <SceneText
        size={25}
        fits
        minimumFontScale={0.85}
        shadowed
        aria-hidden
        importantForAccessibility="no"
        style={[styles.caption, { left }]}
      >
        {name}
        {mark}
      </SceneText>
      <CanvasPress
        left={left}
        top={155}
        width={264}
        height={76}
        accessibilityRole="radio"
        accessibilityLabel={`${name}余额 ${shown}${isLocked ? '，本局已锁定' : ''}`}
        aria-checked={isChosen}
        disabled={disabled}
        onPress={onPress}
      >
        <View style={styles.row}>
          <Picture source={style2UiImages.balancePanel} contentFit="fill" style={StyleSheet.absoluteFill} />
          <VodAssetIcon assetCode={asset} size={56} />
          <SceneText size={36} fits minimumFontScale={0.3} selectable style={styles.amount}>
            {shown}
          </SceneText>
          {isChosen ? <View style={[StyleSheet.absoluteFill, styles.chosen]} /> : null}
        </View>
      </CanvasPress>
    </View>
  )
}

const styles = StyleSheet.create({
  level: { ...StyleSheet.flatten(StyleSheet.absoluteFill), zIndex: 35, pointerEvents: 'box-none' },
  caption: {
    position: 'absolute',
    top: 119,
    width: 264,
    height: 30,
    lineHeight: 30,
    textAlign: 'center',
    pointerEvents: 'none',
  },
  row: { width: 264, height: 76, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  amount: { flex: 1 },
  chosen: { borderWidth: 4, borderRadius: 38, borderColor: '#FFE344', pointerEvents: 'none' },
})
