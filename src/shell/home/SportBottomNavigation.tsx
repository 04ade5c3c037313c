import { selectionAsync } from 'expo-haptics'
import { type ImageRequireSource, Pressable, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type { HomeTab } from '#/ui/appPaths'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Picture } from '#/ui/picture/Picture'
import { homeLabelStyle } from '#/ui/theme'

/** Height of the row of items, which every tab screen keeps clear of its content. */
export const SPORT_NAV_HEIGHT = 82
const PROFILE_NAV_HEIGHT = 60

interface Item {
  key: HomeTab
  label: string
  grey: ImageRequireSource
  selected: ImageRequireSource
}

const items: readonly Item[] = [
  {
    key: 'sport',
    label: '运动',
    grey: require('@assets/sport-home/art-v2/sneaker-grey.webp'),
    selected: require('@assets/sport-home/art-v2/sneaker.webp'),
  },
  {
    key: 'incentive',
    label: '激励',
    grey: require('@assets/sport-home/art-v2/flame-grey.webp'),
    selected: require('@assets/sport-home/art-v2/flame.webp'),
  },
  {
    key: 'shop',
    label: '商城',
    grey: require('@assets/sport-home/art-v2/bag-grey.webp'),
    selected: require('@assets/sport-home/art-v2/bag-lit.webp'),
  },
  {
    key: 'blind-box',
    label: '盲盒',
    grey: require('@assets/sport-home/art-v2/gift-grey.webp'),
    selected: require('@assets/sport-home/art-v2/gift.webp'),
  },
  {
    key: 'entertainment',
    label: '娱乐',
    grey: require('@assets/sport-home/art-v2/gamepad-grey.webp'),
    selected: require('@assets/sport-home/art-v2/gamepad-lit.webp'),
  },
  {
    key: 'profile',
    label: '我的',
    grey: require('@assets/sport-home/art-v2/profile-grey.webp'),
    selected: require('@assets/sport-home/art-v2/profile-lit.webp'),
  },
]

/** As the bar stands on the sport tab. */
export const firstTabPictures = items.map(({ key, grey, selected }) => (key === 'sport' ? selected : grey))

interface Props {
  activeTab: HomeTab
  onChange: (tab: HomeTab) => void
  onActiveTabPress?: () => void
}

export const SportBottomNavigation = ({ activeTab, onChange, onActiveTabPress }: Props) => {
  const insets = useSafeAreaInsets()
  const plain = activeTab === 'profile'
  const height = plain ? PROFILE_NAV_HEIGHT : SPORT_NAV_HEIGHT

  const press = (tab: HomeTab) => {
    if (tab === activeTab) return onActiveTabPress?.()
    // A phone without haptics changes its tab all the same.
    selectionAsync().catch(() => undefined)
    onChange(tab)
  }

  return (
    <View
      accessibilityRole="tablist"
      style={[styles.bar, plain ? styles.plainBar : styles.glazedBar, { height: height + insets.bottom }]}
    >
      {!plain && (
        <View style={styles.glaze}>
          <SportGradient vertical colors={['rgba(255,255,255,0.35)', 'rgba(255,255,255,0.92)']} />
        </View>
      )}
      <View style={[styles.row, { height }]}>
        {items.map(({ key, label, grey, selected }) => {
          const active = key === activeTab
          return (
            <Pressable
              key={key}
              accessibilityRole="tab"
              accessibilityLabel={label}
              accessibilityState={{ selected: active }}
              aria-selected={active}
              onPress={() => press(key)}
              style={({ pressed }) => [
                styles.item,
                active && (plain ? styles.plainSelected : styles.glazedSelected),
                pressed && styles.pressed,
              ]}
            >
              {active && !plain && (
                <View style={styles.selectedGlaze}>
                  <SportGradient vertical colors={['#FFFFFF', 'rgba(255,255,255,0.2)']} />
                </View>
              )}
              <Picture
                source={active ? selected : grey}
                style={plain ? styles.smallPicture : styles.picture}
                contentFit="contain"
                accessibilityElementsHidden
                importantForAccessibility="no"
              />
              <Text
                numberOfLines={1}
                maxFontSizeMultiplier={1.2}
                style={[
                  styles.label,
                  active && (plain ? styles.plainSelectedLabel : styles.selectedLabel),
                  plain && !active && styles.plainLabel,
                ]}
              >
                {label}
              </Text>
            </Pressable>
          )
        })}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  glazedBar: {
    backgroundColor: 'rgba(238, 230, 255, 0.86)',
    borderTopLeftRadius: 26,
    borderTopRightRadius: 26,
    borderTopWidth: 1,
    borderTopColor: '#FFFFFF',
    boxShadow: '0 -4px 16px rgba(91, 63, 168, 0.10)',
  },
  plainBar: {
    backgroundColor: '#FFFFFF',
    borderTopLeftRadius: 14,
    borderTopRightRadius: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#ECE6F7',
  },
  glaze: { ...StyleSheet.absoluteFill, borderTopLeftRadius: 25, borderTopRightRadius: 25, overflow: 'hidden' },
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 6, gap: 2 },
  item: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    paddingVertical: 6,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  glazedSelected: {
    backgroundColor: 'rgba(255, 255, 255, 0.72)',
    borderColor: '#FFFFFF',
    boxShadow: '0 3px 10px rgba(91, 63, 168, 0.14)',
  },
  selectedGlaze: { ...StyleSheet.absoluteFill, borderRadius: 17, overflow: 'hidden' },
  plainSelected: { backgroundColor: '#F4EEFC' },
  pressed: { opacity: 0.72 },
  picture: { width: 32, height: 32 },
  smallPicture: { width: 26, height: 26 },
  label: { ...homeLabelStyle, fontSize: 13, lineHeight: 17, fontWeight: '600', color: '#93909F' },
  plainLabel: { fontWeight: '400' },
  selectedLabel: { fontWeight: '800', color: '#252534' },
  plainSelectedLabel: { color: '#6E35C9' },
})
