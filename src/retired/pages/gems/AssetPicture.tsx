import { Image } from 'expo-image'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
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
  if (!picture) return <Glyph name="treasure-chest-outline" size={size * 0.72} color={glaze.action} />
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={picture.label}
      style={[{ width: size, height: size, flexShrink: 0 }, style]}
    >
      <Image source={picture.source} style={{ width: '100%', height: '100%' }} contentFit="contain" aria-hidden />
    </View>
  )
}

export const StarStoneIcon = (look: AssetPictureProps) => <GameAssetIcon assetCode="GEM" {...look} />
