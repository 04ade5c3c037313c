/*
 * Mounts the game view for whatever record a `RuntimeHost` currently holds and draws nothing while
 * it holds none. Props flow into the host through effects, and the view's reports flow back to it
 * together with the record they belong to, so the host can tell late reports from current ones.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'

import { deviceClock } from '#/platform/clock'

import { halvaneGameGl, HalvaneGameGlView } from './gameGlView'
import { type GameRuntimeSource, RuntimeHost, type RuntimeOptions } from './RuntimeHost'
import { type GameRuntimeScene, supportsGameRuntime } from './scene'

const capabilities = () => {
  try {
    return halvaneGameGl?.getCapabilities()
  } catch {
    // A runtime that can't tell what it can do is none.
    return undefined
  }
}

/**
 * Asked once, when the module loads; every stage shares the answer.
 */
const isAvailable = supportsGameRuntime(capabilities())

export interface NativeGameRuntimeStageProps extends RuntimeOptions {
  scene: GameRuntimeScene
  source?: GameRuntimeSource
  active?: boolean
  paused?: boolean
  /** Pixels of the surface for each that is shown. */
  surfaceScale?: number
}

/** The surface keeps covering its parent, whatever its own size. */
const surfaceStyle = (surfaceScale = 1) => {
  // Zero, negative and non-finite scales count as 1, because the transform below divides by the
  // scale.
  const scale = Number.isFinite(surfaceScale) && surfaceScale > 0 ? surfaceScale : 1
  if (scale === 1) return StyleSheet.absoluteFill
  // A scale of 2 gives a surface of 200% shrunk by 0.5, which covers the parent again with twice
  // the pixels each way.
  const size = `${scale * 100}%` as const
  return [styles.scaled, { width: size, height: size, transform: [{ scale: 1 / scale }] }]
}

/** Shows a scene on the game-runtime view. */
export const NativeGameRuntimeStage = ({
  scene,
  source,
  active = true,
  paused = false,
  surfaceScale,
  ...options
}: NativeGameRuntimeStageProps) => {
  // One host for the component's whole life, so its count of attempts outlasts each view.
  const [host] = useState(() => new RuntimeHost(deviceClock, isAvailable))
  const { view } = useSyncExternalStore(host.subscribe, host.getSnapshot, host.getSnapshot)
  // First, so that the other effects report to the newest callbacks.
  useEffect(() => host.setOptions(options))
  // A new scene object with the same content keeps the view, since the host compares the JSON.
  useEffect(() => host.show(scene, source), [host, scene, source])
  useEffect(() => host.close, [host])
  if (!view) return null
  // The key changes with each record, so a replacement mounts afresh; the view reads its scene
  // only when it mounts.
  return (
    <View
      key={view.no}
      style={[surfaceStyle(surfaceScale), styles.untouched]}
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    >
      <HalvaneGameGlView
        ref={handle => host.attach(view, handle)}
        runtimeSceneJson={view.sceneJson}
        active={active}
        paused={paused}
        performanceTestId={options.performanceTestId}
        onRuntimeReady={event => host.ready(view, event)}
        onError={failure => host.fail(view, failure)}
        onRuntimeEvent={event => host.tell(view, event)}
        onPerformanceSample={sample => host.tellSample(view, sample)}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  scaled: { position: 'absolute', left: 0, top: 0, transformOrigin: 'top left' },
  untouched: { pointerEvents: 'none' },
})
