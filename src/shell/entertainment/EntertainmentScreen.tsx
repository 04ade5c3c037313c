import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useState } from 'react'
import { type LayoutRectangle, ScrollView, StyleSheet, Text, View } from 'react-native'

import type { AppPath } from '#/ui/appPaths'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { fadingTabTop } from '#/ui/page/fadingTop'
import { HomeTabHeader } from '#/ui/page/HomeTabHeader'
import { Picture, type ImageSource } from '#/ui/picture/Picture'
import { Press } from '#/ui/press/Press'
import { FitText } from '#/ui/text/FitText'
import { cardPressedStyle, glaze, homeLabelStyle, homeTitleStyle, typography } from '#/ui/theme'

const POSTER_RATIO = 2.5006305170239598

const Poster = ({ source }: { source: ImageSource }) => (
  <Picture source={source} style={StyleSheet.absoluteFill} contentFit="cover" />
)

const RacingPoster = () => (
  <>
    <Poster source={require('@assets/game/vori-duva-vov-ezur/ui/background.jpg')} />
    <View style={styles.racingVeil}>
      <SportGradient horizontal colors={['#10233DCC', '#10233D00']} />
    </View>
    <View style={styles.racingWords}>
      {/* Of one size, as on the other posters, where the words are part of the picture. */}
      <Text allowFontScaling={false} style={styles.racingTitle}>
        razo
      </Text>
      <FitText allowFontScaling={false} style={styles.racingLine}>
        十车竞速 · 四种竞猜
      </FitText>
    </View>
    <Picture
      source={require('@assets/game/vori-duva-vov-ezur/cars/yaochi/result.png')}
      style={styles.racingCar}
      contentFit="contain"
    />
  </>
)

interface Entry {
  label: string
  path: AppPath
  poster: ReactNode
}

const entries: readonly Entry[] = [
  {
    label: '进入vov',
    path: '/ri-ded-aziri',
    poster: <Poster source={require('@assets/lifestyle/entertainment/da-tao-sha-entry-clean.webp')} />,
  },
  {
    label: '进入vivo',
    path: '/rivaderozari-zudezozid',
    poster: <Poster source={require('@assets/lifestyle/entertainment/street-combat-entry-b.webp')} />,
  },
  { label: '进入razo', path: '/vori-duva-vov-ezur', poster: <RacingPoster /> },
]

interface Props {
  bottomInset?: number
  onNavigate: (path: AppPath) => void
}

/** The entry to the three live games; what a game needs it loads itself once it is open. */
export const EntertainmentScreen = ({ bottomInset = 100, onNavigate }: Props) => {
  const [page, setPage] = useState<LayoutRectangle>()
  return (
    <View style={styles.screen} onLayout={({ nativeEvent }) => setPage(nativeEvent.layout)}>
      <StatusBar style="dark" />
      <SkyBackground />
      <HomeTabHeader title="娱乐" pageSize={page} bottomInset={bottomInset} />
      <ScrollView
        {...fadingTabTop}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.list, { paddingBottom: bottomInset + 22 }]}
      >
        {entries.map(({ label, path, poster }) => (
          <Press
            key={path}
            label={label}
            onPress={() => onNavigate(path)}
            style={styles.card}
            pressedStyle={cardPressedStyle}
          >
            <View style={styles.poster} importantForAccessibility="no-hide-descendants" aria-hidden>
              {poster}
            </View>
            <View style={styles.strip} importantForAccessibility="no-hide-descendants" aria-hidden>
              <SportGradient vertical colors={['#FFF58D', '#FFE95B', '#FFCE31']} />
              <Text style={styles.enter}>进入游戏</Text>
            </View>
          </Press>
        ))}
      </ScrollView>
    </View>
  )
}

const wordShadow = { textShadowRadius: 3, textShadowOffset: { width: 0, height: 0 } }

const styles = StyleSheet.create({
  screen: { flex: 1 },
  list: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingHorizontal: 16, paddingTop: 14, gap: 16 },
  card: {
    backgroundColor: '#FFFFFF',
    borderRadius: 20,
    overflow: 'hidden',
    boxShadow: '0 8px 20px rgba(91, 63, 168, 0.16)',
  },
  poster: { width: '100%', aspectRatio: POSTER_RATIO, overflow: 'hidden' },
  strip: { minHeight: 46, alignItems: 'center', justifyContent: 'center' },
  enter: { ...homeLabelStyle, fontSize: 20, lineHeight: 28, color: glaze.plum },
  racingVeil: { position: 'absolute', left: 0, top: 0, bottom: 0, width: '62%' },
  racingWords: { position: 'absolute', left: 18, width: '37%', top: 0, bottom: 0, justifyContent: 'center', gap: 4 },
  racingTitle: {
    fontFamily: typography.brandDisplay,
    fontSize: 30,
    lineHeight: 36,
    color: '#FFE542',
    ...wordShadow,
    textShadowColor: '#4E350D',
    textShadowOffset: { width: 1, height: 2 },
  },
  racingLine: {
    ...homeTitleStyle,
    fontWeight: '700',
    fontSize: 12,
    color: '#FFFFFF',
    ...wordShadow,
    textShadowColor: '#173D55',
  },
  racingCar: { position: 'absolute', right: '-3%', bottom: '-6%', width: '57%', height: '95%' },
})
