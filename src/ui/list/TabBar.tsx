/*
 * Draws a sideways scrolling row of tabs and keeps the selected one in view. The sizes of the
 * strip and its tabs arrive in layout events and are kept in a ref, since they affect only
 * scrolling and need no render. A change of selection, the strip's layout and the selected tab's
 * layout each call reveal, so the order in which they come doesn't matter.
 */
import { useEffect, useRef } from 'react'
import { type LayoutRectangle, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native'

import { glaze, homeLabelStyle, palette, secondaryActionPressedStyle } from '../theme'

export interface TabBarProps<Value extends string> {
  tabs: readonly { value: Value; label: string }[]
  selected: Value
  onSelect: (value: Value) => void
}

interface Strip {
  view: ScrollView | null
  offset: number
  width: number
  /** Where each tab lies, by its value. */
  layouts: Map<string, LayoutRectangle>
}

/** Scrolls just so far that the whole tab is seen. */
const reveal = (strip: Strip, value: string) => {
  const tab = strip.layouts.get(value)
  // Not measured yet; the layout event that brings the missing size calls again.
  if (!tab || !strip.width) return
  // The greatest offset that still shows the tab's left edge; the next line gives the smallest
  // that shows its right edge.
  const latest = Math.max(0, tab.x)
  const earliest = Math.max(0, tab.x + tab.width - strip.width)
  // In a strip 300 wide at offset 0, a tab at 280 with width 80 gives 60, which brings its right
  // edge to the strip's. From offset 60, a tab at 40 lies off to the left and gives 40. A tab
  // already in full view keeps the offset.
  const offset = tab.x < strip.offset ? latest : Math.max(strip.offset, earliest)
  if (offset === strip.offset) return
  // Noted at once, without waiting for the scroll event, so that another call right after reckons
  // from the new place.
  strip.offset = offset
  strip.view?.scrollTo({ x: offset, animated: false })
}

/** The row of tabs above a list; longer than the screen, it scrolls. */
export const TabBar = <Value extends string>({ tabs, selected, onSelect }: TabBarProps<Value>) => {
  const strip = useRef<Strip>({ view: null, offset: 0, width: 0, layouts: new Map() })
  useEffect(() => reveal(strip.current, selected), [selected])

  return (
    <ScrollView
      ref={view => {
        // React passes null on unmount, which is why the scroll call allows for a missing view.
        strip.current.view = view
      }}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.bar}
      contentContainerStyle={styles.tabs}
      accessibilityRole="tablist"
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      onScroll={event => {
        // Follows the user's own scrolling too; reveal would otherwise judge from an old place.
        strip.current.offset = event.nativeEvent.contentOffset.x
      }}
      onLayout={event => {
        strip.current.width = event.nativeEvent.layout.width
        // Runs again when the width changes, as on turning the device, since the selected tab may
        // then be cut off.
        reveal(strip.current, selected)
      }}
    >
      {tabs.map(({ value, label }) => {
        const isSelected = value === selected
        return (
          <Pressable
            key={value}
            accessibilityRole="tab"
            accessibilityLabel={label}
            aria-selected={isSelected}
            onPress={() => onSelect(value)}
            onLayout={event => {
              strip.current.layouts.set(value, event.nativeEvent.layout)
              // The other tabs are only recorded, so their layouts never move the strip.
              if (isSelected) reveal(strip.current, selected)
            }}
            style={({ pressed }) => [styles.tab, pressed && secondaryActionPressedStyle]}
          >
            <Text style={[styles.label, isSelected && styles.selected]}>{label}</Text>
            <View style={[styles.mark, isSelected && styles.selectedMark]} />
          </Pressable>
        )
      })}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  bar: { flexGrow: 0, flexShrink: 0 },
  tabs: { flexGrow: 1, justifyContent: 'space-around' },
  tab: { minHeight: 44, minWidth: 44, paddingHorizontal: 10, alignItems: 'center', justifyContent: 'center' },
  label: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: glaze.plumMuted },
  selected: { color: palette.violet, fontWeight: '600' },
  mark: { width: 20, height: 3, borderRadius: 2, marginTop: 3 },
  selectedMark: { backgroundColor: palette.violet },
})
