import { StyleSheet, View } from 'react-native'

import { Picture } from '../picture/Picture'
import { candyCloudPicture } from '../pictures'

/** The pale ground of the purchase pages. */
export const CandyCloudBackground = () => (
  <View
    style={[StyleSheet.absoluteFill, styles.ground]}
    pointerEvents="none"
    aria-hidden
    importantForAccessibility="no-hide-descendants"
  >
    <Picture source={candyCloudPicture} style={StyleSheet.absoluteFill} contentFit="fill" />
  </View>
)

// Stands until the picture is decoded.
const styles = StyleSheet.create({ ground: { backgroundColor: '#F3E7FD' } })
