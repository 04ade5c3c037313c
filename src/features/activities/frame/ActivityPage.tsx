import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { CandyCloudBackground } from '#/ui/backdrop/CandyCloudBackground'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { IconButton } from '#/ui/press/Buttons'
import { glaze, homeDisplayStyle, palette } from '#/ui/theme'

const grounds = {
  sky: { Backdrop: SkyBackground, color: palette.white, statusBar: 'light' },
  cloud: { Backdrop: CandyCloudBackground, color: glaze.plum, statusBar: 'dark' },
} as const

export interface ActivityPageProps {
  title: string
  ground?: keyof typeof grounds
  onBack: () => void
  /** Spoken by the button. */
  backLabel?: string
  backDisabled?: boolean
  /** Stand at the right end of the header. */
  actions?: ReactNode
  children?: ReactNode
}

/** The way back, the title, and the page below them. */
export const ActivityPage = ({
  title,
  ground = 'sky',
  onBack,
  backLabel = '返回',
  backDisabled,
  actions,
  children,
}: ActivityPageProps) => {
  const insets = useSafeAreaInsets()
  const { Backdrop, color, statusBar } = grounds[ground]
  return (
    <View style={styles.page}>
      <StatusBar style={statusBar} />
      <Backdrop />
      <View style={[styles.header, { paddingTop: insets.top + 8 }]}>
        <IconButton icon="arrow-back" label={backLabel} color={color} disabled={backDisabled} onPress={onBack} />
        <Text accessibilityRole="header" numberOfLines={1} style={[styles.title, { color }]}>
          {title}
        </Text>
        {actions}
      </View>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 8, paddingBottom: 4 },
  title: { ...homeDisplayStyle, flex: 1, fontSize: 24, lineHeight: 34 },
})
