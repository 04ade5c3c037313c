/*
 * Gives account pages a centred column and a matching title bar. Page sets the column's width and
 * background and clips what runs over, while Header is placed inside it by the screens and makes
 * room for the status bar itself. Header keeps no state: its colour, icon and back action follow
 * from its props.
 */
import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { AppIcon, icons } from '#/ui/icons/AppIcon'
import { PressArea } from '#/ui/press/PressArea'
import { contentMaxWidth, homeTitleStyle, palette, systemTypography } from '#/ui/theme'
import { leavePage } from './leavePage'

/** A phone-wide column; a wider screen shows its colour at both sides. */
export const Page = ({ background = '#F5F5F5', children }: { background?: string; children: ReactNode }) => (
  <View style={[styles.canvas, { backgroundColor: background }]}>
    <View style={[styles.column, { backgroundColor: background }]}>{children}</View>
  </View>
)

export interface HeaderProps {
  title: string
  /**
   * When given, both ends widen from 48 to 88, so what is put here should fit into 88.
   */
  right?: ReactNode
  /** White, for a dark picture beneath. */
  light?: boolean
  /**
   * Swaps the back icon and its spoken label for the closing ones; what the press does still
   * depends on onBack.
   */
  close?: boolean
  /**
   * Replaces leavePage altogether, so a page that passes it must do its own leaving.
   */
  onBack?: () => void
}

export const Header = ({ title, right, light = false, close = false, onBack = leavePage }: HeaderProps) => {
  const insets = useSafeAreaInsets()
  const color = light ? palette.white : palette.ink
  // Equal ends keep the title in the middle.
  const end = { width: right ? 88 : 48 }
  return (
    <View style={[styles.header, { paddingTop: insets.top + 4 }]}>
      <View style={[styles.end, end]}>
        <PressArea accessibilityLabel={close ? '关闭' : '返回'} onPress={onBack} style={styles.back}>
          <AppIcon name={close ? icons.close : icons.back} size={25} color={color} />
        </PressArea>
      </View>
      <Text accessibilityRole="header" numberOfLines={1} style={[styles.title, { color }]}>
        {title}
      </Text>
      <View style={[styles.end, styles.right, end]}>{right}</View>
    </View>
  )
}

const styles = StyleSheet.create({
  canvas: { flex: 1, alignItems: 'center' },
  column: { flex: 1, width: '100%', maxWidth: contentMaxWidth, overflow: 'hidden' },
  header: {
    minHeight: 94,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    zIndex: 1,
  },
  end: { height: 52, justifyContent: 'center', alignItems: 'flex-start' },
  right: { alignItems: 'flex-end' },
  back: { minWidth: 48, minHeight: 52, alignItems: 'flex-start', justifyContent: 'center' },
  title: {
    ...homeTitleStyle,
    fontFamily: systemTypography.display,
    flex: 1,
    fontSize: 22,
    lineHeight: 30,
    textAlign: 'center',
  },
})
