import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import { rankingPictures } from './rankingPictures'

interface Props {
  uri?: string | null
  name: string
  size: number
}

/** The player's picture in a gold ring; the first letter of the name until it is there. Give it a key of the player. */
export const RankingAvatar = ({ uri, name, size }: Props) => {
  const [failed, setFailed] = useState(false)
  const [initial = '我'] = name
  return (
    <View style={{ width: size, height: size }} aria-hidden importantForAccessibility="no-hide-descendants">
      <Picture source={rankingPictures.avatarBase} contentFit="fill" style={StyleSheet.absoluteFill} />
      <View style={[styles.face, { borderRadius: size / 2 }]}>
        <Text style={[styles.initial, { fontSize: size * 0.42 }]}>{initial}</Text>
        {uri && !failed ? (
          <Picture
            source={{ uri }}
            contentFit="cover"
            style={StyleSheet.absoluteFill}
            onError={() => setFailed(true)}
          />
        ) : null}
      </View>
      <Picture source={rankingPictures.avatarFrame} contentFit="fill" style={StyleSheet.absoluteFill} />
    </View>
  )
}

const styles = StyleSheet.create({
  face: {
    position: 'absolute',
    left: '5%',
    top: '5%',
    width: '90%',
    height: '88%',
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  initial: { ...homeTitleStyle, color: '#FFFFFF' },
})
