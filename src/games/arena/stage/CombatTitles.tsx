/*
 * Shows two animated titles, each on a small canvas with a runner of its own, and turns to plain
 * text when that runner has failed. Neither passes a settlement, so their clocks restart on a
 * change of phase alone.
 */
import { StyleSheet, View } from 'react-native'

import { SceneText } from '#/games/kit/widgets/SceneText'

import type { TransportPhase } from '../controller/ArenaRound'
import { CombatCanvas, useCombatRunner } from './CombatCanvas'

interface TitleProps {
  isPaused: boolean
  reduceMotion: boolean
}

const Fallback = ({ text, size }: { text: string; size: number }) => (
  <View style={styles.fallback}>
    <SceneText size={size} shadowed>
      {text}
    </SceneText>
  </View>
)

/** Above the countdown: whether stakes are taken or the sides fight. */
export const CombatStatusSpine = (props: TitleProps & { phase: TransportPhase }) => {
  const canvas = useCombatRunner('status', props)
  // Every phase but betting counts as fighting, the same choice that the status scene makes for
  // its rig.
  const text = props.phase === 'betting' ? '投入倒计时' : '争霸中'
  return canvas.hasFailed ? <Fallback text={text} size={52} /> : <CombatCanvas {...canvas} />
}

/** The words over a result. */
export const CombatResultTitle = (props: TitleProps) => {
  // The phase is fixed, so the opening plays once for each mount and then loops.
  const canvas = useCombatRunner('result', { ...props, phase: 'result' })
  return canvas.hasFailed ? <Fallback text="本场结束" size={96} /> : <CombatCanvas {...canvas} />
}

const styles = StyleSheet.create({
  fallback: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
})
