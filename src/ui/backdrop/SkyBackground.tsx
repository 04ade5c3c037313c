import { StyleSheet, View } from 'react-native'

import { Picture } from '../picture/Picture'
import { skyPicture } from '../pictures'
import { SportGradient } from './SportGradient'

/** The picture without its clouds, which phones draw at once; even a decoded picture comes a frame later. */
const clearSky = ['#6A5FE7', '#6C62E7', '#B3AFFA', '#C5C2FA', '#D5D5F9', '#D8E6FA', '#E7EBFE', '#EDEAFE', '#F4EDFD']

export const SkyBackground = ({ blurRadius }: { blurRadius?: number }) => (
  <View
    style={[StyleSheet.absoluteFill, styles.sky]}
    pointerEvents="none"
    aria-hidden
    importantForAccessibility="no-hide-descendants"
  >
    <SportGradient vertical colors={clearSky} />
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

const styles = StyleSheet.create({ sky: { overflow: 'hidden' } })
