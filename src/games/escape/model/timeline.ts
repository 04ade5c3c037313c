/** What the screen shows of a round. The last three follow one another by themselves once a result is known. */
export type VodPhase = 'joining' | 'betting' | 'warning' | 'hunt' | 'result'

export const JOINING_DURATION_MS = 6000
export const BETTING_DURATION_MS = 45_000
export const WARNING_DURATION_MS = 1700
export const HUNT_DURATION_MS = 9300
export const RESULT_DURATION_MS = 5200

/** A figure's walk from the gate to its place, however long the way is. */
export const JOIN_TRAVEL_DURATION_MS = 1900
/** Into the hunt: the killer has reached the door. */
export const GHOST_TRAVEL_DURATION_MS = 7440
/** Into the hunt: the blow falls, and those in the room begin to fade. */
export const GHOST_HIT_TIME_MS = 8706.7
export const PLAYER_DEATH_DURATION_MS = 533.3
/** Into the result: the stones have landed, and the dialog opens. */
export const RESULT_DIALOG_MS = 2500

/** How many must have staked before the time begins to run. */
export const MIN_PLAYERS = 2

const durations: Record<VodPhase, number> = {
  joining: JOINING_DURATION_MS,
  betting: BETTING_DURATION_MS,
  warning: WARNING_DURATION_MS,
  hunt: HUNT_DURATION_MS,
  result: RESULT_DURATION_MS,
}

export const phaseDuration = (phase: VodPhase): number => durations[phase]

export const isRevealing = (phase: VodPhase) => phase === 'warning' || phase === 'hunt' || phase === 'result'

const phases = Object.keys(durations) as VodPhase[]

/** The time since the joining phase began. */
export const roundElapsed = (phase: VodPhase, elapsed: number): number =>
  phases.slice(0, phases.indexOf(phase)).reduce((start, before) => start + durations[before], elapsed)

/** How far a figure has faded: 1 is gone. */
export const hitProgress = (phase: VodPhase, elapsed: number, room: number, ghostRoom: number): number => {
  if (room !== ghostRoom) return 0
  if (phase === 'result') return 1
  if (phase !== 'hunt') return 0
  return Math.min(1, Math.max(0, (elapsed - GHOST_HIT_TIME_MS) / PLAYER_DEATH_DURATION_MS))
}

/** A phase and where it stands on the monotonic clock, so that whatever moves can go on by itself. */
export interface PhaseTime {
  readonly phase: VodPhase
  readonly startedAt: number
  /** Set while the app is away: time then stands still. */
  readonly pausedAt: number | null
}

/** After a result, as that left the scene. */
export const afterResult = ({ startedAt, pausedAt }: PhaseTime): PhaseTime => ({
  phase: 'result',
  startedAt: startedAt - RESULT_DURATION_MS,
  pausedAt,
})

export const phaseElapsed = ({ phase, startedAt, pausedAt }: PhaseTime, now: number): number =>
  // Players who were there before stand at their places while others are awaited.
  phase === 'joining' ? JOINING_DURATION_MS : Math.min(durations[phase], Math.max(0, (pausedAt ?? now) - startedAt))
