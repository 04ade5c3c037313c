/*
 * Turns the loosely typed rows of a reply into the records that the cards show.
 * readMovementRecords checks the reply, picks the builder for the kind from `recordOf` and makes
 * the keys unique. The transfer builder leans on movementTransferParty for direction and
 * counterpart, which in turn set the heading and the sign.
 */
import type { AmountText } from '#/core/backend/walletAmounts'
import { type LooseRow as Row, looseRows, looseText as text } from '#/core/read/looseRows'
import type { DisplayAsset } from '#/ui/amount/displayAsset'
import { displayDate } from '#/ui/text/displayDate'

import { transferAssets } from '../transfer/transferAssets'
import { readTransferUser, type TransferUser } from '../ledger/transferUser'

/**
 * The pager steps by this number and takes a page of exactly this length as a sign of more. The
 * request carries no page size, so shorter pages from the server would end the paging early.
 */
export const RECORDS_PAGE_SIZE = 50
export const MOVEMENT_RECORD_TABS = [
  { value: 'transfers', label: '转赠收发' },
  { value: 'claims', label: '股权领取' },
  { value: 'contributions', label: '永久投入' },
  { value: 'dividends', label: '糖果分红' },
] as const

export type MovementRecordKind = (typeof MOVEMENT_RECORD_TABS)[number]['value']

/** What one card shows. */
export interface MovementRecord {
  /**
   * Unique within one reply once readMovementRecords has gone over it; the builders alone don't
   * ensure that.
   */
  key: string
  heading: string
  asset: DisplayAsset
  /** With its sign; none when the server named no amount. */
  amount: AmountText | null
  detail?: string
  date?: string
  status: string
  party?: TransferUser | null
  outgoing?: boolean
}

/**
 * A value without text gives null, not a lone sign: '2.6' with '+' becomes '+2.6', undefined
 * becomes null.
 */
const signed = (sign: '+' | '\u2212' | '', value: unknown) => (text(value) ? `${sign}${text(value)}` : null)

/** The direction of a transfer and who stands on its other side. */
export const movementTransferParty = (row: Row, userId: unknown): { out: boolean; user: TransferUser | null } => {
  // The null check matters: a missing sender id and a missing user id would otherwise compare as
  // equal and make the transfer outgoing.
  const isOwn = userId != null && text(row.sender_id) === text(userId)
  // The server's direction goes first, and the ids decide only when it is neither IN nor OUT.
  // Sender 42 seen by user 42 is then outgoing, seen by user 7 incoming.
  const out = row.direction === 'OUT' || (row.direction !== 'IN' && isOwn)
  // The other side is the receiver of an outgoing transfer and the sender of an incoming one; the
  // role is also the prefix of the row's field names.
  const role = out ? 'receiver' : 'sender'
  const user = readTransferUser({
    userId: row[`${role}_id`],
    userNo: row[`${role}_user_no`],
    nickname: row[`${role}_nickname`],
    avatarUrl: row[`${role}_avatar_url`],
  })
  return { out, user }
}

const recordOf = {
  claims: (row: Row): MovementRecord => ({
    key: text(row.claim_date),
    heading: displayDate(text(row.claimed_at)),
    asset: 'equity',
    amount: signed('+', row.reward),
    detail: `Lv.${text(row.level)} · ${text(row.steps)} 步`,
    status: '已入账',
  }),
  contributions: (row: Row): MovementRecord => ({
    key: text(row.id),
    heading: displayDate(text(row.created_at)),
    asset: 'equity',
    amount: signed('\u2212', row.amount),
    status: '已完成',
  }),
  dividends: (row: Row): MovementRecord => {
    // The credit time settles three things at once: without it the amount has no plus sign, the
    // date is absent and the status says the dividend is still to come.
    const date = text(row.credited_at) || undefined
    return {
      key: `${text(row.release_date)}:${text(row.user_id)}`,
      heading: text(row.release_date),
      asset: 'candy',
      amount: signed(date ? '+' : '', row.candy_amount),
      detail: `结算份额 ${text(row.equity_snapshot)} 股权`,
      date,
      status: date ? '已到账' : '待到账',
    }
  },
  transfers: (row: Row, userId: unknown): MovementRecord => {
    const { out, user } = movementTransferParty(row, userId)
    // Any code but GOLD falls to CANDY here, which holds because readMovementRecords has already
    // refused other codes.
    const { label, asset } = row.asset_code === 'GOLD' ? transferAssets.GOLD : transferAssets.CANDY
    return {
      key: text(row.id),
      heading: `${out ? '转出' : '收到'}${label}`,
      asset,
      amount: signed(out ? '\u2212' : '+', row.amount),
      date: text(row.created_at),
      status: '已完成',
      party: user,
      outgoing: out,
    }
  },
} satisfies Record<MovementRecordKind, (row: Row, userId: unknown) => MovementRecord>

/** Rows are shown as they were sent; what one lacks stays empty. */
export const readMovementRecords = (kind: MovementRecordKind, reply: unknown, userId?: unknown): MovementRecord[] => {
  const rows = looseRows(reply)
  // A wrong asset would put a wrong label on an amount, so a single unknown or missing code fails
  // the whole page.
  if (kind === 'transfers' && rows.some(({ asset_code }) => asset_code !== 'CANDY' && asset_code !== 'GOLD')) {
    throw new Error('收发记录的币种暂未同步完整，请刷新后重试。')
  }
  const taken = new Set<string>()
  return rows.map((row, place) => {
    const record = recordOf[kind](row, userId)
    // React needs distinct keys among the cards. A record with an empty or repeated key is named
    // by its place: if rows 0 and 1 both have key '5', the second becomes 'row 1'.
    const key = record.key && !taken.has(record.key) ? record.key : `row ${place}`
    taken.add(key)
    return { ...record, key }
  })
}
