/*
 * Lays out the header of a home tab and tells the tab how much room it has. useHomePage starts
 * from the window's size and changes to the page's own once the outermost view reports it.
 * HomeTabHeader takes that size as `pageSize` and puts it through the same test of smallness, so
 * both agree as long as they get the same `bottomInset`.
 */
import { type ReactNode, useState } from 'react'
import { type LayoutChangeEvent, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Picture } from '../picture/Picture'
import { wordmarkPictures } from '../pictures'
import { homeDisplayStyle, palette } from '../theme'

export interface PageSize {
  width: number
  height: number
}

export interface HomeTabHeaderProps {
  title: string
  /** As the screen measured it; the window's size until then. */
  pageSize?: PageSize
  bottomInset?: number
  titleAccessory?: ReactNode
  /** Stands at the right end. */
  children?: ReactNode
}

/**
 * Room is the height left between the insets: 600 high with 24 above and 100 below leaves 476,
 * which is small. A width of exactly 340 is small too.
 */
const isSmall = (room: number, width: number) => room < 540 || width <= 340

/** The size that a home tab has, and whether it must save room; its outermost view reports by `onLayout`. */
export const useHomePage = (bottomInset: number) => {
  const window = useWindowDimensions()
  const insets = useSafeAreaInsets()
  const [measured, setMeasured] = useState<PageSize | null>(null)
  const page = measured ?? window
  const room = page.height - insets.top - bottomInset
  // Layout is reported again when the view's size changes, so `compact` follows a turned or
  // resized window.
  const onLayout = ({ nativeEvent: { layout } }: LayoutChangeEvent) => setMeasured(layout)
  return { page, room, compact: isSmall(room, page.width), onLayout }
}

/**
 * The top is a share of the height unless the inset needs more: 900 high with an inset of 24 gives
 * 59.4, while 600 high with an inset of 40 gives 48 instead of 39.6.
 */
export const homeHeaderMeasures = ({ width, height }: PageSize, topInset: number, bottomInset: number) => ({
  side: isSmall(height - topInset - bottomInset, width) ? 14 : 16,
  top: Math.max(topInset + 8, height * 0.066),
})

export const HomeTabHeader = ({ title, pageSize, bottomInset = 100, titleAccessory, children }: HomeTabHeaderProps) => {
  const window = useWindowDimensions()
  const insets = useSafeAreaInsets()
  // A page size that is missing or has no height yet falls back to the window.
  const { side, top } = homeHeaderMeasures(pageSize?.height ? pageSize : window, insets.top, bottomInset)
  // A picture has no text to read out, so its wrapper carries the title as a label and the role of
  // a header.
  const wordmark = wordmarkPictures.get(title)
  return (
    <View style={[styles.frame, { paddingTop: top, paddingHorizontal: side }]}>
      <View style={styles.row}>
        <View style={styles.title}>
          {wordmark ? (
            <View accessible accessibilityRole="header" accessibilityLabel={title}>
              <Picture source={wordmark} style={styles.wordmark} contentFit="contain" />
            </View>
          ) : (
            <Text accessibilityRole="header" numberOfLines={1} style={styles.text}>
              {title}
            </Text>
          )}
          {titleAccessory}
        </View>
        {children}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { width: '100%', maxWidth: 480, alignSelf: 'center' },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 1, minWidth: 0 },
  wordmark: { width: 102, height: 42 },
  text: { ...homeDisplayStyle, fontSize: 30, lineHeight: 40, color: palette.white, flexShrink: 1 },
})
