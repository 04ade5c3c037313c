import { StyleSheet, View } from 'react-native'

import { Picture } from '../picture/Picture'
import { skyPicture } from '../pictures'

export const SkyBackground = ({ blurRadius }: { blurRadius?: number }) => (
  <View
    style={[StyleSheet.absoluteFill, styles.sky]}
    pointerEvents="none"
    aria-hidden
    importantForAccessibility="no-hide-descendants"
  >
    <Picture
      source={skyPicture}
      style={StyleSheet.absoluteFill}
      contentFit="cover"
      // Wide windows crop it, and white titles need its dark top.
      contentPosition="top"
      blurRadius={blurRadius}
    />
  </View>
)

// The sky's own colour stands until the picture is decoded.
const styles = StyleSheet.create({ sky: { backgroundColor: '#C3CCFD', overflow: 'hidden' } })
