/*
 * Writes commands to JSON and reads them back, with special treatment for the records command
 * alone. On the way in, its ids and cursors are quoted in the text before the final parse; on the
 * way out, the cursor is spliced in as bare digits.
 */
import { isRecord } from '#/core/read/fields'

// The records page of the box offer pages by ids beyond 2^53, so its ids and cursors keep every digit both ways.

const RECORDS = '004032'
const MAX_CURSOR = 9223372036854775807n
/**
 * Consumes whole string literals, so digits within a text are never taken for a member's value.
 */
const LITERAL_WITH_NUMBER = /("[^"\\]*(?:\\.[^"\\]*)*")(?:(\s*:\s*)(-?\d[\d.eE+-]*))?/g

const contractMessages: Record<string, string> = {
  UNSUPPORTED_BXXZ_RULE: '当前对局规则尚不受此客户端支持，请更新后恢复原局。',
  INVALID_ARGUMENT: '恶意收购请求参数不正确，请刷新后重试。',
}

export class BxxzContractError extends Error {
  override readonly name = 'BxxzContractError'

  constructor(
    readonly field: string,
    readonly code = 'INVALID_BXXZ_RESPONSE',
  ) {
    super(contractMessages[code] ?? '暂时无法读取恶意收购数据，请刷新恢复。')
  }
}

export const bxxzCursor = (value: unknown, field = 'cursor'): string => {
  // An unsafe number stays a number here and is refused below, since its digits may already be
  // wrong. Zero, signs and leading zeros are refused as well.
  const digits = Number.isSafeInteger(value) ? String(value) : value
  if (typeof digits === 'string' && /^[1-9]\d{0,95}$/.test(digits) && BigInt(digits) <= MAX_CURSOR) return digits
  throw new BxxzContractError(field)
}

const quoteIds = (text: string) =>
  text.replace(LITERAL_WITH_NUMBER, (all, key: string, colon?: string, number?: string) =>
    number && (key === '"id"' || key === '"nextCursor"') ? `${key}${colon}"${number}"` : all,
  )

export const decodeBxxzWireCommand = (text: string): unknown => {
  const command: unknown = JSON.parse(text)
  // The first parse only finds the code; its rounded ids are dropped.
  return isRecord(command) && command.code === RECORDS ? JSON.parse(quoteIds(text)) : command
}

/**
 * The json goes in unescaped: {"limit":20} with cursor 7 becomes {"limit":20,"cursor":7}.
 */
const appendMember = (record: object, name: string, json: string) => {
  const text = JSON.stringify(record)
  return `${text.slice(0, -1)}${text === '{}' ? '' : ','}"${name}":${json}}`
}

export const encodeBxxzWireCommand = (command: unknown): string => {
  if (!isRecord(command)) throw new BxxzContractError('command')
  if (command.code !== RECORDS) return JSON.stringify(command)
  const { data, ...envelope } = command
  if (!isRecord(data)) throw new BxxzContractError('records request')
  const { cursor, ...query } = data
  if (cursor == null) return JSON.stringify(command)
  return appendMember(envelope, 'data', appendMember(query, 'cursor', bxxzCursor(cursor)))
}
