/** How many of the other players a game draws. */
export const GAME_OTHER_PLAYER_LIMITS = { riDedAziri: { perRoom: 20, total: 100 } } as const

/** On phones `localeCompare` costs too much for a full room, and each sorts by its own language. */
export const compareIds = (a: string, b: string) => Number(a > b) - Number(a < b)

interface Choice<Player> {
  participants: readonly Player[]
  getId: (player: Player) => string
  getRoom: (player: Player) => number
  roomCount: number
  maxPerRoom: number
  maxTotal: number
  /** Those drawn before keep their places, earliest first. */
  prioritizedIds?: readonly string[]
}

/** Every room shows its first player before any room shows its second. */
export const selectVisibleOtherPlayers = <Player>(choice: Choice<Player>): Player[] => {
  const { participants, getId, getRoom, roomCount, maxPerRoom, maxTotal, prioritizedIds = [] } = choice
  if (roomCount <= 0 || maxPerRoom <= 0 || maxTotal <= 0) return []
  const places = new Map(prioritizedIds.map((id, place) => [id, place]))
  const place = (player: Player) => places.get(getId(player)) ?? Infinity
  const byPlace = (a: Player, b: Player) =>
    place(a) === place(b) ? compareIds(getId(a), getId(b)) : place(a) - place(b)
  const rooms = Array.from({ length: roomCount }, (): Player[] => [])
  for (const player of participants) rooms[getRoom(player)]?.push(player)
  for (const room of rooms) room.sort(byPlace)

  const deepest = Math.min(maxPerRoom, Math.max(...rooms.map(room => room.length)))
  const rows = Array.from({ length: deepest }, (_, row) => rooms.flatMap(room => room.slice(row, row + 1)))
  return rows.flat().slice(0, maxTotal)
}
