import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import { mascotPicture } from '../pictures'
import { Picture } from './Picture'
import { RemotePicture } from './RemotePicture'

// The lion's face in his picture, and how much larger than the frame the picture is drawn around it.
const FACE = { x: 0.5, y: 0.367, zoom: 1.7 }

export interface AvatarProps {
  uri?: string | null
  size?: number
  label?: string
  style?: StyleProp<ViewStyle>
}

/** A user's round picture; the lion stands in for a missing or broken one. */
export const Avatar = ({ uri, size = 44, label = '头像', style }: AvatarProps) => {
  const drawn = size * FACE.zoom
  return (
    <RemotePicture
      source={{ uri }}
      label={label}
      style={[{ width: size, height: size, borderRadius: size / 2 }, style]}
      fallback={
        <View style={styles.ground} accessible accessibilityRole="image" accessibilityLabel={label}>
          <Picture
            source={mascotPicture}
            contentFit="contain"
            style={{
              position: 'absolute',
              width: drawn,
              height: drawn,
              left: size / 2 - drawn * FACE.x,
              top: size / 2 - drawn * FACE.y,
            }}
          />
        </View>
      }
    />
  )
}

const styles = StyleSheet.create({ ground: { ...StyleSheet.absoluteFill, backgroundColor: '#DFE6FF' } })
