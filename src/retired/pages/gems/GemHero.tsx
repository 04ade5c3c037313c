import { router } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

import { Header } from '#/features/account/frame/Page'
import { openPrototypeScreen, type PrototypeScreenKey } from '#/features/account/screenKeys'
import { Picture } from '#/ui/picture/Picture'
import { PressArea } from '#/ui/press/PressArea'
import { palette } from '#/ui/theme'
import { Words } from '../frame/Card'

const night = require('@assets/images/account-reference/star-wallet-bg.jpg') as number
const gems = require('@assets/images/account-reference/star-gem-cluster.png') as number

interface GemHeroProps {
  /** Where the header leads. */
  records: { label: string; spoken: string; page: PrototypeScreenKey }
  children: ReactNode
}

/** The night sky over which the gems float; what is said about them stands at its left. */
export const GemHero = ({ records, children }: GemHeroProps) => (
  <View style={styles.hero}>
    <StatusBar style="light" />
    <Picture source={night} style={StyleSheet.absoluteFill} contentFit="cover" aria-hidden />
    <Picture source={gems} style={styles.gems} contentFit="contain" accessibilityLabel="宝石晶体" />
    <Header
      light
      title=""
      right={
        <PressArea accessibilityLabel={records.spoken} onPress={() => openPrototypeScreen(router, records.page)}>
          <Words as="text" style={styles.light}>
            {records.label}
          </Words>
        </PressArea>
      }
    />
    <View style={styles.words}>{children}</View>
  </View>
)

const styles = StyleSheet.create({
  hero: { minHeight: 290, overflow: 'hidden' },
  gems: { position: 'absolute', right: 4, bottom: 4, width: 150, height: 132 },
  light: { color: palette.white },
  words: { alignItems: 'flex-start', gap: 8, paddingHorizontal: 24, paddingBottom: 24 },
})
