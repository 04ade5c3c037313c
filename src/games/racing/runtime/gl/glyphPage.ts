/**
 * The page of letters with which the stage writes, since a GL surface knows no fonts. Each has a square cell; what is stored
 * is the distance to its edge, so one page serves every size, colour and rim.
 */
export const raceGlyphs = {
  characters: '0123456789第名加减速道具',
  columns: 6,
  /** Pixels of a cell, and of the letter's size in it. */
  cell: 72,
  em: 52,
  /** The largest distance that is told, in pixels. */
  reach: 8,
}

const DIGIT_ADVANCE = 0.62

/** How far a letter moves the next one, in parts of its size. */
export const advanceOf = (character: string) => (/\d/.test(character) ? DIGIT_ADVANCE : 1)
