import { StyleSheet, View } from 'react-native'

import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import type { BetAsset } from '#/games/kit/page/looseValues'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { Picture } from '#/ui/picture/Picture'

import { transportAssetNames } from '../model/sides'

export interface ArenaBalanceProps {
  asset: BetAsset
  left: number
  value: string
  isSelected: boolean
  /** The round is played with it. */
  isLocked: boolean
  disabled: boolean
  onPress: () => void
}

const WIDTH = 264
const LARGEST = 48

/** A balance; pressing it chooses what the round is played with. */
export const ArenaBalance = ({ asset, left, value, isSelected, isLocked, disabled, onPress }: ArenaBalanceProps) => {
  const name = transportAssetNames[asset]
  const isFixed = isSelected && isLocked
  return (
    <>
      <SceneText
        size={26}
        fits
        shadowed
        aria-hidden
        importantForAccessibility="no"
        style={[styles.label, { left }, isSelected && styles.chosenLabel]}
      >
        {name}
        {isFixed ? ' · 本局已锁定' : isSelected ? ' · 已选' : ''}
      </SceneText>
      <CanvasPress
        left={left}
        top={189}
        width={WIDTH}
        height={76}
        accessibilityRole="radio"
        accessibilityLabel={`${name}余额 ${value}${isLocked ? '，本局已锁定' : isSelected ? '，已选' : ''}`}
        accessibilityState={{ checked: isSelected, disabled }}
        aria-checked={isSelected}
        disabled={disabled}
        onPress={onPress}
      >
        <View style={styles.panel}>
          <Picture source={style2UiImages.balancePanel} contentFit="fill" style={StyleSheet.absoluteFill} />
          <VodAssetIcon assetCode={asset} size={56} />
          <SceneText
            size={Math.min(LARGEST, 260 / Math.max(1, value.length))}
            fits
            minimumFontScale={0.55}
            style={styles.value}
          >
            {value}
          </SceneText>
          {isSelected ? <View style={[StyleSheet.absoluteFill, styles.ring]} /> : null}
        </View>
      </CanvasPress>
    </>
  )
}

const styles = StyleSheet.create({
  label: { position: 'absolute', top: 152, width: WIDTH, lineHeight: 34, textAlign: 'center', pointerEvents: 'none' },
  chosenLabel: { color: '#FFE344' },
  panel: { width: WIDTH, height: 76, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  value: { flex: 1, textAlign: 'center' },
  ring: { borderWidth: 4, borderRadius: 38, borderColor: '#FFE344', pointerEvents: 'none' },
})
