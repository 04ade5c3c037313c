import { Runs } from '#/core/async/Runs'
import type { GlContext } from '#/games/kit/stage/StageRunner'
import type { Clock } from '#/platform/clock'

import { GAME_RUNTIME_VERSION, type GameRuntimeScene, type GameRuntimeUpdatePacket } from '../scene'
import { SceneRenderer } from './SceneRenderer'

export interface RuntimeReadyEvent {
  sceneId: string
  version: number
  ready: boolean
  /** The epoch of the packet that is shown. */
  epoch?: string
}

export interface PlayerEvents {
  onRuntimeReady: (event: RuntimeReadyEvent) => void
  onError: (failure: unknown) => void
}

/** Plays one scene on one surface: loads it, follows its packets and draws it on every frame of the screen. */
export class ScenePlayer {
  private renderer: SceneRenderer | null = null
  private readonly scene: GameRuntimeScene
  private readonly loads = new Runs()
  /** The newest, for a surface that begins anew. */
  private packet: GameRuntimeUpdatePacket | null = null
  private frame = 0
  private isPaused = false
  /** The scene clock: a time, and the moment at which it was true. */
  private time: { atMs: number; since: number }

  constructor(
    sceneJson: string,
    private readonly glyphs: () => Promise<string>,
    private readonly clock: Clock,
    private readonly events: PlayerEvents,
  ) {
    this.scene = JSON.parse(sceneJson)
    this.time = { atMs: clock.now(), since: clock.monotonic() }
  }

  /** The surface has its context. One that was taken off the screen comes back with another, which knows nothing. */
  begin = async (gl: GlContext) => {
    this.end()
    const load = this.loads.start()
    try {
      const renderer = await SceneRenderer.load(this.scene, gl, await this.glyphs())
      if (load.stale) return
      if (this.packet) renderer.apply(this.packet)
      this.renderer = renderer
      this.report()
      this.nextFrame(gl)
    } catch (failure) {
      if (!load.stale) this.events.onError(failure)
    }
  }

  end = () => {
    this.loads.cancel()
    cancelAnimationFrame(this.frame)
    this.renderer = null
  }

  setPaused = (isPaused: boolean) => void (this.isPaused = isPaused)

  update = async (packetJson: string) => {
    const packet: GameRuntimeUpdatePacket = JSON.parse(packetJson)
    if (packet.sceneId !== this.scene.id) return
    this.packet = packet
    this.time = { atMs: packet.timeMs, since: this.clock.monotonic() }
    if (!this.renderer) return
    this.renderer.apply(packet)
    this.report()
  }

  private report() {
    const epoch = this.packet?.epoch
    this.events.onRuntimeReady({ sceneId: this.scene.id, version: GAME_RUNTIME_VERSION, ready: true, epoch })
  }

  private nextFrame(gl: GlContext) {
    this.frame = requestAnimationFrame(() => {
      const { renderer, time } = this
      if (!renderer) return
      try {
        // Only browsers tell; a phone gives a new surface when the app comes back.
        if (gl.isContextLost()) throw new Error('The surface has lost its context')
        // The last picture stays while nobody looks.
        if (!this.isPaused) {
          renderer.draw(time.atMs + this.clock.monotonic() - time.since)
          gl.endFrameEXP()
        }
        this.nextFrame(gl)
      } catch (failure) {
        this.end()
        this.events.onError(failure)
      }
    })
  }
}
