import { router } from 'expo-router'
import { type ImageRequireSource, Pressable, StyleSheet, Text, View, type ViewStyle } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { openPrototypeScreen } from '#/features/account/screenKeys'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { Picture } from '#/ui/picture/Picture'
import { mascotPicture } from '#/ui/pictures'
import { glaze, homeDisplayStyle, homeLabelStyle, palette, secondaryActionPressedStyle } from '#/ui/theme'
import { AnimatedLayer } from './AnimatedLayer'
import { worldPictures } from './pictures'
import { WorldBottomBar, WorldPage } from './WorldPage'

interface Spot {
  label: string
  picture: ImageRequireSource
  frame: ViewStyle
  plaque?: string
  /** Its sign stands before the lion, apart from it. */
  isUnsigned?: boolean
  /** Bobs higher than its neighbours, and later. */
  isLively?: boolean
}

const spots: readonly Spot[] = [
  {
    label: '神树',
    picture: worldPictures.tree,
    frame: { left: -16, top: 72, width: 162, height: 164 },
    isUnsigned: true,
  },
  {
    label: '星愿泉',
    picture: worldPictures.spring,
    frame: { right: 4, top: 100, width: 142, height: 90 },
    isLively: true,
  },
  {
    label: '琮狮社',
    picture: worldPictures.temple,
    frame: { left: 86, top: 226, width: 164, height: 146 },
    plaque: '琮狮社',
  },
  { label: '任务殿堂', picture: worldPictures.taskHall, frame: { right: -8, top: 255, width: 151, height: 137 } },
  { label: '祈福之地', picture: worldPictures.workshop, frame: { left: -16, top: 378, width: 156, height: 184 } },
  { label: '渔铺', picture: worldPictures.bambooGrove, frame: { right: 56, top: 405, width: 143, height: 120 } },
  { label: '星竹亭', picture: worldPictures.pavilion, frame: { right: 22, top: 545, width: 156, height: 124 } },
  {
    label: 'Lv.1 鱼池',
    picture: worldPictures.fishPond,
    frame: { left: -4, top: 622, width: 172, height: 66 },
    isLively: true,
  },
]

const decorations = [
  {
    picture: worldPictures.shimmer,
    delay: 120,
    distance: 7,
    frame: { right: 46, top: 124, width: 58, height: 34, opacity: 0.78 },
  },
  {
    picture: worldPictures.smoke,
    delay: 520,
    distance: 10,
    frame: { left: 61, top: 421, width: 34, height: 58, opacity: 0.42 },
  },
  { picture: mascotPicture, delay: 300, distance: 6, frame: { left: 20, top: 190, width: 88, height: 104 } },
] satisfies { picture: ImageRequireSource; delay: number; distance: number; frame: ViewStyle }[]

export const ParkScreen = () => {
  const insets = useSafeAreaInsets()
  const { showToast } = useAppFeedback()
  const enter = ({ label }: Spot) => {
    if (label === '神树') openPrototypeScreen(router, 'tree')
    else showToast(`${label.replace('Lv.1 ', '')}使用模拟场景展示`)
  }
  return (
    <WorldPage cover={worldPictures.map} closeLabel="关闭沐禾乐园">
      <Picture source={worldPictures.bambooHouse} style={styles.house} contentFit="contain" aria-hidden />
      {spots.map(spot => (
        <WorldSpot key={spot.label} {...spot} onPress={() => enter(spot)} />
      ))}
      {decorations.map(({ picture, frame, ...motion }, at) => (
        <AnimatedLayer key={at} {...motion} style={[styles.piece, frame]}>
          <Picture source={picture} style={styles.fill} contentFit="contain" aria-hidden />
        </AnimatedLayer>
      ))}
      <Text aria-hidden style={[styles.label, styles.treeLabel]}>
        神树
      </Text>
      <View pointerEvents="none" style={[styles.titleRow, { top: insets.top + 8 }]}>
        <Text accessibilityRole="header" style={styles.title}>
          沐禾乐园
        </Text>
      </View>
      <WorldBottomBar active="park" />
    </WorldPage>
  )
}

const WorldSpot = ({
  label,
  picture,
  frame,
  plaque,
  isUnsigned = false,
  isLively = false,
  onPress,
}: Spot & { onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [styles.piece, frame, pressed && secondaryActionPressedStyle]}
  >
    <AnimatedLayer delay={isLively ? 260 : 0} distance={isLively ? 5 : 2} style={styles.fill}>
      <Picture source={picture} style={styles.fill} contentFit="contain" aria-hidden />
    </AnimatedLayer>
    {plaque ? <Text style={styles.plaque}>{plaque}</Text> : null}
    {isUnsigned ? null : (
      <Text numberOfLines={1} style={styles.label}>
        {label}
      </Text>
    )}
  </Pressable>
)

const styles = StyleSheet.create({
  fill: { width: '100%', height: '100%' },
  piece: { position: 'absolute' },
  house: { position: 'absolute', right: -48, top: 352, width: 156, height: 198 },
  titleRow: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  title: {
    ...homeDisplayStyle,
    paddingHorizontal: 22,
    borderRadius: 20,
    overflow: 'hidden',
    fontSize: 24,
    lineHeight: 40,
    color: glaze.plum,
    backgroundColor: glaze.swoosh,
  },
  plaque: {
    ...homeLabelStyle,
    position: 'absolute',
    top: '40%',
    alignSelf: 'center',
    width: 50,
    minHeight: 13,
    fontSize: 8,
    lineHeight: 13,
    textAlign: 'center',
    color: glaze.plum,
  },
  label: {
    ...homeLabelStyle,
    position: 'absolute',
    bottom: 0,
    alignSelf: 'center',
    minWidth: 58,
    paddingHorizontal: 8,
    borderRadius: 9,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 18,
    textAlign: 'center',
    color: palette.white,
    backgroundColor: 'rgba(81,50,117,0.82)',
  },
  treeLabel: { left: 56, top: 188, bottom: undefined, alignSelf: 'flex-start', pointerEvents: 'none' },
})
