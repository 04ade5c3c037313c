import { useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import { Picture } from '#/ui/picture/Picture'

import { blindBoxArtwork } from './blindBoxArtwork'
import { BlindBoxShine } from './stage/BlindBoxShine'

export interface BoxImageProps {
  uri?: string
  /** Takes over when there is no `uri`, or it fails. */
  fallbackUri?: string
  zoneId?: string
  /** The quality of equipment; a box has none. */
  quality?: number
  /** Gives the size. */
  style?: StyleProp<ViewStyle>
  /** Lets a light sweep over the picture. */
  shine?: boolean
}

/** A box or a prize: the server's picture, and the app's own while that loads or when it fails. */
export const BoxImage = ({ uri, fallbackUri, zoneId, quality, style, shine = false }: BoxImageProps) => {
  const [failed, setFailed] = useState<readonly string[]>([])
  const address = [uri, fallbackUri].find(each => each && !failed.includes(each))
  const [loaded, setLoaded] = useState<string>()
  const own = blindBoxArtwork(zoneId, quality)
  const source = address ? { uri: address } : own
  const key = address ?? `${zoneId ?? 'box'}:${quality ?? 'box'}`
  return (
    <View style={[styles.frame, style]} aria-hidden importantForAccessibility="no-hide-descendants">
      <Picture
        source={source}
        placeholder={address ? own : undefined}
        recyclingKey={key}
        style={StyleSheet.absoluteFill}
        contentFit="contain"
        placeholderContentFit="contain"
        onLoad={() => setLoaded(key)}
        onError={() => address && setFailed([...failed, address])}
      />
      {shine && loaded === key ? <BlindBoxShine key={key} source={source} visible /> : null}
    </View>
  )
}

const styles = StyleSheet.create({ frame: { flexShrink: 0, overflow: 'hidden' } })
