/*
 * Describes what each canvas draws and turns that into a scene for one GL context. createScene
 * loads the texture pages one by one, builds a rig for each, and returns a draw function that the
 * runner calls with its inputs and elapsed time. The draw functions only fill a shared triangle
 * batch; the painter then clears the canvas, stamps the crowd and paints the batch over it. Only
 * the battle returns a frame, from which the runner takes health.
 */
import { TriangleBatch } from '#/games/kit/skeleton/TriangleBatch'
import { FigurePainter } from '#/games/kit/stage/FigurePainter'
import type { GlContext } from '#/games/kit/stage/StageRunner'
import { loadGlPicture } from '#/platform/glPicture'

import type { TransportPhase } from '../controller/ArenaRound'
import type { CombatCrowdFigure } from '../model/crowd'
import { type CombatFrame, getCombatDurationMs, getCombatFrame } from '../model/fight'
import type { TransportSettlement } from '../model/results'
import { type BySide, DESIGN_HEIGHT, DESIGN_WIDTH, ships } from '../model/sides'
import { CombatCrowd } from './CombatCrowd'
import { CombatRig, type Size } from './CombatRig'
import { combatSpineAssets, type RigName } from './combatSpineAssets'

export interface CombatInputs {
  phase: TransportPhase
  isPaused: boolean
  reduceMotion: boolean
  settlement?: TransportSettlement | null
  crowd?: readonly CombatCrowdFigure[]
}

/** Draws one frame, and tells how the fight stands if there is one. */
type DrawScene = (batch: TriangleBatch, inputs: CombatInputs, elapsedMs: number) => CombatFrame | null

interface SceneKind extends Size {
  rigs: readonly RigName[]
  hasCrowd?: boolean
  draw: (rig: (name: RigName) => CombatRig) => DrawScene
}

/**
 * The scene counts y upwards from the bottom, so the ground is given as its distance of 1265 from
 * the top.
 */
const GROUND = DESIGN_HEIGHT - 1265
const FIGHTER_HEIGHT = 375
const STEP = 55
const CENTRE: BySide<number> = { holy: 340, night: 740 }
const FACING: BySide<1 | -1> = { holy: 1, night: -1 }
const HIT = { above: 187.5, scale: 3.3 }
const FINISH = {
  holy: { name: 'holySkill', x: 640, scale: 3.6 },
  night: { name: 'nightSkill', x: 440, scale: 6 },
} as const
const FINISH_ABOVE = 202.5
const TITLE_SHOW_MS = 1134

/**
 * The end is excluded: with a duration of 500, ages 0 and 499 pass while -1 and 500 don't. A rig
 * without the movement has a duration of 0, so its effect is never drawn.
 */
const isAt = (age: number, durationMs: number) => age >= 0 && age < durationMs

/** The fight as far as it has come; its end at once for who wants less motion, and while the result is shown. */
export const combatFrameOf = ({ phase, settlement, reduceMotion }: CombatInputs, elapsedMs: number) => {
  // Both a settlement and a phase of flight or result are needed; null means that there is no
  // fight and the figures idle.
  if (!settlement || (phase !== 'flight' && phase !== 'result')) return null
  const { period, attackedShip } = settlement
  const isOver = reduceMotion || phase === 'result'
  return getCombatFrame(period, attackedShip, isOver ? getCombatDurationMs(period) : elapsedMs)
}

const drawBattle: SceneKind['draw'] = rig => (batch, inputs, elapsedMs) => {
  const { reduceMotion } = inputs
  const frame = combatFrameOf(inputs, elapsedMs)
  const approach = frame?.approach ?? 0
  // At an approach of 1 the fighters stand at 340 + 55 = 395 and 740 - 55 = 685. The sparks below
  // use these centres too, so they follow the fighters.
  const centres = ships.map(ship => CENTRE[ship] + FACING[ship] * STEP * approach)
  for (const [at, ship] of ships.entries()) {
    const pose = frame?.poses[ship] ?? { animation: 'idle', timeMs: reduceMotion ? 0 : elapsedMs, loop: true }
    rig(ship).stand(batch, pose, centres[at] ?? 0, GROUND, FIGHTER_HEIGHT, FACING[ship])
  }
  // With less motion the frame is already that of the end, so the effects are left out while its
  // health is still returned.
  if (!frame || reduceMotion) return frame

  const { hitEffectAge, hitAge, finisher, winner } = frame
  if (isAt(hitEffectAge, rig('hit').durationMs('show'))) {
    const spark = { animation: 'show', timeMs: hitEffectAge, loop: false }
    for (const x of centres) rig('hit').draw(batch, spark, x, GROUND + HIT.above, HIT.scale)
  }
  const { name, x, scale } = FINISH[winner]
  // The burst belongs to the winner and has a fixed place on the loser's half: 640 for holy, and
  // 440, mirrored, for night.
  if (finisher && isAt(hitAge, rig(name).durationMs('boom'))) {
    const burst = { animation: 'boom', timeMs: hitAge, loop: false }
    rig(name).draw(batch, burst, x, GROUND + FINISH_ABOVE, scale, FACING[winner])
  }
  return frame
}

const STATUS: Size = { width: 694, height: 84 }
const RESULT: Size = { width: 480, height: 320 }
/**
 * Leaves 45 at each side and 20 above and below within the 480 by 320 canvas, as the title is
 * fitted by its letters and its sparks reach beyond them.
 */
const RESULT_FIT: Size = { width: 390, height: 280 }

const sceneKinds = {
  battle: {
    width: DESIGN_WIDTH,
    height: DESIGN_HEIGHT,
    rigs: ['holy', 'night', 'holySkill', 'nightSkill', 'hit'],
    hasCrowd: true,
    draw: drawBattle,
  },
  status: {
    ...STATUS,
    rigs: ['countdown', 'fighting'],
    draw: rig => {
      return (batch, { phase, reduceMotion }, elapsedMs) => {
        const [name, animation] =
          phase === 'betting' ? (['countdown', 'animation'] as const) : (['fighting', 'zhengba'] as const)
        rig(name).centre(batch, { animation, timeMs: reduceMotion ? 0 : elapsedMs, loop: true }, STATUS)
        return null
      }
    },
  },
  result: {
    ...RESULT,
    rigs: ['result'],
    draw: rig => {
      return (batch, { reduceMotion }, elapsedMs) => {
        const isOpening = !reduceMotion && elapsedMs < TITLE_SHOW_MS
        // The loop counts from the end of the opening: at 1500 ms it is at 1500 - 1134 = 366. With
        // less motion it stays at its first pose.
        const pose = isOpening
          ? { animation: 'end_show', timeMs: elapsedMs, loop: false }
          : { animation: 'end_loop', timeMs: reduceMotion ? 0 : elapsedMs - TITLE_SHOW_MS, loop: true }
        rig('result').centre(batch, pose, RESULT, RESULT_FIT)
        return null
      }
    },
  },
} satisfies Record<string, SceneKind>

export type CombatMode = keyof typeof sceneKinds
export const sceneSize = (mode: CombatMode): Size => sceneKinds[mode]

/** Everything that one GL context draws with. */
export interface CombatScene {
  draw(inputs: CombatInputs, elapsedMs: number): CombatFrame | null
}

export type BuildCombatScene = (gl: GlContext, isCurrent: () => boolean) => Promise<CombatScene | null>

/** Null when it is no longer wanted. */
export const createScene =
  (mode: CombatMode): BuildCombatScene =>
  async (gl, isCurrent) => {
    // The wider type lets hasCrowd be read for every mode; the table itself keeps its exact keys,
    // from which CombatMode is made.
    const kind: SceneKind = sceneKinds[mode]
    const painter = new FigurePainter(gl, kind)
    const loadPage = async (name: RigName) => {
      const picture = await loadGlPicture(combatSpineAssets[name].texture)
      // Asked after the wait, so a picture that arrives for an abandoned run isn't loaded into its
      // context.
      return isCurrent() ? painter.loadPage(picture) : null
    }
    const pages: WebGLTexture[] = []
    const rigs = new Map<RigName, CombatRig>()
    for (const name of kind.rigs) {
      const page = await loadPage(name)
      if (!page) return null
      // push returns the new length, so one less is the index of this page. The rig marks its
      // triangles with that number, and pages must keep this order for paint.
      rigs.set(name, new CombatRig(name, pages.push(page) - 1))
    }
    // The crowd's page stays out of pages because the crowd is stamped with its own geometry and
    // not through the batch.
    const crowdPage = kind.hasCrowd ? await loadPage('crowd') : null
    // A null page can mean a scene without a crowd or a run that is over; this tells them apart.
    if (!isCurrent()) return null
    const crowd = crowdPage && new CombatCrowd(painter, crowdPage)
    const drawScene = kind.draw(name => {
      const rig = rigs.get(name)
      if (!rig) throw new Error(`The scene has no rig ${name}`)
      return rig
    })
    const batch = new TriangleBatch()
    return {
      draw: (inputs, elapsedMs) => {
        // One batch serves all frames, so without clearing it the figures of earlier frames would
        // be painted again.
        batch.clear()
        const frame = drawScene(batch, inputs, elapsedMs)
        painter.clear()
        // The crowd has to come before the batch, so that the fighters and effects cover it. With
        // less motion it gets null and stands still.
        if (crowd && inputs.crowd) crowd.draw(inputs.crowd, inputs.reduceMotion ? null : elapsedMs)
        painter.paint(batch, pages)
        return frame
      },
    }
  }
