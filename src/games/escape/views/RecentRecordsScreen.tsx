import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'

import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { Picture } from '#/ui/picture/Picture'

import { ink } from '#/games/kit/records/ink'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { roomNames } from '../model/rooms'
import type { VodRecentGhostRoom } from '../model/records'
import { ROOM_ORDER } from './roomOrder'

const panel = require('@assets/game/ri-ded-aziri/style2/ui/recent/panel.png')
const closeMark = require('@assets/game/ri-ded-aziri/style2/ui/recent/close.png')
const safe = require('@assets/game/ri-ded-aziri/style2/ui/recent/safe.png')
const invaded = require('@assets/game/ri-ded-aziri/style2/ui/recent/invaded.png')

const ROUNDS = 10
const CELL_WIDTH = 90.6

export interface RecentRecordsScreenProps {
  /** Newest first. */
  recentRounds: readonly VodRecentGhostRoom[]
  loading: boolean
  error: string | null
  /** Behind the warning, as everything there. */
  isShaded?: boolean
  onBack: () => void
  onRetry: () => void
}

const Cell = ({ round, place, room }: { round: VodRecentGhostRoom | null; place: number; room: number }) => {
  const left = 135 + CELL_WIDTH * place
  const name = roomNames[room] ?? ''
  if (!round) {
    return (
      <View accessible accessibilityLabel={`近${place + 1}场，${name}，无记录`} style={[styles.cell, { left }]}>
        <SceneText size={34} style={styles.none}>
          —
        </SceneText>
      </View>
    )
  }
  const isHit = round.room === room
  return (
    <View
      accessible
      accessibilityLabel={`${round.period}期，${name}，${isHit ? '被入侵' : '未入侵'}`}
      style={[styles.cell, { left }]}
    >
      <Picture source={isHit ? invaded : safe} contentFit="contain" style={styles.mark} />
    </View>
  )
}

/** Where the killer has been in the last ten rounds, on a sheet over the running scene. */
export const RecentRecordsScreen = (props: RecentRecordsScreenProps) => {
  const { recentRounds, loading, error, isShaded, onBack, onRetry } = props
  const scale = useVodCanvasScale()
  const isShown = !loading && !error
  const rounds = Array.from({ length: ROUNDS }, (_, place) => {
    const round = recentRounds[place]
    return isShown && round?.period.trim() && roomNames[round.room] ? round : null
  })
  return (
    <View
      style={StyleSheet.absoluteFill}
      role="dialog"
      aria-modal
      accessibilityViewIsModal
      accessibilityHint="绿勾表示未入侵，红叉表示被入侵，横线表示无记录。仅展示房间结果。"
      onAccessibilityEscape={onBack}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭近期记录，返回vov"
        onPress={onBack}
        style={StyleSheet.absoluteFill}
      />
      <Pressable accessible={false} tabIndex={-1} style={styles.panel}>
        <Picture
          source={panel}
          contentFit="fill"
          accessible
          accessibilityRole="header"
          accessibilityLabel="近10场记录"
          style={StyleSheet.absoluteFill}
        />
        {ROOM_ORDER.map((room, row) => (
          <View key={room} style={[styles.row, { top: 194 + 69 * row }]}>
            {rounds.map((round, place) => (
              <Cell key={place} round={round} place={place} room={room} />
            ))}
          </View>
        ))}
        {isShown && recentRounds.length ? null : (
          <View style={styles.state} aria-live="polite" accessibilityLiveRegion="polite">
            {loading ? <ActivityIndicator size="large" color={ink.text} /> : null}
            <ReadableText size={34} style={styles.stateText}>
              {loading ? '正在加载近期记录…' : (error ?? '暂无入侵记录')}
            </ReadableText>
            {error ? (
              <Pressable
                accessibilityRole="button"
                accessibilityLabel="重新加载"
                onPress={onRetry}
                style={({ pressed }) => [
                  styles.retry,
                  { minHeight: Math.max(150, 44 / scale) },
                  pressed && styles.pressed,
                ]}
              >
                <ReadableText size={38} style={styles.stateText}>
                  重新加载
                </ReadableText>
              </Pressable>
            ) : null}
          </View>
        )}
        <CanvasPress left={987} top={34} width={46} height={46} accessibilityLabel="关闭近期记录" onPress={onBack}>
          <Picture source={closeMark} contentFit="contain" style={StyleSheet.absoluteFill} />
        </CanvasPress>
        {isShaded ? <View style={styles.shade} /> : null}
      </Pressable>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: { position: 'absolute', left: 0, top: 1614, width: 1080, height: 786 },
  /** Has the panel's own outline. Were the panel itself paler, the scene would show through it. */
  shade: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: 6,
    bottom: 0,
    borderTopLeftRadius: 56,
    borderTopRightRadius: 56,
    backgroundColor: 'rgba(0,0,0,0.66)',
  },
  row: { position: 'absolute', left: 0, right: 0, height: 60 },
  cell: { position: 'absolute', width: CELL_WIDTH, height: 60, alignItems: 'center', justifyContent: 'center' },
  mark: { width: 63, height: 60 },
  none: { color: ink.muted },
  state: {
    position: 'absolute',
    left: 240,
    right: 130,
    top: 330,
    alignItems: 'center',
    gap: 20,
    padding: 30,
    borderRadius: 32,
    borderWidth: 3,
    borderColor: '#E8D3B0',
    backgroundColor: '#FFF7E8',
  },
  stateText: { color: ink.text, textAlign: 'center' },
  retry: {
    minWidth: 320,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 75,
    backgroundColor: '#FFE95B',
  },
  pressed: { opacity: 0.7 },
})
