import { router } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { type ImageRequireSource, Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { leavePage } from '#/features/account/frame/leavePage'
import { Page } from '#/features/account/frame/Page'
import { openPrototypeScreen } from '#/features/account/screenKeys'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { AppIcon, icons } from '#/ui/icons/AppIcon'
import { Picture } from '#/ui/picture/Picture'
import { palette, secondaryActionPressedStyle } from '#/ui/theme'
import { worldPictures } from './pictures'

interface WorldPageProps {
  cover: ImageRequireSource
  /** Spoken by the close button; without it only the system leads back. */
  closeLabel?: string
  children: ReactNode
}

export const WorldPage = ({ cover, closeLabel, children }: WorldPageProps) => {
  const insets = useSafeAreaInsets()
  return (
    <Page background="#3B2F7A">
      <StatusBar style="light" />
      <Picture source={cover} style={StyleSheet.absoluteFill} contentFit="cover" aria-hidden />
      {children}
      {closeLabel ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={closeLabel}
          onPress={leavePage}
          style={({ pressed }) => [styles.close, { top: insets.top + 12 }, pressed && secondaryActionPressedStyle]}
        >
          <AppIcon name={icons.close} color={palette.white} />
        </Pressable>
      ) : null}
    </Page>
  )
}

const tabs = [
  { key: 'park', label: '游乐园', picture: worldPictures.toPark },
  { key: 'tree', label: '撼神树', picture: worldPictures.toTree },
  { key: 'exchange', label: '交换所', picture: worldPictures.toExchange },
] as const

export const WorldBottomBar = ({ active }: { active: 'park' | 'tree' }) => {
  const insets = useSafeAreaInsets()
  const { showToast } = useAppFeedback()
  const open = (key: (typeof tabs)[number]['key']) => {
    if (key === 'exchange') showToast('交换所即将开放')
    else if (key !== active) openPrototypeScreen(router, key)
  }
  return (
    <View accessibilityRole="tablist" style={[styles.bar, { paddingBottom: Math.max(insets.bottom, 4) }]}>
      <Picture source={worldPictures.bar} style={StyleSheet.absoluteFill} contentFit="fill" aria-hidden />
      {tabs.map(({ key, label, picture }) => (
        <Pressable
          key={key}
          accessibilityRole="tab"
          accessibilityLabel={label}
          accessibilityState={{ selected: key === active }}
          onPress={() => open(key)}
          style={[styles.tab, key !== active && styles.resting]}
        >
          <Picture source={picture} style={styles.tabPicture} contentFit="contain" aria-hidden />
        </Pressable>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  close: {
    position: 'absolute',
    right: 14,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(41,30,69,0.5)',
  },
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    minHeight: 92,
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    alignItems: 'flex-end',
  },
  tab: { width: '31%', height: 82, alignItems: 'center', justifyContent: 'center' },
  resting: { opacity: 0.62 },
  tabPicture: { width: 104, height: 78 },
})
