/** In which tables list the rooms. */
export const ROOM_ORDER = [7, 6, 5, 4, 3, 0, 1, 2] as const
