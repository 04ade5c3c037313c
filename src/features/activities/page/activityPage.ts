import { CODES } from '#/core/backend/commands/codes'
import { rememberEntry } from '#/core/commerce/entryRoutes'
import { type FlashActivity, flashActivity } from '#/core/commerce/flashActivity'
import { id, items, type RecordId, type Row, rowOf } from '#/core/commerce/values'
import type { LifestyleApi } from '#/core/session/lifestyle'

import { type CloudActivity, cloudActivity } from '../cloud/cloudActivity'

export type ActivityKind = 'CLOUD' | 'FLASH'

export interface ActivityPageData {
  readonly activity: Row
  readonly cloud?: CloudActivity
  readonly flash?: FlashActivity
}

type Api = Pick<LifestyleApi, 'request' | 'sessionKey'>

const loadCloud = async ({ request, sessionKey }: Api, activity: Row, userId?: RecordId) => {
  const roundIds = items(activity).flatMap(item => {
    const { group_id: roundId } = rowOf(item)
    return roundId == null ? [] : [id(roundId)]
  })
  const rounds = await Promise.all([...new Set(roundIds)].map(roundId => request(CODES.purchaseRound, { id: roundId })))
  const cloud = cloudActivity(activity, new Map(rounds.map(round => [id(rowOf(round).id), round])), userId)
  for (const { entryId, round, id: itemId, name, image } of cloud.products) {
    if (!entryId || !round) continue
    rememberEntry(sessionKey, entryId, { groupId: round.id, itemId, productName: name, image: image.uri })
  }
  return cloud
}

/** One activity with everything that its page shows. */
export const loadActivity = async (
  api: Api,
  kind: ActivityKind,
  activityId: RecordId,
  userId?: RecordId,
): Promise<ActivityPageData> => {
  const activity = rowOf(await api.request(CODES.activity, { id: activityId }))
  if (activity.kind !== kind) throw new Error('活动信息已变更，请返回商城重新进入。')
  return kind === 'CLOUD'
    ? { activity, cloud: await loadCloud(api, activity, userId) }
    : { activity, flash: flashActivity(activity) }
}

const SLACK_MS = 30
const LONGEST_TIMER_MS = 2 ** 31 - 1

/** How long until the activity's next phase has surely begun at the server; undefined when none is to come. */
export const untilNextPhase = ({ cloud, flash }: ActivityPageData): number | undefined => {
  const now = (cloud ?? flash)?.serverTime ?? NaN
  const boundaries = cloud ? [cloud.opensAt, cloud.endsAt] : [flash?.countdownAt, flash?.startsAt, flash?.endsAt]
  const next = Math.min(...boundaries.map(time => (typeof time === 'number' && time > now ? time : Infinity)))
  return next < Infinity ? Math.min(next - now + SLACK_MS, LONGEST_TIMER_MS) : undefined
}
