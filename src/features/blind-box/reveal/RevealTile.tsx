import { StyleSheet, Text, View } from 'react-native'

import { SportGradient } from '#/ui/backdrop/SportGradient'
import { glaze, homeLabelStyle } from '#/ui/theme'

import { BoxImage } from '../BoxImage'
import { BLIND_BOX_REVEAL_TILE_GAP, BLIND_BOX_REVEAL_TILE_WIDTH, type RevealItem } from './revealStrip'

export const RevealTile = ({ item, zoneId }: { item: RevealItem; zoneId: string }) => (
  <View style={styles.tile}>
    <SportGradient vertical colors={['#FFFFFF', '#EFE5FD']} />
    <View style={styles.rim} />
    <BoxImage uri={item.imageUrl} zoneId={zoneId} quality={item.quality} style={styles.picture} />
    <Text numberOfLines={2} maxFontSizeMultiplier={1} style={styles.name}>
      {item.name}
    </Text>
  </View>
)

const styles = StyleSheet.create({
  tile: {
    width: BLIND_BOX_REVEAL_TILE_WIDTH,
    height: 176,
    marginRight: BLIND_BOX_REVEAL_TILE_GAP,
    alignItems: 'center',
    paddingTop: 10,
    paddingHorizontal: 8,
    paddingBottom: 8,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: '#D9C8F2',
    overflow: 'hidden',
  },
  rim: {
    position: 'absolute',
    top: 4,
    bottom: 4,
    left: 4,
    right: 4,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: '#FFFFFF',
  },
  picture: { width: 108, height: 112 },
  name: { ...homeLabelStyle, marginTop: 4, fontSize: 13, lineHeight: 20, color: glaze.plum, textAlign: 'center' },
})
