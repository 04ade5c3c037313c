import { GLView } from 'expo-gl'
import { type Ref, useEffect, useImperativeHandle, useState } from 'react'
import { StyleSheet } from 'react-native'

import type { GlContext } from '#/games/kit/stage/StageRunner'
import { loadBundledAsset } from '#/platform/bundledAsset'
import { deviceClock } from '#/platform/clock'
import { localAddress } from '#/platform/localFiles'

import { type RuntimeReadyEvent, ScenePlayer } from './gl/ScenePlayer'
import { GAME_RUNTIME_VERSION, type GameRuntimeCapabilities } from './scene'

export type { RuntimeReadyEvent }

/** Whatever else a runtime reports; it says of which scene. */
export interface RuntimeEvent {
  sceneId?: string
  [field: string]: unknown
}

/** What a mounted view can be told. */
export interface HalvaneGameGlHandle {
  /** Takes one update packet as JSON text. */
  updateRuntime(packet: string): Promise<void>
}

export interface HalvaneGameGlProps {
  ref?: Ref<HalvaneGameGlHandle>
  /** Read when the view is mounted; another scene takes another view. */
  runtimeSceneJson: string
  active?: boolean
  paused?: boolean
  /** Diagnostics only. */
  performanceTestId?: string
  onRuntimeReady: (event: RuntimeReadyEvent) => void
  onError: (failure: unknown) => void
  onRuntimeEvent?: (event: RuntimeEvent) => void
  onPerformanceSample?: (sample: RuntimeEvent) => void
}

export interface HalvaneGameGlModule {
  getCapabilities(): GameRuntimeCapabilities
}

const glyphPage = require('@assets/game/vori-duva-vov-ezur/ui/glyphs.png')
const glyphAddress = async () => localAddress((await loadBundledAsset(glyphPage)).uri)

/** The runtime that comes with this build. One that is built into the app itself keeps the same promises. */
export const halvaneGameGl: HalvaneGameGlModule | null = {
  getCapabilities: () => ({ supportsRuntimeVersion: GAME_RUNTIME_VERSION, supportsRuntimeSpineVersion: 2 }),
}

export const HalvaneGameGlView = ({
  ref,
  runtimeSceneJson,
  active = true,
  paused = false,
  onRuntimeReady,
  onError,
}: HalvaneGameGlProps) => {
  const [player] = useState(
    () => new ScenePlayer(runtimeSceneJson, glyphAddress, deviceClock, { onRuntimeReady, onError }),
  )
  useImperativeHandle(ref, () => ({ updateRuntime: player.update }), [player])
  useEffect(() => player.end, [player])
  useEffect(() => player.setPaused(paused || !active), [player, paused, active])
  return (
    <GLView
      style={StyleSheet.absoluteFill}
      msaaSamples={0}
      onContextCreate={gl => void player.begin(gl as unknown as GlContext)}
    />
  )
}
