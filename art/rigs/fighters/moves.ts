/*
 * Describes what the fighters do, as functions from time to the controls of the body. The idle is
 * built from waves that run on without an end; the other moves are lists of timed keys that
 * `score` turns into such a function, starting from the guard. A key names just the controls it
 * sets, and the last key of every list falls on the move's duration. The blows end back in the
 * guard, the skills end in the cheer, and the fall ends lying down. Faces and trails run beside
 * the controls on the same clock, and `foxMoves` and `pantherMoves` bundle it all under animation
 * names.
 */
import { score, wave } from '../motion'
import { type Controls, guard } from './stance'

/**
 * Each value needs a pair of eye drawings in the table that `animate` looks it up in.
 */
export type Face = 'calm' | 'glare' | 'shut'
/**
 * These are limb names and go straight into the mouth slot as attachments, so a new value needs a
 * drawing of that very name.
 */
export type Mouth = 'mouth' | 'shout' | 'grit'

export interface Move {
  /** Seconds. */
  duration: number
  /**
   * Left out, it counts as false; of the moves here the idle alone sets it.
   */
  loops?: boolean
  /**
   * Called separately for the swinging strands and for the baked bones. It must give the same
   * answer for the same time, or scarf and ears would trail a body other than the one shown.
   */
  controls: (time: number) => Controls
  /**
   * One entry sets both eyes and the mouth together. Every list here begins at 0, so a move does
   * not start with a face left over from the one before.
   */
  faces: readonly (readonly [time: number, eyes: Face, mouth: Mouth])[]
  /** A trail of light behind a glove: when it starts, and how it lies. */
  trail?: {
    /**
     * Seconds from the start of the move, not from the blow.
     */
    at: number
    /**
     * Attachment names, shown one after another for a thirtieth of a second each. They must be
     * among the trails handed to `dress`.
     */
    frames: readonly string[]
    /**
     * Counted from the ground bone and fixed for the whole trail: the picture does not follow the
     * glove as it moves on.
     */
    x: number
    y: number
    turn: number
    /**
     * Multiplies a square of 240 units, so 1.7 makes a trail 408 units wide before the body's
     * zoom.
     */
    size: number
    flip?: boolean
    /**
     * Six hex digits without a leading sign. The opacity is appended later: `8cc8ff` becomes
     * `8cc8ffff` at the start and `8cc8ff00` at the end.
     */
    colour: string
  }
}

/**
 * Both the idle's duration and the period given to its waves. The two must stay equal, or the loop
 * would jump where its end meets its start.
 */
const bounce = 1.2

/** Light on his feet, gloves up; both breathe in his own time. */
const idle = (weight: number): Move => ({
  duration: bounce,
  loops: true,
  controls: time => {
    // Moves the hip between the guard's height and twice `weight` below it: with a weight of 5, a
    // hop of 1 leaves the hip at the guard and a hop of -1 puts it 10 lower. Body height and lean
    // take a small share of the same beat.
    const hop = wave(time, bounce, 2, 0.25)
    // Its sign decides which foot lifts. Above 0 the near foot rises by up to 3, below 0 the far
    // one does, and at 0 both are down, so the two are never off the ground together.
    const sway = wave(time, bounce)
    // The guard is spread first, and the lines after it replace single controls with values that
    // swing about it. The head turns against the sway to offset the lean. The far toe rests at 9,
    // the value from which the blows and skills also start, so the change from idle does not snap
    // the foot.
    return {
      ...guard,
      hipX: 4 * sway,
      hipY: guard.hipY - weight + weight * hop,
      lean: 2.5 * sway + hop,
      head: -2 * sway,
      handX: guard.handX + 6 * wave(time, bounce, 1, 0.1),
      handY: guard.handY + 5 * wave(time, bounce, 2, 0.1),
      farHandX: guard.farHandX + 6 * wave(time, bounce, 1, 0.55),
      farHandY: guard.farHandY + 5 * wave(time, bounce, 2, 0.4),
      footY: guard.footY + 3 * Math.max(0, sway),
      toe: 5 * Math.max(0, sway),
      farFootY: guard.farFootY + 3 * Math.max(0, -sway),
      farToe: 9 + 4 * Math.max(0, -sway),
      tall: 1 + 0.008 * hop,
    }
  },
  faces: [[0, 'calm', 'mouth']],
})

/** Both fighters land their blows at the same moment: whoever strikes is struck, and comes back to his guard. */
// prettier-ignore
const jab = (trail: Move['trail']): Move => ({
  duration: 0.9,
  controls: score({ ...guard, farToe: 9 }, [
    [0.2, { hipX: -14, hipY: 104, lean: -9, head: 7, handX: -26, handY: -32, farHandX: 58, farHandY: 2, tall: 0.97 }],
    [0.36, { hipX: -20, hipY: 98, lean: -13, handX: -42, handY: -22, tall: 0.95, footX: 46, footY: 24 }, 'settle'],
    [0.43, { footX: 74, footY: 40, toe: -16 }],
    [0.5, { hipX: 26, hipY: 104, hips: 6, lean: 16, head: -12, handX: 118, handY: 4, farHandX: 16, farHandY: -34, tall: 1.03, glove: 1.28, footX: 82, footY: 24, toe: 0, farToe: 30, farFootY: 34 }, 'strike'],
    [0.56, { hipX: 20, lean: 6, head: 12, handX: 96, glove: 1.1 }, 'settle'],
    [0.64, { hipX: 2, hipY: 108, hips: -4, lean: -15, head: 24, handX: 30, handY: -58, farHandX: 30, farHandY: -52, tall: 0.97, glove: 1, footX: 70, footY: 30 }, 'settle'],
    [0.9, { ...guard, farToe: 9 }],
  ]),
  faces: [[0, 'glare', 'grit'], [0.4, 'glare', 'shout'], [0.54, 'shut', 'grit'], [0.72, 'glare', 'mouth']],
  trail,
})

/** Leaps in with the far fist from below; the answer throws him back on his heels. */
// prettier-ignore
const hook = (trail: Move['trail']): Move => ({
  duration: 1.15,
  controls: score({ ...guard, farToe: 9 }, [
    [0.24, { hipX: -26, hipY: 84, lean: 16, head: -12, handX: 36, handY: -28, farHandX: -10, farHandY: -82, tall: 0.9 }, 'settle'],
    [0.32, { hipX: -20, hipY: 86, tall: 0.92, footY: 24, farFootY: 24, footX: 46, farFootX: -58 }],
    [0.42, { footX: 82, footY: 56, toe: -22, farFootX: -22, farFootY: 58, farToe: 40 }, 'settle'],
    [0.5, { hipX: 34, hipY: 150, hips: 4, lean: -8, head: -6, handX: 4, handY: -44, farHandX: 102, farHandY: 44, farGlove: 1.42, tall: 1.1, footX: 52, footY: 60, farFootX: -14, farFootY: 52 }, 'strike'],
    [0.57, { hipX: 32, hipY: 154, lean: -12, head: 10, farHandX: 78, farHandY: 78, tall: 1.06 }, 'settle'],
    [0.7, { hipX: -26, hipY: 92, hips: -8, lean: -22, head: 30, handX: 46, handY: -8, farHandX: 70, farHandY: 14, farGlove: 1, tall: 0.92, footX: 40, footY: 24, toe: 20, farFootX: -86, farFootY: 24, farToe: 0 }, 'even'],
    [0.86, { hipX: -34, hipY: 100, lean: 6, head: -8, tall: 1.01, handX: 34, handY: -60, farHandX: 40, farHandY: -58, toe: 0 }],
    [1, { footX: 20, footY: 32 }],
    [1.15, { ...guard, farToe: 9 }],
  ]),
  faces: [[0, 'glare', 'grit'], [0.4, 'glare', 'shout'], [0.55, 'shut', 'shout'], [0.84, 'shut', 'grit'], [0.96, 'glare', 'mouth']],
  trail,
})

/** Thrown off his feet, over on his back, one bounce; he stays down. */
// prettier-ignore
const fall: Move = {
  duration: 1.3,
  controls: score({ ...guard, lean: -6, head: 10 }, [
    [0.05, { lean: 10, head: 34, tall: 0.92, hipX: -8 }, 'settle'],
    [0.3, { hipX: -46, hipY: 176, hips: -46, lean: -6, head: -4, tall: 1.08, handX: 70, handY: 20, farHandX: 88, farHandY: 16, footX: 54, footY: 138, toe: -58, farFootX: 22, farFootY: 112, farToe: -44 }, 'settle'],
    [0.54, { scarf: -90, hipX: -44, hipY: 42, hips: -76, lean: 12, head: 6, tall: 0.9, handX: 30, handY: 70, farHandX: 60, farHandY: 62, footX: 48, footY: 92, toe: -80, farFootX: 40, farFootY: 62, farToe: -70 }, 'strike'],
    [0.68, { hipX: -46, hipY: 64, hips: -72, head: -2, tall: 1.03, footX: 54, footY: 84, farFootX: 56, farFootY: 52 }, 'settle'],
    [0.84, { scarf: -112, hipX: -48, hipY: 38, hips: -74, lean: 8, head: 8, tall: 0.98, handX: -64, handY: 34, farHandX: 10, farHandY: -50, footX: 54, footY: 26, toe: -52, farFootX: 60, farFootY: 22, farToe: -50 }, 'strike'],
    [1, { tall: 1, footX: 58, footY: 24, head: 4 }],
    [1.3, { head: 6 }],
  ]),
  faces: [[0, 'shut', 'shout'], [0.84, 'shut', 'grit']],
}

// prettier-ignore
export const cheer: Partial<Controls> = {
  hipX: 0, hipY: 116, hips: 0, lean: -5, head: 6, handX: 6, handY: -62, farHandX: 78, farHandY: 96, farGlove: 1.1,
  footX: 46, footY: 24, toe: 0, farFootX: -50, farFootY: 24, farToe: 0, tall: 1,
}

/** The fox whirls up out of a crouch; his fist takes the wind with it. He lands and lifts it for the crowd. */
// prettier-ignore
const uppercut = (trail: Move['trail']): Move => ({
  duration: 1.7,
  controls: score({ ...guard, farToe: 9 }, [
    [0.2, { hipX: -16, hipY: 76, lean: 24, head: -16, handX: 20, handY: -40, farHandX: -24, farHandY: -84, tall: 0.86 }, 'settle'],
    [0.29, { hipX: 0, hipY: 72, lean: 27, tall: 0.85, footX: 46, footY: 24, farFootX: -58, farFootY: 24 }],
    [0.4, { hipX: 112, hipY: 148, hips: -6, lean: -12, head: -10, handX: -30, handY: -66, farHandX: 70, farHandY: 92, farGlove: 1.5, tall: 1.16, footX: 118, footY: 72, toe: -24, farFootX: 62, farFootY: 34, farToe: 52 }, 'strike'],
    [0.62, { hipX: 128, hipY: 234, hips: -12, lean: -8, head: -8, farHandX: 40, farHandY: 102, tall: 1.1, footX: 162, footY: 176, toe: 10, farFootX: 104, farFootY: 116, farToe: 60 }, 'settle'],
    [0.78, { hipX: 112, hipY: 212, tall: 1.02, hips: 0, footX: 140, footY: 128 }],
    [0.96, { hipX: 74, hipY: 92, hips: 6, lean: 12, head: -8, handX: 40, handY: -56, farHandX: 52, farHandY: -60, farGlove: 1, tall: 0.86, footX: 116, footY: 24, toe: 0, farFootX: 20, farFootY: 24, farToe: 0 }, 'strike'],
    [1.1, { tall: 1.03, hipY: 118, lean: 0 }, 'settle'],
    [1.16, { footX: 80, footY: 36 }],
    [1.26, { farFootX: -18, farFootY: 36, footX: 46, footY: 24, hipX: 28, tall: 0.95, hipY: 106, farHandX: 20, farHandY: -66 }],
    [1.44, { ...cheer, tall: 1.05, hipY: 124, farHandY: 106 }, 'settle'],
    [1.7, cheer],
  ]),
  faces: [[0, 'glare', 'grit'], [0.34, 'glare', 'shout'], [0.96, 'glare', 'mouth'], [1.3, 'calm', 'shout']],
  trail,
})

/** The panther hangs in the air for a breath, both fists high, and comes down like a hammer. */
// prettier-ignore
const hammer = (trail: Move['trail']): Move => ({
  duration: 1.7,
  controls: score({ ...guard, farToe: 9 }, [
    [0.14, { hipX: -12, hipY: 82, lean: 16, handX: 10, handY: -70, farHandX: 24, farHandY: -70, tall: 0.87 }, 'settle'],
    [0.34, { hipX: 62, hipY: 226, hips: -10, lean: -18, head: -6, handX: -26, handY: 88, farHandX: -10, farHandY: 92, glove: 1.2, farGlove: 1.2, tall: 1.12, footX: 66, footY: 150, toe: -20, farFootX: 6, farFootY: 140, farToe: 50 }, 'settle'],
    [0.39, { hipX: 70, hipY: 228, lean: -22 }],
    [0.467, { hipX: 112, hipY: 92, hips: 14, lean: 34, head: -26, handX: 98, handY: -30, farHandX: 100, farHandY: -22, glove: 1.5, farGlove: 1.5, tall: 0.94, footX: 148, footY: 24, toe: 0, farFootX: 44, farFootY: 24, farToe: 24 }, 'strike'],
    [0.56, { hipY: 78, lean: 38, tall: 0.84 }, 'settle'],
    [0.86, { hipX: 108, hipY: 84, lean: 34, tall: 0.88, head: -30, glove: 1, farGlove: 1, handX: 70, handY: -62, farHandX: 74, farHandY: -58 }],
    [1.06, { hipX: 66, hipY: 116, hips: 0, lean: 0, head: 0, tall: 1.03, footX: 148 }],
    [1.12, { footX: 90, footY: 36 }],
    [1.24, { footX: 46, footY: 24, farFootX: 0, farFootY: 34, hipX: 20, hipY: 106, tall: 0.95, farHandX: 20, farHandY: -66 }],
    [1.44, { ...cheer, tall: 1.05, hipY: 124, farHandY: 106 }, 'settle'],
    [1.7, cheer],
  ]),
  faces: [[0, 'glare', 'grit'], [0.3, 'glare', 'shout'], [0.86, 'glare', 'grit'], [1.3, 'calm', 'shout']],
  trail,
})

/**
 * The keys become the names of the animations. A trail may be undefined, and the move then gets no
 * trail slot, but the three places must be filled in the order near blow, second near blow, skill.
 */
export const foxMoves = (trails: readonly [Move['trail'], Move['trail'], Move['trail']]): Record<string, Move> => ({
  idle: idle(5),
  atk_near: jab(trails[0]),
  atk_near2: hook(trails[1]),
  skill: uppercut(trails[2]),
  die: fall,
})

/**
 * Shares the blows and the fall with the fox, so a change to their timing reaches both fighters.
 * The differences are the skill and the idle's weight: 3.5 lets the hip sink by 7 at most, against
 * the fox's 10.
 */
export const pantherMoves = (trails: readonly [Move['trail'], Move['trail'], Move['trail']]): Record<string, Move> => ({
  idle: idle(3.5),
  atk_near: jab(trails[0]),
  atk_near2: hook(trails[1]),
  skill: hammer(trails[2]),
  die: fall,
})
