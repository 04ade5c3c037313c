import { CODES } from '#/core/backend/commands/codes'
import { codedError } from '#/core/journal/codedError'
import { fields, idText, isRecord, isWhole } from '#/core/read/fields'
import type { LifestyleApi } from '#/core/session/lifestyle'
import { parseInstant } from '#/core/time/instant'

/** Into the receiver's stock, or for the receiver's own activation only. */
type CodeDelivery = 'INVENTORY' | 'PERSONAL'
export const codeDeliveries = ['INVENTORY', 'PERSONAL'] as const

export const codeDeliveryLabel = (delivery: unknown) => (delivery === 'INVENTORY' ? '转入库存' : '普通转出')

export type ActivationPage = 'activation-codes' | 'activation-transfer' | 'activation-records'
type RecordDirection = 'ALL' | 'IN' | 'OUT'

/** What a page shows of its lists. */
export interface CodeSelection {
  tab: 'personal' | 'stock'
  direction: RecordDirection
  offset: number
}

export const initialCodeSelection: Readonly<CodeSelection> = { tab: 'personal', direction: 'ALL', offset: 0 }

export const CODE_PAGE_SIZE = 50
export interface ActivationCode {
  id: string
  code: string
  used: boolean
  /** When it was used, or made while it is unused. */
  date: string | undefined
}

export interface CodeStock {
  stockCount: number
  personalUnusedCount: number
  personalUsedCount: number
  codes: ActivationCode[]
  total: number
}

export interface CodeOwner {
  userNo: string
  /** The account may not give codes to others. */
  transferDisabled: boolean
}

interface TransferRecord {
  id: string
  incoming: boolean
  quantity: number
  delivery: string
  /** At the other end. */
  nickname: string
  userNo: string
  date: string | undefined
}

export interface CodePageData {
  stock?: CodeStock
  personal?: ActivationCode[]
  owner?: CodeOwner
  /** Whether the user's partner is awake. */
  activated?: boolean
  records?: { rows: TransferRecord[]; total: number }
}

// Lists of codes show what is there: a row without a date is still the user's code.
const text = (value: unknown) => (typeof value === 'string' ? value : '')
const count = (value: unknown) => (isWhole(value) ? value : 0)
const rowsOf = (value: unknown) => (Array.isArray(value) ? value.filter(isRecord) : [])
const optional = (value: unknown) => text(value) || undefined

const readCode = (row: Record<string, unknown>): ActivationCode => {
  const used = row.status === 'USED'
  return {
    id: String(row.id),
    code: text(row.code),
    used,
    date: (used && optional(row.used_at)) || optional(row.created_at),
  }
}

const readStock = (reply: unknown): CodeStock => {
  const row = isRecord(reply) ? reply : {}
  return {
    stockCount: count(row.stockCount),
    personalUnusedCount: count(row.personalUnusedCount),
    personalUsedCount: count(row.personalUsedCount),
    codes: rowsOf(row.rows).map(readCode),
    total: count(row.total),
  }
}

const readRecord = (row: Record<string, unknown>): TransferRecord => {
  const incoming = row.direction === 'IN'
  const side = incoming ? 'sender' : 'receiver'
  return {
    id: String(row.id),
    incoming,
    quantity: count(row.quantity),
    delivery: text(row.delivery_type),
    nickname: text(row[`${side}_nickname`]),
    userNo: text(row[`${side}_user_no`]),
    date: optional(row.created_at),
  }
}

const readOwner = (snapshot: unknown) =>
  fields(snapshot, () => new Error('账户资料暂未同步完整，请刷新后重试。')).object('user', user => ({
    userNo: user.filledText('userNo'),
    transferDisabled: user.record.transferDisabled === true,
  }))

/** Reads what a page shows; one failing read fails the page. */
export const loadCodeData = async (
  { request }: Pick<LifestyleApi, 'request'>,
  page: ActivationPage,
  { tab, direction, offset }: CodeSelection,
): Promise<CodePageData> => {
  if (page === 'activation-records') {
    const reply = await request(CODES.activationTransfers, { direction, offset })
    const { rows, total } = isRecord(reply) ? reply : {}
    return { records: { rows: rowsOf(rows).map(readRecord), total: count(total) } }
  }
  const showsCodes = page === 'activation-codes'
  const [stock, personal, snapshot, home] = await Promise.all([
    request(CODES.activationStock, { offset: showsCodes && tab === 'stock' ? offset : 0 }),
    showsCodes && tab === 'personal' ? request(CODES.activationCodes, { offset }) : undefined,
    request(CODES.userSnapshot),
    showsCodes ? request(CODES.movementHome) : undefined,
  ])
  return {
    stock: readStock(stock),
    personal: personal === undefined ? undefined : rowsOf(personal).map(readCode),
    owner: readOwner(snapshot),
    activated: isRecord(home) && typeof home.activated === 'boolean' ? home.activated : undefined,
  }
}

/** The request of a transfer, as it is sent and journalled. */
export type CodeTransfer = {
  userNo: string
  quantity: number
  deliveryType: CodeDelivery
}

const withoutLeadingZeros = (userNo: string) => userNo.replace(/^0+/, '')

export interface TransferForm {
  receiver: string
  quantity: string
  delivery: CodeDelivery | ''
}

/** Turns what the user filled in into the request; the failure's message is for the user. */
export const validateCodeTransfer = (
  { receiver, quantity, delivery }: TransferForm,
  owner: CodeOwner,
  stockCount: number,
): CodeTransfer => {
  if (owner.transferDisabled) throw new Error('当前账户暂不支持转出激活码。')
  const userNo = receiver.trim()
  if (!/^\d{1,30}$/.test(userNo)) throw new Error('请输入正确的接收方用户编号。')
  if (withoutLeadingZeros(userNo) === withoutLeadingZeros(owner.userNo)) {
    throw new Error('不能向自己的账户转出激活码。')
  }
  if (!/^([1-9]\d{0,2}|1000)$/.test(quantity)) throw new Error('转出数量须为 1～1000 的整数。')
  if (Number(quantity) > stockCount) throw new Error('库存不足，请修改转出数量。')
  if (!delivery) throw new Error('请选择一种转出方式。')
  return { userNo, quantity: Number(quantity), deliveryType: delivery }
}

export interface CodeTransferReceipt extends CodeTransfer {
  nickname: string
  /** What is left to the sender. */
  stockCount: number
}

const unconfirmed = () => codedError('RESULT_UNKNOWN', '操作回执暂不完整，请使用原操作核对结果。')

const isTransferId = (id: unknown) => (typeof id === 'string' ? /^[1-9]\d*$/.test(id) : idText(id) !== null)

/** A reply confirms a transfer only when it names the same receiver, number and way. */
export const readCodeTransferReceipt = (request: Record<string, unknown>, reply: unknown): CodeTransferReceipt => {
  const receipt = fields(reply, unconfirmed)
  if (!isTransferId(receipt.record.transferId)) throw unconfirmed()
  if (Number.isNaN(parseInstant(receipt.text('transferredAt'), '+08:00'))) throw unconfirmed()
  const confirmed = {
    userNo: receipt.text('receiverUserNo'),
    quantity: receipt.integer('quantity'),
    deliveryType: receipt.oneOf('deliveryType', codeDeliveries),
  }
  const { userNo, quantity, deliveryType } = confirmed
  if (userNo !== request.userNo || quantity !== request.quantity || deliveryType !== request.deliveryType) {
    throw unconfirmed()
  }
  return { ...confirmed, nickname: text(receipt.record.receiverNickname), stockCount: receipt.integer('stockCount') }
}

/** Enough to tell a code in stock from the next one, and too little to use it. */
export const maskStockCode = (code: string) => {
  const shown = Math.max(0, Math.floor((code.length - 5) / 2))
  return `${code.slice(0, shown)}*****${code.slice(shown + 5)}`
}
