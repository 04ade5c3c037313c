/*
 * Checks the server's promotion replies and turns them into typed values. Each exported reader
 * opens the untyped reply with `open`, which decides the error for a bad field, and then builds
 * its result from the small row readers. The exported types are derived from those readers, so a
 * changed reader changes the type for every screen that uses it. Amounts stay text from end to
 * end.
 */
import type { AmountText } from '#/core/backend/walletAmounts'
import { type Fields, fields } from '#/core/read/fields'
import { LAST_OFFSET } from '#/core/read/offsetPage'
import { readTeamCounts } from '#/core/session/profile/teamCounts'

import {
  incompletePromotion,
  invalidFriend,
  type PromotionAsset,
  promotionAssets,
  promotionKinds,
  type PromotionSource,
  promotionSources,
  serverInstant,
  validPromotionDate,
} from './filters'

/**
 * Plain decimal text without a sign or exponent, with at most 18 decimals: "0" and "12.5" pass,
 * while "-1", ".5", "1." and "1e3" don't.
 */
const AMOUNT = /^\d+(\.\d{1,18})?$/

/** An id tells its own failure, since the user can do something about it. */
const open = (reply: unknown) =>
  fields(reply, field => (/(^|\.)id$/.test(field) ? invalidFriend() : incompletePromotion()))

/**
 * A missing key and an explicit null count as the same. False, 0 and an empty text are present.
 */
const absent = (row: Fields, name: string) => row.record[name] === undefined || row.record[name] === null
/**
 * Optional covers absence and nothing more: a value that is present still goes through `row.text`.
 * `optionalObject` works the same way with its reader.
 */
const optionalText = (row: Fields, name: string) => (absent(row, name) ? null : row.text(name))
const optionalObject = <T>(row: Fields, name: string, read: (row: Fields) => T) =>
  absent(row, name) ? null : row.object(name, read)
/**
 * 1 is a direct friend, 2 a friend of a friend.
 */
const depthOf = (row: Fields) => row.oneOf('depth', [1, 2])

/**
 * Read from every kind of reply here. Both texts are checked but handed on unchanged, so a caller
 * that needs the instant has to parse `serverTime` again. The business date belongs to the one
 * accepted time zone and can differ from the UTC date: 16:05 UTC is already 00:05 of the next day
 * in Shanghai.
 */
const readClock = (row: Fields) => {
  const serverTime = row.text('serverTime')
  if (Number.isNaN(serverInstant({ serverTime }))) row.fail('serverTime')
  const businessDate = row.text('businessDate')
  if (!validPromotionDate(businessDate)) row.fail('businessDate')
  return { serverTime, businessDate, timezone: row.oneOf('timezone', ['Asia/Shanghai']) }
}

/**
 * Serves both the member's own tier and the list of all tiers in the overview.
 */
const readTier = (row: Fields) => ({
  level: row.integer('level'),
  name: row.text('name'),
  directRequired: row.integer('directRequired'),
  indirectRequired: row.integer('indirectRequired'),
  teamPercent: row.integer('teamPercent'),
})

/**
 * `active` and `effective` are separate flags and neither is derived from the other. The badge in
 * the team list goes by `effective`.
 */
const readMember = (row: Fields) => ({
  active: row.boolean('active'),
  effective: row.boolean('effective'),
  characterLevel: row.integer('characterLevel'),
  tier: row.object('tier', readTier),
})

/**
 * The remaining numbers are the server's and aren't worked out from required and current, nor
 * compared with them.
 */
const readProgress = (row: Fields) => ({
  nextName: row.text('nextName'),
  directCurrent: row.integer('directCurrent'),
  directRequired: row.integer('directRequired'),
  directRemaining: row.integer('directRemaining'),
  indirectCurrent: row.integer('indirectCurrent'),
  indirectRequired: row.integer('indirectRequired'),
  indirectRemaining: row.integer('indirectRemaining'),
  selfEffective: row.boolean('selfEffective'),
})

const readCounts = (row: Fields) => {
  // The shared reader takes the raw record and reports failure by its result instead of throwing.
  // The throw below turns that into the same error as any other incomplete reply.
  const counts = readTeamCounts(row.record)
  if (!counts) throw incompletePromotion()
  return {
    ...counts,
    directEffective: row.integer('directEffective'),
    indirectEffective: row.integer('indirectEffective'),
  }
}

/**
 * The asset list drives the reading: an asset added there is expected in every block from then on.
 * `Object.fromEntries` forgets the key names, hence the cast. The amounts aren't made numbers
 * because a JavaScript number can't hold 18 decimals exactly.
 */
const readAssets = (row: Fields) =>
  Object.fromEntries(promotionAssets.map(asset => [asset, row.matching(asset, AMOUNT)])) as Record<
    PromotionAsset,
    AmountText
  >

/**
 * Totals per asset, and the same again for each source. The sum of the sources isn't checked
 * against `assets`.
 */
const readBlock = (row: Fields) => ({
  assets: row.object('assets', readAssets),
  bySource: row.object(
    'bySource',
    sources =>
      Object.fromEntries(promotionSources.map(source => [source, sources.object(source, readAssets)])) as Record<
        PromotionSource,
        PromotionAssetAmounts
      >,
  ),
})

const readIncome = (row: Fields) => ({
  today: row.object('today', readBlock),
  yesterday: row.object('yesterday', readBlock),
  cumulative: row.object('cumulative', readBlock),
})

/**
 * Nested users come with camelCase keys, while `readFriend` finds the same facts under `user_no`
 * and `avatar_url`. Both give the same names to the screens, but the readers can't stand in for
 * each other.
 */
const readUser = (row: Fields) => ({
  id: row.id('id'),
  userNo: row.text('userNo'),
  nickname: row.text('nickname'),
  avatarUrl: optionalText(row, 'avatarUrl'),
})

const readFriend = (row: Fields) => ({
  id: row.id('id'),
  userNo: row.text('user_no'),
  nickname: row.text('nickname'),
  avatarUrl: optionalText(row, 'avatar_url'),
  registeredAt: row.text('registered_at'),
  depth: depthOf(row),
  member: row.object('member', readMember),
  claimStatus: row.object('claimStatus', claim => ({
    claimedToday: claim.boolean('claimedToday'),
    claimedYesterday: claim.boolean('claimedYesterday'),
  })),
  inviter: optionalObject(row, 'inviter', readUser),
  contribution: row.object('contribution', readIncome),
})

/** What the reward was paid for; each source tells something else. */
const readBusiness = (row: Fields, source: PromotionSource) => {
  // The part common to all sources; either field may be null.
  const product = { name: optionalText(row, 'name'), imageUrl: optionalText(row, 'imageUrl') }
  // `source` is put into each result, so checking it tells TypeScript which of the other fields
  // exist, such as `dayNo` for a blind box or `won` for an AI purchase.
  switch (source) {
    case 'MOVEMENT':
      return { ...product, source, businessDate: row.text('businessDate') }
    case 'BLIND_BOX':
      return { ...product, source, dayNo: row.integer('dayNo'), totalDays: row.integer('totalDays') }
    case 'AI':
      return { ...product, source, sequence: row.id('sequence'), won: row.boolean('won') }
  }
}

const readReward = (row: Fields) => {
  // Read before the rest, because it decides which fields `businessInfo` has to carry.
  const sourceType = row.oneOf('source_type', promotionSources)
  return {
    id: row.id('id'),
    amount: row.matching('amount', AMOUNT),
    asset: row.oneOf('asset_code', promotionAssets),
    kind: row.oneOf('kind', promotionKinds),
    sourceName: row.text('sourceName'),
    kindName: row.text('kindName'),
    assetName: row.text('assetName'),
    createdAt: row.text('created_at'),
    sourceUser: optionalObject(row, 'sourceUser', user => ({
      ...readUser(user),
      depth: absent(user, 'depth') ? null : depthOf(user),
    })),
    business: row.object('businessInfo', business => readBusiness(business, sourceType)),
    calculation: row.object('calculation', ({ text }) => text('description')),
  }
}

/**
 * Shared by the team and reward lists; `readRow` supplies what differs. The reader accepts a limit
 * from 1 to 50 and an offset from 0 to `LAST_OFFSET`.
 */
const readPage = <Row>(page: Fields, readRow: (row: Fields) => Row) => {
  const limit = page.integer('limit', 1, 50)
  const rows = page.list('rows', readRow)
  // A page may be short but never longer than its own limit: with limit 20, 20 rows pass and 21
  // fail the whole reply.
  if (rows.length > limit) page.fail('rows')
  return {
    ...readClock(page),
    rows,
    limit,
    offset: page.integer('offset', 0, LAST_OFFSET),
    total: page.integer('total'),
    hasMore: page.boolean('hasMore'),
  }
}

/**
 * `upgradeProgress` can be null, and the screen passes that on to the membership card as it is.
 */
export const readPromotionOverview = (reply: unknown) => {
  const overview = open(reply)
  return {
    ...readClock(overview),
    inviteCode: overview.filledText('inviteCode'),
    member: overview.object('member', readMember),
    tiers: overview.list('tiers', readTier),
    teamCounts: overview.object('teamCounts', readCounts),
    income: overview.object('income', readIncome),
    upgradeProgress: overview.nullable('upgradeProgress', name => overview.object(name, readProgress)),
  }
}

/**
 * `total` from the page is the size of the list as filtered, which the screen shows as the search
 * result. `counts` is a separate summary with its effective and ineffective shares.
 */
export const readPromotionTeam = (reply: unknown) => {
  const page = open(reply)
  return {
    ...readPage(page, readFriend),
    counts: page.object('counts', counts => ({
      total: counts.integer('total'),
      effective: counts.integer('effective'),
      ineffective: counts.integer('ineffective'),
    })),
  }
}

/**
 * `totals` has the shape of an income block: per asset, then per source.
 */
export const readPromotionRewards = (reply: unknown) => {
  const page = open(reply)
  return { ...readPage(page, readReward), totals: page.object('totals', readBlock) }
}

/**
 * Income is split by where it arose, into self, team and all, and each part again holds the three
 * periods.
 */
export const readPromotionFriend = (reply: unknown) => {
  const detail = open(reply)
  return {
    ...readClock(detail),
    friend: detail.object('friend', readFriend),
    teamCounts: detail.object('teamCounts', readCounts),
    income: detail.object('income', income => ({
      self: income.object('self', readIncome),
      team: income.object('team', readIncome),
      all: income.object('all', readIncome),
    })),
  }
}

/**
 * Derived, not written by hand: to add a field, add it to the reader and the type follows.
 */
export type MemberTier = ReturnType<typeof readTier>
export type PromotionMember = ReturnType<typeof readMember>
export type UpgradeProgress = ReturnType<typeof readProgress>
export type PromotionAssetAmounts = ReturnType<typeof readAssets>
export type PromotionIncomeBlock = ReturnType<typeof readBlock>
export type PromotionIncome = ReturnType<typeof readIncome>
export type PromotionFriend = ReturnType<typeof readFriend>
export type PromotionReward = ReturnType<typeof readReward>
export type PromotionOverview = ReturnType<typeof readPromotionOverview>
export type PromotionTeamPage = ReturnType<typeof readPromotionTeam>
export type PromotionRewardPage = ReturnType<typeof readPromotionRewards>
export type PromotionFriendDetail = ReturnType<typeof readPromotionFriend>
/** What the pager needs to know of any page. */
export type PromotionPage = Pick<PromotionTeamPage, 'offset' | 'limit' | 'hasMore' | 'total'> & {
  /**
   * The pager needs just the number of rows, so `unknown` lets pages of any row type fit.
   */
  rows: readonly unknown[]
}
