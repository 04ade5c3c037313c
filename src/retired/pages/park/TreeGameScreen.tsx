import { router } from 'expo-router'
import { useState } from 'react'
import { Pressable, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { openPrototypeScreen, type PrototypeScreenKey } from '#/features/account/screenKeys'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { Glyph, type GlyphName } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { mascotPicture } from '#/ui/pictures'
import {
  glaze,
  homeDisplayStyle,
  homeLabelStyle,
  homeNumberStyle,
  palette,
  secondaryActionPressedStyle,
} from '#/ui/theme'
import { StarStoneIcon } from '../gems/AssetPicture'
import { AnimatedLayer } from './AnimatedLayer'
import { worldPictures } from './pictures'
import { WorldBottomBar, WorldPage } from './WorldPage'

const rail: readonly { label: string; icon: GlyphName; page?: PrototypeScreenKey }[] = [
  { label: '记录', icon: 'bookmark', page: 'records' },
  { label: '玩法', icon: 'dice-multiple', page: 'tree-guide' },
  { label: '兑换', icon: 'ticket-confirmation' },
  { label: '好友', icon: 'account-group', page: 'friends' },
]

const shown = { gems: '18.46', premiumGems: '6', hundredthsToday: 18 }

export const TreeGameScreen = () => {
  const insets = useSafeAreaInsets()
  const { showToast } = useAppFeedback()
  const [taps, setTaps] = useState(0)
  const strike = () => {
    setTaps(taps + 1)
    if (taps % 4 === 3) showToast('获得 0.01 宝石')
  }
  return (
    <WorldPage cover={worldPictures.glade} closeLabel="关闭">
      <View style={[styles.balance, { top: insets.top + 18 }]}>
        <StarStoneIcon size={31} />
        <Text style={styles.amount}>{shown.gems}</Text>
        <Glyph name="diamond-stone" size={27} color={glaze.lilacLine} />
        <Text style={styles.amount}>{shown.premiumGems}</Text>
      </View>
      <Pressable accessibilityRole="button" accessibilityLabel="敲击神树" onPress={strike} style={styles.glade}>
        <AnimatedLayer distance={5} style={styles.tree}>
          <Picture source={worldPictures.tree} style={styles.fill} contentFit="contain" aria-hidden />
        </AnimatedLayer>
        <AnimatedLayer delay={380} distance={7} style={styles.mascot}>
          <Picture source={mascotPicture} style={styles.fill} contentFit="contain" aria-hidden />
        </AnimatedLayer>
        <View style={styles.badge}>
          <StarStoneIcon />
          <View>
            <Text style={styles.output}>{((shown.hundredthsToday + taps) / 100).toFixed(2)}</Text>
            <Text style={styles.outputNote}>今日已产出宝石</Text>
          </View>
        </View>
      </Pressable>
      <View pointerEvents="none" style={styles.heading}>
        <Text accessibilityRole="header" style={styles.title}>
          琮狮撼神树
        </Text>
        <Text style={styles.caption}>伙伴越多，收获越多</Text>
      </View>
      <View style={styles.rail}>
        {rail.map(({ label, icon, page }) => (
          <Pressable
            key={label}
            accessibilityRole="button"
            accessibilityLabel={label}
            onPress={() => (page ? openPrototypeScreen(router, page) : showToast('兑换所使用模拟数据展示'))}
            style={({ pressed }) => [styles.railButton, pressed && secondaryActionPressedStyle]}
          >
            <Glyph name={icon} size={34} color={palette.white} />
            <Text style={styles.railLabel}>{label}</Text>
          </Pressable>
        ))}
      </View>
      <WorldBottomBar active="tree" />
    </WorldPage>
  )
}

const shadow = { textShadowColor: 'rgba(41,30,69,0.7)', textShadowOffset: { width: 0, height: 1 }, textShadowRadius: 3 }

const styles = StyleSheet.create({
  fill: { width: '100%', height: '100%' },
  balance: { position: 'absolute', left: 14, flexDirection: 'row', alignItems: 'center', gap: 7 },
  amount: { ...homeNumberStyle, ...shadow, marginRight: 10, fontSize: 27, lineHeight: 34, color: palette.white },
  heading: { position: 'absolute', top: 98, left: 48, right: 48, alignItems: 'center' },
  title: { ...homeDisplayStyle, ...shadow, fontSize: 30, lineHeight: 40, color: palette.white },
  caption: { ...homeLabelStyle, ...shadow, fontSize: 13, lineHeight: 19, color: palette.white },
  glade: { position: 'absolute', top: 146, left: 0, right: 0, height: 500 },
  tree: { position: 'absolute', left: -76, top: -55, width: 385, height: 385 },
  mascot: { position: 'absolute', right: 8, top: 225, width: 164, height: 192 },
  badge: {
    position: 'absolute',
    left: 92,
    bottom: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 16,
    backgroundColor: glaze.porcelain,
  },
  output: { ...homeNumberStyle, fontSize: 18, lineHeight: 24, color: glaze.plum },
  outputNote: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
  rail: { position: 'absolute', right: 6, top: 145, gap: 17 },
  railButton: { width: 58, alignItems: 'center', gap: 2 },
  railLabel: { ...homeLabelStyle, ...shadow, fontSize: 12, lineHeight: 17, color: palette.white },
})
