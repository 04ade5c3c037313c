import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { assetPictures } from '#/ui/pictures'

import { vodAssetNames } from '../gameAssets'

export interface VodAssetIconProps {
  assetCode: string
  size: number
  style?: StyleProp<ViewStyle>
}

const pictures = new Map([
  ['CANDY', { source: assetPictures.candy, name: vodAssetNames.CANDY }],
  ['GOLD', { source: assetPictures.gold, name: vodAssetNames.GOLD }],
])

/** Candy and gold by their pictures; what the games paid out in earlier days by a mark. */
export const VodAssetIcon = ({ assetCode, size, style }: VodAssetIconProps) => {
  const asset = pictures.get(assetCode)
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={asset?.name ?? (assetCode === 'GEM' ? vodAssetNames.GEM : '历史奖励')}
      style={[styles.square, { width: size, height: size }, style]}
    >
      {asset ? (
        <Picture source={asset.source} contentFit="contain" style={styles.picture} aria-hidden accessible={false} />
      ) : (
        <Glyph name="archive-outline" size={size} color="#89939B" />
      )}
    </View>
  )
}

const styles = StyleSheet.create({ square: { flexShrink: 0 }, picture: { width: '100%', height: '100%' } })
