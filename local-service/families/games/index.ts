import { arena } from './arena'
import { escape } from './escape'
import { racing } from './racing'
import { rankings } from './ranking'

/** The live games; the rankings come first, since every game counts its rounds there. */
export const games = [rankings, escape, arena, racing]
