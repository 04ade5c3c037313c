import { useEffect, useState } from 'react'
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { device } from '#/platform/device'
import { Picture } from '#/ui/picture/Picture'
import { homeLabelStyle, homeNumberStyle, palette } from '#/ui/theme'
import { formatVoyageElapsed } from '../formats'
import { worldPictures } from './pictures'
import { WorldPage } from './WorldPage'

const ELAPSED_AT_OPENING = 11_787_132
const LOWEST_SCENE = 680

export const SpaceWorldScreen = () => {
  const insets = useSafeAreaInsets()
  const { height } = useWindowDimensions()
  const [ticks, setTicks] = useState(0)
  useEffect(() => {
    const timer = device.clock.setInterval(() => setTicks(count => count + 1), 1000)
    return () => device.clock.clear(timer)
  }, [])
  return (
    <WorldPage cover={worldPictures.space}>
      <ScrollView overScrollMode="never" showsVerticalScrollIndicator={false}>
        <View style={{ height: Math.max(height, LOWEST_SCENE) }}>
          <Text style={[styles.line, { top: insets.top + 95 }]}>沐禾飞船已航行</Text>
          <Text accessibilityLiveRegion="polite" style={[styles.line, styles.clock, { top: insets.top + 128 }]}>
            {formatVoyageElapsed(ELAPSED_AT_OPENING + ticks)}
          </Text>
          <Text style={[styles.line, { top: insets.top + 190 }]}>目的地 · 新视界</Text>
          <Picture source={worldPictures.ship} style={styles.ship} contentFit="contain" aria-hidden />
          <Text style={styles.panel}>{'86,420 位居民已登陆飞船\n在浩瀚宇宙中寻找新世界'}</Text>
        </View>
      </ScrollView>
    </WorldPage>
  )
}

const styles = StyleSheet.create({
  line: {
    ...homeLabelStyle,
    position: 'absolute',
    left: 0,
    right: 0,
    fontSize: 16,
    lineHeight: 24,
    textAlign: 'center',
    color: palette.white,
  },
  clock: { ...homeNumberStyle, fontSize: 34, lineHeight: 48 },
  ship: { position: 'absolute', left: '4%', top: '30%', width: '92%', height: '56%' },
  panel: {
    ...homeLabelStyle,
    position: 'absolute',
    left: '10%',
    right: '10%',
    bottom: 115,
    padding: 14,
    borderRadius: 16,
    overflow: 'hidden',
    fontSize: 14,
    lineHeight: 22,
    textAlign: 'center',
    color: palette.white,
    backgroundColor: 'rgba(9,11,34,0.55)',
  },
})
