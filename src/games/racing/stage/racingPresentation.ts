import type { GameRuntimeSource } from '../runtime/RuntimeHost'
import { GAME_RUNTIME_VERSION, type GameRuntimeScene, type GameRuntimeUpdatePacket } from '../runtime/scene'
import { buildRacingNodes, type RacingResources } from './raceNodes'
import { DESIGN_WIDTH, type Insets, type RacingStageState } from './raceTrack'

const SCENE = 'vori-duva-vov-ezur'

export interface RacingPresentation {
  scene: GameRuntimeScene
  source: GameRuntimeSource
  /** Sends the present state once more, with the present time. */
  synchronize(): void
  /** Throws for a state that can't be shown, and then stays as it was. */
  setState(state: RacingStageState): void
}

export const epochOf = (roundId: string) => `race:${roundId}`

/** The race's scene and the packets that follow the race. Nothing moves by a message: every packet holds whole timelines. */
export const createRacingPresentation = (
  resources: RacingResources,
  designHeight: number,
  first: RacingStageState,
  now: () => number = Date.now,
  insets: Insets = { top: 0, bottom: 0 },
): RacingPresentation => {
  const mounted = buildRacingNodes(resources, designHeight, first, insets)
  let state = first
  let upsert = mounted
  let remove: string[] = []
  let sequence = 0
  let receiver: ((packet: string) => void) | null = null

  const synchronize = () => {
    if (!receiver) return
    const packet: GameRuntimeUpdatePacket = {
      version: GAME_RUNTIME_VERSION,
      sceneId: SCENE,
      epoch: epochOf(state.roundId),
      sequence: ++sequence,
      timeMs: Math.max(0, now()),
      reset: true,
      upsert,
      remove,
    }
    receiver(JSON.stringify(packet))
  }

  return {
    scene: {
      version: GAME_RUNTIME_VERSION,
      id: SCENE,
      designWidth: DESIGN_WIDTH,
      designHeight,
      fit: 'stretch',
      clearColor: '#344E73',
      textures: resources.textures,
      nodes: mounted,
    },
    source: {
      connect(send) {
        receiver = send
        synchronize()
        return () => void (receiver === send && (receiver = null))
      },
    },
    synchronize,
    setState(next) {
      upsert = buildRacingNodes(resources, designHeight, next, insets)
      const present = new Set(upsert.map(({ id }) => id))
      remove = mounted.map(({ id }) => id).filter(id => !present.has(id))
      state = next
      synchronize()
    },
  }
}
