import { beijingClock, beijingDay, beijingMidnight, DAY_MS } from '#/core/time/beijing'

const WEEK_MS = 7 * DAY_MS

/** Game weeks begin on Monday at midnight in Beijing. */
export const gameWeekStart = (ms: number): number =>
  beijingMidnight(beijingDay(ms) - ((beijingClock(ms).weekday + 6) % 7))

export const nextGameWeek = (ms: number): number => gameWeekStart(ms) + WEEK_MS
