type Row = Record<string, unknown>

const isPlain = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype

/** The new value, with the old one's objects wherever both say the same: what shows them is not drawn again. */
export const keepEqual = <T>(old: unknown, next: T): T => {
  const areLists = Array.isArray(old) && Array.isArray(next)
  if (!areLists && !(isPlain(old) && isPlain(next))) return next
  const [before, after] = [old, next] as [Row, Row]
  const keys = Object.keys(after)
  const kept = keys.map(key => keepEqual(before[key], after[key]))
  if (keys.length === Object.keys(before).length && keys.every((key, place) => Object.is(kept[place], before[key]))) {
    return old as T
  }
  return (areLists ? kept : Object.fromEntries(keys.map((key, place) => [key, kept[place]]))) as T
}
