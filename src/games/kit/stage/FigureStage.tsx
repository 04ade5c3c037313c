import { useEffect, useState, useSyncExternalStore } from 'react'
import { Pressable, StyleSheet, Text } from 'react-native'

import { device } from '#/platform/device'

import { DESIGN_HEIGHT, DESIGN_WIDTH } from '../canvas/canvasFit'
import { useVodCanvasScale } from '../canvas/canvasScale'
import { GlSurface } from './GlSurface'
import { AUTOMATIC_RETRIES, type BuildScene, StageRunner } from './StageRunner'

export interface FigureStageProps {
  /** Taken once. */
  build: BuildScene
  tag: string
  isPaused: boolean
  /** Where the button for a new attempt lies on the canvas. */
  retryTop: number
}

const TOUCH_DP = 44

/** A transparent GL surface over the whole design canvas. */
export const FigureStage = ({ build, tag, isPaused, retryTop }: FigureStageProps) => {
  const [runner] = useState(() => new StageRunner(build, device.clock, tag))
  const { surface, hasFailed, failures } = useSyncExternalStore(
    runner.subscribe,
    runner.getSnapshot,
    runner.getSnapshot,
  )
  useEffect(() => runner.open(), [runner])
  useEffect(() => runner.setPaused(isPaused), [runner, isPaused])

  const scale = useVodCanvasScale()
  if (hasFailed) {
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="动画暂不可用，重试动画"
        disabled={isPaused}
        onPress={runner.tryAgain}
        style={({ pressed }) => [
          styles.retry,
          { top: retryTop, minHeight: TOUCH_DP / scale },
          pressed && styles.pressed,
        ]}
      >
        <Text style={styles.retryText}>
          {failures <= AUTOMATIC_RETRIES ? '动画恢复中 · 点击重试' : '动画暂不可用 · 重试动画'}
        </Text>
      </Pressable>
    )
  }
  return <GlSurface key={surface} width={DESIGN_WIDTH} height={DESIGN_HEIGHT} onContext={gl => void runner.begin(gl)} />
}

const styles = StyleSheet.create({
  retry: {
    position: 'absolute',
    alignSelf: 'center',
    justifyContent: 'center',
    paddingHorizontal: 40,
    borderRadius: 60,
    backgroundColor: 'rgba(30,24,56,0.86)',
  },
  pressed: { opacity: 0.7 },
  retryText: { color: '#FFF', fontSize: 32, textAlign: 'center' },
})
