import { DESIGN_HEIGHT, DESIGN_WIDTH } from '#/games/kit/canvas/canvasFit'
import { type SpineAssetEntry, style2SpineAssets } from '#/games/kit/pictures/spineAssets'
import { readAtlas } from '#/games/kit/skeleton/atlas'
import { Figure } from '#/games/kit/skeleton/Figure'
import { readSkeleton } from '#/games/kit/skeleton/skeletonData'
import { TriangleBatch } from '#/games/kit/skeleton/TriangleBatch'
import { FigurePainter } from '#/games/kit/stage/FigurePainter'
import { PoseBook } from '#/games/kit/stage/PoseBook'
import type { BuildScene, StageScene } from '#/games/kit/stage/StageRunner'
import { loadGlPicture } from '#/platform/glPicture'

import {
  crowdMemberPosition,
  ghostPosition,
  isTravelling,
  travelPoint,
  type VodCrowdMember,
  type VodOwnTravel,
  type VodSpectatorMember,
} from '../model/figures'
import { type Point, roomAt } from '../model/rooms'
import {
  GHOST_HIT_TIME_MS,
  GHOST_TRAVEL_DURATION_MS,
  hitProgress,
  HUNT_DURATION_MS,
  phaseElapsed,
  type PhaseTime,
} from '../model/timeline'

/** The user's figure: where it rests, and the walk that may still be under way. */
export interface OwnFigure {
  roomIndex: number
  target: Point
  travel: VodOwnTravel | null
}

export interface EscapeStageInputs {
  crowd: readonly VodCrowdMember[]
  spectators: readonly VodSpectatorMember[]
  ghostRoom: number
  own: OwnFigure | null
  time: PhaseTime
}

const CROWD_SCALE = 0.45
const OWN_SCALE = 0.5
const GHOST_SCALE = 0.86
const DAMAGE_SCALE = 0.35
const CROWD_LIMIT = 120
/** While the warning is up, it alone is lit. */
const DIMMED = 0.34
/** Seconds by which neighbours are apart in their idling. */
const CROWD_STEP = 0.037
const SPECTATOR_STEP = 0.053
const OFFSET_STEP = 0.12

const readEntry = ({ json, atlas }: SpineAssetEntry) => readSkeleton(json, readAtlas(atlas))

/** One figure that is posed anew for every frame. */
class Actor {
  readonly figure: Figure
  /** What stands on the ground, from the figure's own origin. */
  private anchor: Point = [0, 0]

  constructor(
    entry: SpineAssetEntry,
    private readonly texture: number,
    private readonly scale: number,
  ) {
    this.figure = new Figure(readEntry(entry))
  }

  /** Null for a movement that the figure doesn't know. */
  private movement = (name: string) => this.figure.data.animations.get(name) ?? null

  require(name: string) {
    const movement = this.movement(name)
    if (!movement) throw new Error(`Missing Spine animation: ${name}`)
    return movement
  }

  standOnFeet(name: string) {
    const { figure } = this
    figure.show(this.require(name), 0)
    const bounds = figure.visibleBounds()
    if (!bounds) throw new Error('Spine actor has no visible geometry')
    const shadow = figure.bonePosition('shadow')
    this.anchor = shadow ? [shadow.x, shadow.y] : [bounds.x + bounds.width / 2, bounds.y]
    return this
  }

  draw(
    batch: TriangleBatch,
    name: string,
    ms: number,
    [x, y]: Point,
    { facing = 1, brightness = 1, loops = false } = {},
  ) {
    const { figure, scale, anchor } = this
    const movement = this.movement(name)
    const seconds = Math.max(0, ms / 1000)
    // Without the movement the figure keeps its last pose.
    if (movement) figure.show(movement, loops && movement.duration ? seconds % movement.duration : seconds)
    figure.scaleX = scale * facing
    figure.scaleY = scale
    figure.x = x - anchor[0] * figure.scaleX
    figure.y = DESIGN_HEIGHT - y - anchor[1] * scale
    figure.colour = [brightness, brightness, brightness, 1]
    figure.draw(batch, this.texture)
  }
}

/** The crowd, the user and the killer, as far as the round has come at each frame. */
export class EscapeScene {
  private inputs: EscapeStageInputs | null = null

  /** Taken up by the next frame. */
  update = (inputs: EscapeStageInputs) => void (this.inputs = inputs)

  build: BuildScene = async (gl): Promise<StageScene> => {
    const { player, ghost, damage, warning } = style2SpineAssets
    const pictures = await Promise.all([player, ghost, damage, warning].map(({ texture }) => loadGlPicture(texture)))
    const painter = new FigurePainter(gl, { width: DESIGN_WIDTH, height: DESIGN_HEIGHT })
    const pages = pictures.map(picture => painter.loadPage(picture))
    const [playerPage] = pages
    if (!playerPage) throw new Error('The players have no page')

    const poses = new PoseBook(readEntry(player))
    const playerGeometry = painter.loadGeometry(poses.batch)
    const feet = feetOf(player)
    const killer = new Actor(ghost, 1, GHOST_SCALE).standOnFeet('yidong')
    const burst = new Actor(damage, 2, DAMAGE_SCALE)
    const burstMs = burst.require('animation').duration * 1000
    const banner = new Actor(warning, 3, 1)
    banner.require('ddz_jinggao_ani')
    const batch = new TriangleBatch()

    const stamp = (action: string, seconds: number, [x, y]: Point, scale: number, brightness: number, fade = 0) => {
      const dies = action === 'siwang'
      const left = x - feet[0] * scale
      const bottom = DESIGN_HEIGHT - y - feet[1] * scale
      painter.stamp(poses.at(action, seconds, !dies), left, bottom, scale, brightness, 1 - fade)
    }

    const drawPlayers = ({ crowd, spectators, ghostRoom, own, time }: EscapeStageInputs, now: number) => {
      const { phase } = time
      const elapsed = phaseElapsed(time, now)
      const brightness = phase === 'warning' ? DIMMED : 1
      const idleSeconds = now / 1000
      const dyingSeconds = (elapsed - GHOST_HIT_TIME_MS) / 1000
      const actionOf = (hit: number, isMoving: boolean) =>
        hit > 0 ? 'siwang' : isMoving && phase !== 'result' ? 'zoulu' : 'daiji'

      painter.take(playerGeometry, playerPage)
      const watching = [...spectators].sort((a, b) => a.position[1] - b.position[1])
      for (const [place, { position, phaseOffset }] of watching.entries()) {
        const seconds = idleSeconds + place * SPECTATOR_STEP + phaseOffset * OFFSET_STEP
        stamp('daiji', seconds, position, CROWD_SCALE, brightness)
      }

      const places = crowd
        .slice(0, CROWD_LIMIT)
        .map((member, place) => ({
          member,
          offset: place * CROWD_STEP + member.phaseOffset * OFFSET_STEP,
          at: crowdMemberPosition(member, phase, elapsed, ghostRoom, now),
        }))
        .filter(({ at }) => at.visible)
        .sort((a, b) => a.at.y - b.at.y)
      for (const { member, offset, at } of places) {
        const hit = hitProgress(phase, elapsed, member.roomIndex, ghostRoom)
        const seconds = hit > 0 ? dyingSeconds : idleSeconds + offset
        stamp(actionOf(hit, at.moving), seconds, [at.x, at.y], CROWD_SCALE, brightness, hit)
      }

      if (!own || (phase === 'result' && own.roomIndex === ghostRoom)) return
      const hit = hitProgress(phase, elapsed, own.roomIndex, ghostRoom)
      const action = actionOf(hit, isTravelling(own.travel, now))
      const position = travelPoint(own.travel, own.target, now)
      stamp(action, hit > 0 ? dyingSeconds : idleSeconds, position, OWN_SCALE, brightness, hit)
    }

    const drawKiller = ({ ghostRoom, time }: EscapeStageInputs, now: number) => {
      const { phase } = time
      const elapsed = phaseElapsed(time, now)
      const hunted = { warning: 0, hunt: elapsed, result: HUNT_DURATION_MS }[phase as 'warning' | 'hunt' | 'result']
      if (hunted === undefined) return
      const { x, y, facing, attacking } = ghostPosition(hunted, ghostRoom)
      const look = { facing, brightness: phase === 'warning' ? DIMMED : 1 }
      if (phase !== 'hunt') killer.draw(batch, 'yidong', 0, [x, y], look)
      else if (attacking) killer.draw(batch, 'atk', elapsed - GHOST_TRAVEL_DURATION_MS, [x, y], look)
      else killer.draw(batch, 'yidong', elapsed, [x, y], { ...look, loops: true })

      const burning = (phase === 'result' ? HUNT_DURATION_MS + elapsed : hunted) - GHOST_HIT_TIME_MS
      if (burning >= 0 && burning < burstMs) burst.draw(batch, 'animation', burning, roomAt(ghostRoom).center)
      if (phase === 'warning') banner.draw(batch, 'ddz_jinggao_ani', elapsed, [DESIGN_WIDTH / 2, DESIGN_HEIGHT / 2])
    }

    return {
      draw: now => {
        painter.clear()
        if (!this.inputs) return
        drawPlayers(this.inputs, now)
        batch.clear()
        drawKiller(this.inputs, now)
        painter.paint(batch, pages)
      },
    }
  }
}

/** The middle of a standing player at the lowest point, in the skeleton's own units. */
const feetOf = (player: SpineAssetEntry): Point => {
  const figure = new Figure(readEntry(player))
  const standing = figure.data.animations.get('daiji')
  if (!standing) throw new Error('Missing Spine animation: daiji')
  figure.show(standing, 0)
  const bounds = figure.visibleBounds()
  if (!bounds) throw new Error('Spine actor has no visible geometry')
  return [bounds.x + bounds.width / 2, bounds.y]
}
