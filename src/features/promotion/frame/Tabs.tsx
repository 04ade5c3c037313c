import { Pressable, StyleSheet, Text, View } from 'react-native'

import { glaze, homeLabelStyle, palette, secondaryActionPressedStyle } from '#/ui/theme'

export interface TabsProps<Value extends string> {
  options: readonly { value: Value; label: string }[]
  value: Value
  onChange: (value: Value) => void
  /** Small ones share a line with something else. */
  small?: boolean
  /** Stands on the sky, not on a panel. */
  onSky?: boolean
}

/** Choices of a filter: unlike the tabs of a page they wrap, so that all of them are seen. */
export const Tabs = <Value extends string>({
  options,
  value,
  onChange,
  small = false,
  onSky = false,
}: TabsProps<Value>) => (
  <View style={styles.row} accessibilityRole="tablist">
    {options.map(option => {
      const selected = option.value === value
      return (
        <Pressable
          key={option.value}
          accessibilityRole="tab"
          accessibilityLabel={option.label}
          aria-selected={selected}
          onPress={() => onChange(option.value)}
          style={({ pressed }) => [styles.tab, small && styles.smallTab, pressed && secondaryActionPressedStyle]}
        >
          <Text
            style={[
              styles.label,
              small && styles.smallLabel,
              onSky && styles.skyLabel,
              selected && styles.selectedLabel,
            ]}
          >
            {option.label}
          </Text>
          <View style={[styles.mark, selected && styles.selectedMark]} />
        </Pressable>
      )
    })}
  </View>
)

const styles = StyleSheet.create({
  // The labels, not their press areas, stand in line with the panel.
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, marginHorizontal: -6 },
  tab: { minHeight: 44, minWidth: 44, paddingHorizontal: 6, alignItems: 'center', justifyContent: 'center' },
  smallTab: { paddingHorizontal: 6 },
  label: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: glaze.plumMuted },
  smallLabel: { fontSize: 13, lineHeight: 19 },
  skyLabel: { color: glaze.plum },
  selectedLabel: { color: glaze.plum, fontWeight: '600' },
  mark: { alignSelf: 'stretch', height: 2, borderRadius: 1, marginTop: 2 },
  selectedMark: { backgroundColor: palette.violet },
})
