import { advanceOf, raceGlyphs } from './glyphPage'

const { characters, columns, em, cell, reach } = raceGlyphs
const known = Array.from(characters)
const rows = Math.ceil(known.length / columns)

interface Letter {
  /** In parts of the text's size, from the line's left end. */
  centre: number
  /** Corners on the page of letters. */
  uvs: Float32Array
}

const uvsOf = (place: number) => {
  const left = (place % columns) / columns
  const top = Math.floor(place / columns) / rows
  const [right, bottom] = [left + 1 / columns, top + 1 / rows]
  return Float32Array.of(left, top, right, top, right, bottom, left, bottom)
}

/** One line of text: how long it is for its size, and where its letters stand. */
export const layLine = (text: string) => {
  let length = 0
  const letters = Array.from(text).flatMap((character): Letter[] => {
    const advance = advanceOf(character)
    const centre = length + advance / 2
    length += advance
    if (!character.trim()) return []
    const place = known.indexOf(character)
    if (place < 0) throw new Error(`The page of letters has no ${character}`)
    return [{ centre, uvs: uvsOf(place) }]
  })
  return { letters, length }
}

/** The side of a letter's cell for its size. */
export const CELL = cell / em

/** A way on the surface as a part of the field of distances, for a text of this size. */
export const fieldPart = (way: number, size: number) => (way * em) / size / (2 * reach)
/** No rim can be wider than the field tells. */
export const WIDEST_RIM = (reach - 1) / (2 * reach)
