import { StyleSheet, View } from 'react-native'

import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Picture } from '#/ui/picture/Picture'
import { skyPicture } from '#/ui/pictures'

/** The house's sky, which turns into the pink light of the stage. */
export const ZoneBackdrop = () => (
  <View
    style={StyleSheet.absoluteFill}
    pointerEvents="none"
    aria-hidden
    importantForAccessibility="no-hide-descendants"
  >
    <SportGradient vertical colors={['#D9E7FF', '#E9DAFF', '#F7C9F8']} />
    <View style={styles.sky}>
      <Picture source={skyPicture} style={StyleSheet.absoluteFill} contentFit="fill" />
      <View style={styles.fade}>
        <SportGradient vertical colors={['#E7D8FF00', '#E7D8FF']} />
      </View>
    </View>
  </View>
)

const styles = StyleSheet.create({
  sky: { position: 'absolute', top: 0, left: 0, right: 0, height: 410 },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: '35%' },
})
