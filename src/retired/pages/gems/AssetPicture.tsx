import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { glaze } from '#/ui/theme'

const pictures = new Map([
  ['GEM', { label: '宝石', source: require('@assets/images/mining-v2/star-stone-prototype-v1.webp') as number }],
  ['CONG_BAO', { label: '琮宝', source: require('@assets/images/game-cong-bao-v1.png') as number }],
  ['WU_CAI_SHI', { label: '五彩石', source: require('@assets/images/game-wu-cai-shi-v1.png') as number }],
])

interface AssetPictureProps {
  size?: number
  style?: StyleProp<ViewStyle>
}

/** What the park's own valuables look like; a chest stands for any other. */
export const GameAssetIcon = ({ assetCode, size = 20, style }: AssetPictureProps & { assetCode: string }) => {
  const picture = pictures.get(assetCode)
  return (
    <View
      accessible={picture !== undefined}
      accessibilityRole="image"
      accessibilityLabel={picture?.label}
      style={[styles.frame, { width: size, height: size }, style]}
    >
      {picture ? (
        <Picture source={picture.source} style={styles.picture} contentFit="contain" aria-hidden />
      ) : (
        <Glyph name="treasure-chest-outline" size={size * 0.72} color={glaze.action} />
      )}
    </View>
  )
}

export const StarStoneIcon = (look: AssetPictureProps) => <GameAssetIcon assetCode="GEM" {...look} />

const styles = StyleSheet.create({
  frame: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  picture: { width: '100%', height: '100%' },
})
