import { Pressable, StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { cardPressedStyle, glaze, homeLabelStyle, palette } from '#/ui/theme'

import type { ShopSort } from './shopProducts'

const RISING = '从低到高'
const FALLING = '从高到低'

interface SortTab {
  label: string
  isSelected: boolean
  /** What a press chooses. */
  next: ShopSort
  spoken: string
  arrow?: 'arrow-up' | 'arrow-down' | 'swap-vertical'
}

/** A tab that sorts both ways: each press on the selected one turns the direction. */
const directedTab = (label: string, key: 'price' | 'sold', first: 'asc' | 'desc', sort: ShopSort): SortTab => {
  const words = { asc: RISING, desc: FALLING }
  const current = sort === `${key}-asc` ? 'asc' : sort === `${key}-desc` ? 'desc' : null
  if (!current)
    return { label, isSelected: false, next: `${key}-${first}`, spoken: label + words[first], arrow: 'swap-vertical' }
  const turned = current === 'asc' ? 'desc' : 'asc'
  return {
    label,
    isSelected: true,
    next: `${key}-${turned}`,
    spoken: `${label}${words[current]}，点击改为${words[turned]}`,
    arrow: current === 'asc' ? 'arrow-up' : 'arrow-down',
  }
}

const sortTabs = (sort: ShopSort): SortTab[] => [
  { label: '推荐', isSelected: sort === 'recommended', next: 'recommended', spoken: '推荐排序' },
  directedTab('价格', 'price', 'asc', sort),
  directedTab('销量', 'sold', 'desc', sort),
]

export const SortTabs = ({ sort, onChange }: { sort: ShopSort; onChange: (sort: ShopSort) => void }) => (
  <View style={styles.tabs} accessibilityRole="tablist">
    {sortTabs(sort).map(({ label, isSelected, next, spoken, arrow }) => {
      const color = isSelected ? palette.violet : glaze.plumMuted
      return (
        <Pressable
          key={label}
          accessibilityRole="tab"
          accessibilityLabel={spoken}
          accessibilityState={{ selected: isSelected }}
          aria-selected={isSelected}
          onPress={() => onChange(next)}
          style={({ pressed }) => [styles.tab, pressed && cardPressedStyle]}
        >
          <View style={styles.words}>
            <Text style={[styles.label, { color }, isSelected && styles.selected]}>{label}</Text>
            {arrow ? <Glyph name={arrow} size={14} color={color} /> : null}
          </View>
          <View style={[styles.mark, isSelected && styles.selectedMark]} />
        </Pressable>
      )
    })}
  </View>
)

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', borderRadius: 22, backgroundColor: 'rgba(255, 255, 255, 0.66)' },
  tab: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  words: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  label: { ...homeLabelStyle, fontSize: 15, lineHeight: 22 },
  selected: { fontWeight: '600' },
  mark: { width: 20, height: 3, marginTop: 3, borderRadius: 2 },
  selectedMark: { backgroundColor: palette.violet },
})
