import type { Fields } from './fields'

/** The service gives no page that begins further on. */
export const LAST_OFFSET = 1_000_000

/** How many rows the service gives at once. */
export const PAGE_SIZE = 50

/** A part of a list that the server gives by offset. */
export interface OffsetPage<Row> {
  readonly rows: readonly Row[]
  /** How many rows the whole list has. */
  readonly total: number
  readonly offset: number
  readonly limit: typeof PAGE_SIZE
}

export const readOffsetPage = <Row>(page: Fields, readRow: (row: Fields) => Row): OffsetPage<Row> => {
  const rows = page.list('rows', readRow)
  if (rows.length > PAGE_SIZE) page.fail('rows')
  return {
    rows,
    total: page.integer('total', rows.length),
    offset: page.integer('offset', 0, LAST_OFFSET),
    limit: page.oneOf('limit', [PAGE_SIZE]),
  }
}
