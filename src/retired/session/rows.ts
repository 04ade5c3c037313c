import type { ServerRecord } from '#/core/session/types'

/** The row in the place of its older copy, or first when it is new. */
export const withRow = (rows: readonly ServerRecord[], row: ServerRecord, key = 'id') =>
  rows.some(held => held[key] === row[key]) ? rows.map(held => (held[key] === row[key] ? row : held)) : [row, ...rows]
