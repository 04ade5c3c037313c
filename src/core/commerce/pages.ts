import { LAST_OFFSET, PAGE_SIZE } from '#/core/read/offsetPage'
import type { LifestyleApi } from '#/core/session/lifestyle'
import { id, rowOf, type RecordId, type Row } from './values'

export type Request = LifestyleApi['request']

export interface RowPage {
  readonly rows: Row[]
  readonly total: number
  readonly offset: 0
  /** How many rows were asked for; more can be loaded while it is below `total`. */
  readonly limit: number
}

const readPage = (reply: unknown) => {
  const { rows, limit, total } = rowOf(reply)
  if (!Array.isArray(rows) || limit !== PAGE_SIZE) throw new Error('列表信息暂不可用，请重新加载。')
  return { rows: rows.map(rowOf), total: Number(total) }
}

/** Reads the first pages of a list one after another and joins them; a row that moved between two pages comes once. */
export const readPages = async (request: Request, code: string, data: Row = {}, pages = 1): Promise<RowPage> => {
  const rows: Row[] = []
  let total = 0
  for (let page = 0; page < pages; page++) {
    const read = readPage(await request(code, { ...data, offset: page * PAGE_SIZE }))
    rows.push(...read.rows)
    total = read.total
    if (read.rows.length < PAGE_SIZE || rows.length >= total) break
  }
  const unique = new Map(rows.map(row => [id(row.id), row]))
  return { rows: [...unique.values()], total, offset: 0, limit: pages * PAGE_SIZE }
}

/** Looks up one row of a list that has no lookup of its own. */
export const findRow = async (request: Request, code: string, field: string, wanted: RecordId) => {
  for (let offset = 0; offset <= LAST_OFFSET; offset += PAGE_SIZE) {
    const { rows, total } = rowOf(await request(code, { offset }))
    const page = Array.isArray(rows) ? rows.map(rowOf) : []
    const found = page.find(row => row[field] != null && id(row[field]) === wanted)
    if (found) return found
    if (page.length < PAGE_SIZE || offset + page.length >= Number(total)) return undefined
  }
  return undefined
}
