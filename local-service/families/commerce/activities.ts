/*
 * Derives an activity's state from its times and the current clock, and shapes it as a list row
 * or, with more fields, as a full view.
 */
import { isoTime, type Clock } from '../../kit'

/** A cloud purchase or one session of a flash sale; times are epoch milliseconds. */
export interface Activity {
  readonly id: bigint
  readonly title: string
  readonly startsAt: number
  readonly endsAt: number
}

/**
 * The start belongs to the open time and the end does not: from 100 to 200, the activity is open
 * at 100 and ended at 200.
 */
export const stateOf = ({ startsAt, endsAt }: Activity, now: number) =>
  now < startsAt ? 'UPCOMING' : now < endsAt ? 'OPEN' : 'ENDED'

export const showActivityRow = (activity: Activity, clock: Clock) => ({
  id: activity.id,
  title: activity.title,
  state: stateOf(activity, clock.now()),
  starts_at: isoTime(activity.startsAt),
  startsAt: isoTime(activity.startsAt),
})

export const showActivity = (activity: Activity, kind: 'CLOUD' | 'FLASH', clock: Clock) => ({
  ...showActivityRow(activity, clock),
  kind,
  ends_at: isoTime(activity.endsAt),
  endsAt: isoTime(activity.endsAt),
  serverTime: clock.iso(),
})
