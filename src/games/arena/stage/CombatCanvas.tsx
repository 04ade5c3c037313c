/*
 * Ties a CombatRunner to React: the hook creates one runner for the life of the component, feeds
 * it inputs and returns its state, and the canvas gives it a GL context. When the runner raises
 * the surface number, the changed key mounts a new GlSurface, whose context goes to begin again.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { View } from 'react-native'

import { GlSurface } from '#/games/kit/stage/GlSurface'
import { device } from '#/platform/device'

import { CombatRunner, type RunnerInputs } from './CombatRunner'
import { type CombatMode, createScene, sceneSize } from './combatScenes'

/** Moves the figures of one canvas; `hasFailed` tells that something else must stand in for them. */
export const useCombatRunner = (mode: CombatMode, inputs: RunnerInputs) => {
  const [runner] = useState(() => new CombatRunner(createScene(mode), device.clock))
  const state = useSyncExternalStore(runner.subscribe, runner.getSnapshot, runner.getSnapshot)
  useEffect(() => runner.open(), [runner])
  // Without a dependency list this runs after every render, so the frame loop, which runs outside
  // React, reads the latest inputs and callbacks.
  useEffect(() => runner.update(inputs))
  return { ...state, runner, ...sceneSize(mode) }
}

type CombatCanvasProps = ReturnType<typeof useCombatRunner>

export const CombatCanvas = ({ runner, surface, width, height }: CombatCanvasProps) => (
  <View style={{ width, height, pointerEvents: 'none' }}>
    <GlSurface key={surface} width={width} height={height} onContext={gl => void runner.begin(gl)} />
  </View>
)
