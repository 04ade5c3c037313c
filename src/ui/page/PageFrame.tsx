/*
 * Builds the standing parts of a page: status bar, backdrop and header, with a body that fills the
 * rest and makes room for the keyboard. One choice of ground sets the backdrop, the ink and the
 * status bar together, so that they suit each other. The same ink reaches the title, the back
 * button and, through HeaderInk, the action.
 */
import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { CandyCloudBackground } from '../backdrop/CandyCloudBackground'
import { SkyBackground } from '../backdrop/SkyBackground'
import { IconButton } from '../press/Buttons'
import { HeaderInk } from '../press/headerInk'
import { glaze, palette } from '../theme'
import { LifestyleHeader } from './LifestyleHeader'

/**
 * `as const` keeps 'light' and 'dark' as literal types, which the status bar's `style` asks for,
 * and the keys serve as the type of `ground`.
 */
const grounds = {
  sky: { backdrop: <SkyBackground />, color: palette.white, statusBar: 'light' },
  cloud: { backdrop: <CandyCloudBackground />, color: glaze.plum, statusBar: 'dark' },
} as const

export interface PageFrameProps {
  title: string
  /** Puts the way back before the title. */
  onBack?: () => void
  /** Spoken by the back button. */
  backLabel?: string
  backDisabled?: boolean
  /** Stands at the right end of the header. */
  action?: ReactNode
  /**
   * Still decides the ink and the status bar when `backdrop` brings its own picture, so it has to
   * be chosen to match that picture.
   */
  ground?: keyof typeof grounds
  /** A picture of the page's own in place of the ground's. */
  backdrop?: ReactNode
  /**
   * Nothing here scrolls them; a long page brings its own scroller.
   */
  children?: ReactNode
}

/** The ground, the title, and a page below them that scrolls by itself. */
export const PageFrame = ({
  title,
  onBack,
  backLabel = '返回',
  backDisabled,
  action,
  ground = 'sky',
  backdrop = grounds[ground].backdrop,
  children,
}: PageFrameProps) => {
  const insets = useSafeAreaInsets()
  const { color, statusBar } = grounds[ground]
  return (
    <View style={styles.page}>
      <StatusBar style={statusBar} />
      {backdrop}
      <View style={[styles.header, { paddingTop: insets.top + 8, paddingHorizontal: onBack ? 8 : 20 }]}>
        {onBack ? (
          <IconButton icon="arrow-back" label={backLabel} color={color} disabled={backDisabled} onPress={onBack} />
        ) : null}
        <View style={styles.heading}>
          <LifestyleHeader
            compact
            title={title}
            color={color}
            action={action ? <HeaderInk value={color}>{action}</HeaderInk> : null}
          />
        </View>
      </View>
      <KeyboardAvoidingView behavior="padding" style={styles.body}>
        {children}
      </KeyboardAvoidingView>
    </View>
  )
}

/**
 * `minWidth: 0` lets the heading become narrower than its words, so a long title leaves the back
 * button its place.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  header: {
    width: '100%',
    maxWidth: 456,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingBottom: 8,
  },
  body: { flex: 1 },
  heading: { flex: 1, minWidth: 0 },
})
