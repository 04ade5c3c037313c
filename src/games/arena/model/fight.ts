import { type BySide, otherShip, type TransportShip } from './sides'

export interface CombatPose {
  animation: string
  timeMs: number
  /** Otherwise the last pose holds. */
  loop: boolean
}

/** One moment of a fight. */
export interface CombatFrame {
  poses: BySide<CombatPose>
  /** 0 to 100. */
  health: BySide<number>
  winner: TransportShip
  complete: boolean
  /** The last blow is on its way or has fallen. */
  finisher: boolean
  /** Milliseconds since the blow of this exchange; negative while it is still to come. */
  hitAge: number
  /** Milliseconds since the last blow of an exchange; -1 before the first. */
  hitEffectAge: number
  /** How far the fighters have stepped towards each other, 0 to 1. */
  approach: number
}

const NORMAL_MS = 900
const HEAVY_MS = 1150
const FINISH_MS = 1800
const HIT_MS = 500
const FINISHING_BLOW_MS: BySide<number> = { holy: 400, night: 467 }
const APPROACH_MS = 240
const FULL_HEALTH = 100
const NORMAL_DAMAGE = 8
const HEAVY_DAMAGE = 20

/** The period decides how long the fight lasts, so that it is the same on every phone. */
export const getCombatNormalCount = (period: unknown): number =>
  5 + (Array.from(String(period)).reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % 2)

export const getCombatDurationMs = (period: unknown): number =>
  getCombatNormalCount(period) * NORMAL_MS + HEAVY_MS + FINISH_MS

/** The fight is a pure function of the round, its loser and the time since it began. */
export const getCombatFrame = (period: unknown, attackedShip: TransportShip, timeMs: number): CombatFrame => {
  const time = Math.max(0, timeMs)
  const exchanges = getCombatNormalCount(period)
  const heavyAt = exchanges * NORMAL_MS
  const finishAt = heavyAt + HEAVY_MS
  const winner = otherShip(attackedShip)

  const isHeavy = time >= heavyAt && time < finishAt
  const finisher = time >= finishAt
  const stageTime = finisher ? time - finishAt : isHeavy ? time - heavyAt : time % NORMAL_MS
  const hitAge = stageTime - (finisher ? FINISHING_BLOW_MS[winner] : HIT_MS)
  const hits = Math.min(exchanges, Math.max(0, Math.floor((time - HIT_MS) / NORMAL_MS) + 1))
  const heavyHitAt = heavyAt + HIT_MS
  const hasHeavyHit = time >= heavyHitAt
  const lastHitAt = hasHeavyHit ? heavyHitAt : (hits - 1) * NORMAL_MS + HIT_MS

  const left = FULL_HEALTH - hits * NORMAL_DAMAGE - (hasHeavyHit ? HEAVY_DAMAGE : 0)
  const isDecided = finisher && hitAge >= 0
  const poseOf = (ship: TransportShip): CombatPose => {
    if (!finisher) return { animation: isHeavy ? 'atk_near2' : 'atk_near', timeMs: stageTime, loop: false }
    if (ship === winner) return { animation: 'skill', timeMs: stageTime, loop: false }
    return isDecided
      ? { animation: 'die', timeMs: hitAge, loop: false }
      : { animation: 'idle', timeMs: time, loop: true }
  }
  const healthOf = (ship: TransportShip) => (isDecided && ship !== winner ? 0 : left)
  return {
    poses: { holy: poseOf('holy'), night: poseOf('night') },
    health: { holy: healthOf('holy'), night: healthOf('night') },
    winner,
    complete: time >= finishAt + FINISH_MS,
    finisher,
    hitAge,
    hitEffectAge: hits > 0 ? time - lastHitAt : -1,
    approach: Math.min(1, time / APPROACH_MS),
  }
}
