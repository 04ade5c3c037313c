import { useRef } from 'react'
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native'

import { glaze, homeLabelStyle, palette, secondaryActionPressedStyle } from '../theme'

export interface TabBarProps<Value extends string> {
  tabs: readonly { value: Value; label: string }[]
  selected: Value
  onSelect: (value: Value) => void
}

/** The row of tabs above a list; longer than the screen, it scrolls. */
export const TabBar = <Value extends string>({ tabs, selected, onSelect }: TabBarProps<Value>) => {
  const bar = useRef<ScrollView>(null)
  return (
    <ScrollView
      ref={bar}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.bar}
      contentContainerStyle={styles.tabs}
      accessibilityRole="tablist"
      keyboardShouldPersistTaps="handled"
    >
      {tabs.map(({ value, label }) => {
        const isSelected = value === selected
        return (
          <Pressable
            key={value}
            accessibilityRole="tab"
            accessibilityLabel={label}
            accessibilityState={{ selected: isSelected }}
            onPress={() => onSelect(value)}
            // A page may open on a tab that stands beyond the edge.
            onLayout={event =>
              isSelected && bar.current?.scrollTo({ x: event.nativeEvent.layout.x - 80, animated: false })
            }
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
