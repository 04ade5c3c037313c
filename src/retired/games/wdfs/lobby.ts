/*
 * Turns a lobby reply or push into what the screen shows, and reads a user's GEM balance. Parsing
 * gives either the stakes on offer or the match to return to, and lobbyView derives phase,
 * selection and message from that. Stakes are brought to one form while parsing, which is why
 * duplicates and the chosen stake can be found by comparing texts. A reply that can't be read
 * throws, while a push goes through the same parser but yields null.
 */
import { isRecord } from '#/core/read/fields'
import type { WalletRecord } from '#/core/session/types'

const STAKE = /^(\d{1,16})(?:\.(\d{1,18}))?$/
const STATUS_LABELS = { MATCHING: '匹配中', STARTED: '比赛中', FINISHED: '已结算' } as const
type RestoredStatus = keyof typeof STATUS_LABELS

export type WdfsLobby = { status: 'READY'; stakes: string[] } | { status: RestoredStatus; matchId: string }

export interface WdfsLobbyView {
  phase: 'loading' | 'ready' | 'restored'
  stakes: string[]
  selectedStake: string | null
  message: string
}

export const WDFS_ENTER = {
  code: '004001',
  data: { gameId: 13, gameCode: 'WDFS', requestReason: 'page_enter' },
} as const

export const WDFS_LOBBY_LOADING: WdfsLobbyView = {
  phase: 'loading',
  stakes: [],
  selectedStake: null,
  message: '正在读取宝石场次…',
}

const withFraction = (whole: string, fraction = '') => {
  // Zeros at the end carry no value: '50' becomes '5', and '00' leaves nothing, so the point goes
  // too.
  const kept = fraction.replace(/0+$/, '')
  return kept ? `${whole}.${kept}` : whole
}

/** A stake in the one form in which equal stakes are equal texts. */
export const stakeText = (value: unknown): string => {
  // A number is read through its text form, so one large enough to print with an exponent, such as
  // 1e21, fails the pattern.
  const text = typeof value === 'string' || typeof value === 'number' ? String(value) : ''
  const [, whole, fraction] = STAKE.exec(text) ?? []
  // The second test refuses zero in any spelling, such as '0.00', which the pattern alone would
  // let through.
  if (whole === undefined || !/[1-9]/.test(text)) throw new Error('宝石场次格式不正确')
  // '007.50' becomes '7.5'. The lookahead spares the last digit, so '00.5' becomes '0.5' and
  // doesn't lose its whole part.
  return withFraction(whole.replace(/^0+(?=\d)/, ''), fraction)
}

const isRestored = (status: unknown): status is RestoredStatus =>
  typeof status === 'string' && Object.hasOwn(STATUS_LABELS, status)

/** The stakes on offer, or the match that the user is already in. */
export const parseWdfsLobbyResponse = (reply: unknown): WdfsLobby => {
  if (!isRecord(reply) || (reply.gameCode !== undefined && reply.gameCode !== 'WDFS')) {
    throw new Error('大厅响应格式不正确')
  }
  const { status, matchId, config } = reply
  if (status !== 'READY') {
    if (isRestored(status) && typeof matchId === 'string' && matchId) return { status, matchId }
    throw new Error('暂时无法读取大厅，请重试')
  }
  // A configuration for another number of players counts as offering nothing, and the length check
  // below then refuses it.
  const offered = isRecord(config) && config.playerCount === 4 && Array.isArray(config.stakes) ? config.stakes : []
  if (offered.length < 1 || offered.length > 32) throw new Error('大厅场次配置不完整，请重试')
  const stakes = offered.map(stakeText)
  if (new Set(stakes).size < stakes.length) throw new Error('大厅场次配置重复，请重试')
  return { status, stakes }
}

export const lobbyView = (lobby: WdfsLobby, chosen?: string | null): WdfsLobbyView => {
  if (lobby.status !== 'READY') {
    const message = `已有${STATUS_LABELS[lobby.status]}的对局，等待对战功能开放`
    return { phase: 'restored', stakes: [], selectedStake: null, message }
  }
  const { stakes } = lobby
  // The earlier choice holds only while it is still on offer; otherwise the first stake is
  // selected.
  const selectedStake = stakes.find(stake => stake === chosen) ?? stakes[0] ?? null
  return { phase: 'ready', stakes, selectedStake, message: '匹配暂未开放' }
}

export const wdfsGemBalance = (wallets: readonly WalletRecord[], userId: number): string | null => {
  const gems = wallets.find(row => row.assetCode === 'GEM' && row.userId === userId)
  // Null means that the user has no GEM wallet or that its balance is no plain decimal. A balance
  // of zero gives '0', so the two can be told apart.
  const [, whole, fraction] = /^(\d+)(?:\.(\d+))?$/.exec(gems?.available ?? '') ?? []
  return whole === undefined ? null : withFraction(whole, fraction)
}

/** The lobby that a push brings for this user; null for anybody else's and for a public race. */
export const ownWdfsLobbyPush = (push: Record<string, unknown>, userId: number): WdfsLobby | null => {
  if (push.userId !== userId || (isRecord(push.snapshot) && push.snapshot.mode === 'PUBLIC')) return null
  try {
    return parseWdfsLobbyResponse(push)
  } catch {
    // A push that can't be read leaves the lobby as it is.
    return null
  }
}
