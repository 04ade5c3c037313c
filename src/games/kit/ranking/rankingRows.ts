import type { GameWeeklyRanking, WeeklyRankingRow } from './weeklyRanking'

/** A player as the ranking screen shows one. */
export interface GameRankingRow {
  rankNo: number
  userId: string
  name: string
  avatarUri?: string | null
  /** The score. */
  amount: string
  isMe: boolean
  rewardAmount?: string
  ratePercent?: string
}

const text = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

const toRow = (row: WeeklyRankingRow): GameRankingRow => {
  const userId = text(row.userId)
  const { rankNo, rewardAmount, ratePercent } = row
  return {
    rankNo,
    userId,
    name: text(row.nickname).trim() || `用户${userId.slice(-4)}`,
    avatarUri: text(row.avatarUrl) || null,
    amount: text(row.totalBet) || '0',
    isMe: row.isMe === true,
    rewardAmount,
    ratePercent,
  }
}

/** Every game shows the rows of its ranking in this form. */
export const mapVodRanking = (reply: Pick<GameWeeklyRanking, 'ranking' | 'myRanking'> | null | undefined) => ({
  ranking: (reply?.ranking ?? []).map(toRow),
  myRanking: reply?.myRanking ? toRow(reply.myRanking) : null,
})
