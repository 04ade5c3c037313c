import { GLView } from 'expo-gl'
import { useEffect, useState, useSyncExternalStore } from 'react'
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { device } from '#/platform/device'

import { DESIGN_HEIGHT, DESIGN_WIDTH } from '../canvas/canvasFit'
import { useVodCanvasScale } from '../canvas/canvasScale'
import { AUTOMATIC_RETRIES, type BuildScene, type GlContext, StageRunner } from './StageRunner'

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

  const window = useWindowDimensions()
  const canvasScale = useVodCanvasScale()
  // As many pixels as the screen shows, and none for the canvas's own size.
  const scale = Math.max(0.01, Math.min(window.width / DESIGN_WIDTH, window.height / DESIGN_HEIGHT))

  if (hasFailed) {
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="动画暂不可用，重试动画"
        accessibilityState={{ disabled: isPaused }}
        disabled={isPaused}
        onPress={runner.tryAgain}
        style={({ pressed }) => [
          styles.retry,
          { top: retryTop, minHeight: TOUCH_DP / canvasScale },
          pressed && styles.pressed,
        ]}
      >
        <Text style={styles.retryText}>
          {failures <= AUTOMATIC_RETRIES ? '动画恢复中 · 点击重试' : '动画暂不可用 · 重试动画'}
        </Text>
      </Pressable>
    )
  }
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[
        styles.surface,
        { width: DESIGN_WIDTH * scale, height: DESIGN_HEIGHT * scale, transform: [{ scale: 1 / scale }] },
      ]}
    >
      <GLView
        key={surface}
        msaaSamples={0}
        style={[StyleSheet.absoluteFill, styles.untouched]}
        onContextCreate={gl => void runner.begin(gl as unknown as GlContext)}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  surface: { position: 'absolute', left: 0, top: 0, transformOrigin: 'top left', pointerEvents: 'none' },
  untouched: { pointerEvents: 'none' },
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
