import { StyleSheet, View } from 'react-native'

import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { Picture } from '#/ui/picture/Picture'

import type { VodView } from '../controller/EscapeController'

const { recentButton, rankingButton, recordButton, rulesIcon, back } = style2UiImages

const ROUND = { width: 114, height: 124 }
const BACK = 194
/** Takes touches beside and below it too; above it they are its neighbour's. */
const BACK_REACH = BACK + 32

const buttons = [
  { view: 'recent', label: '查看近期记录', picture: recentButton, ...ROUND, box: [0, 1974, 174, 194] },
  { view: 'ranking', label: '查看排行榜', picture: rankingButton, ...ROUND, box: [900, 1908, 180, 194] },
  { view: 'records', label: '查看记录', picture: recordButton, ...ROUND, box: [900, 2115, 180, 194] },
  { view: 'rules', label: '玩法说明', picture: rulesIcon, width: 72, height: 72, box: [470, 302, 120, 120] },
] as const

export interface SideButtonsProps {
  onOpen: (view: VodView) => void
  onBack: () => void
}

export const SideButtons = ({ onOpen, onBack }: SideButtonsProps) => (
  <View style={[StyleSheet.absoluteFill, styles.level]}>
    {buttons.map(({ view, label, picture, width, height, box: [left, top, boxWidth, boxHeight] }) => (
      <CanvasPress
        key={view}
        left={left}
        top={top}
        width={boxWidth}
        height={boxHeight}
        accessibilityLabel={label}
        onPress={() => onOpen(view)}
      >
        <View style={styles.middle}>
          <Picture source={picture} style={{ width, height }} aria-hidden accessible={false} />
        </View>
      </CanvasPress>
    ))}
    <CanvasPress
      left={0}
      top={2130}
      width={BACK_REACH}
      height={BACK_REACH}
      accessibilityLabel="退出vov"
      onPress={onBack}
    >
      <View style={styles.edge}>
        <Picture source={back} style={styles.back} aria-hidden accessible={false} />
      </View>
    </CanvasPress>
  </View>
)

const styles = StyleSheet.create({
  level: { zIndex: 60, pointerEvents: 'box-none' },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  edge: { height: BACK, justifyContent: 'center' },
  back: { width: 143, height: 119 },
})
