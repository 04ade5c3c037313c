import { useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import { Picture } from '#/ui/picture/Picture'

import { blindBoxArtwork } from './blindBoxArtwork'

export interface BoxImageProps {
  uri?: string
  /** Takes over when there is no `uri`, or it fails. */
  fallbackUri?: string
  zoneId?: string
  /** The quality of equipment; a box has none. */
  quality?: number
  /** Gives the size. */
  style?: StyleProp<ViewStyle>
}

/** A box or a prize: the server's picture, and the app's own while that loads or when it fails. */
export const BoxImage = ({ uri, fallbackUri, zoneId, quality, style }: BoxImageProps) => {
  const [failed, setFailed] = useState<readonly string[]>([])
  const address = [uri, fallbackUri].find(each => each && !failed.includes(each))
  const own = blindBoxArtwork(zoneId, quality)
  return (
    <View style={[styles.frame, style]} aria-hidden importantForAccessibility="no-hide-descendants">
      <Picture
        source={address ? { uri: address } : own}
        placeholder={address ? own : undefined}
        recyclingKey={address ?? `${zoneId ?? 'box'}:${quality ?? 'box'}`}
        style={StyleSheet.absoluteFill}
        contentFit="contain"
        placeholderContentFit="contain"
        onError={() => address && setFailed([...failed, address])}
      />
    </View>
  )
}

const styles = StyleSheet.create({ frame: { flexShrink: 0, overflow: 'hidden' } })
