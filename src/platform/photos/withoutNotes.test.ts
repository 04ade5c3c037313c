/*
 * Makes small pictures whose notes name a place, passes them through `withoutNotes`, and checks
 * that the name is gone while pixels, colour profile and orientation stay. Input of another or a
 * broken format has to throw.
 */
import sharp from 'sharp'

import { UnknownPicture, withoutNotes } from './withoutNotes'

const PLACE = 'Chaoyang 39.92N 116.44E'

/** Held sideways, with a place in every kind of note that the format knows. */
const takenAt = (format: 'jpeg' | 'png', orientation: number) =>
  sharp({ create: { width: 40, height: 24, channels: 3, background: 'red' } })
    .composite([{ input: { create: { width: 8, height: 8, channels: 3, background: 'blue' } }, left: 0, top: 0 }])
    .withIccProfile('p3')
    .withExif({ IFD0: { ImageDescription: PLACE }, IFD3: { GPSAreaInformation: PLACE } })
    .withXmp(`<x:xmpmeta xmlns:x="adobe:ns:meta/">${PLACE}</x:xmpmeta>`)
    .withMetadata({ orientation })
    .toFormat(format, { progressive: true })
    .toBuffer()

/** As others see it. */
const seen = async (file: Uint8Array) => {
  const { icc, orientation } = await sharp(file).metadata()
  // Turned upright by its orientation first, so a lost orientation shows up as different pixels.
  return { icc, orientation, pixels: await sharp(file).autoOrient().raw().toBuffer() }
}

test.each([
  ['jpeg', 6],
  ['jpeg', 1],
  ['png', 1],
] as const)('a %s held as %i looks the same and names no place', async (format, orientation) => {
  const picture = await takenAt(format, orientation)
  const sent = withoutNotes(Buffer.concat([picture, Buffer.from(`a film behind the picture: ${PLACE}`)]))
  // Guards the next check, which would also pass if the notes had never been written.
  expect(picture.includes(PLACE)).toBe(true)
  expect(Buffer.from(sent).includes(PLACE)).toBe(false)
  // A second pass must find nothing more to remove and must keep the orientation note that the
  // first one wrote.
  expect(withoutNotes(sent)).toEqual(sent)
  const before = await seen(picture)
  // Orientation 1 gets no note, so it reads back as undefined; 6 stays 6.
  expect(await seen(sent)).toEqual({ ...before, orientation: orientation > 1 ? orientation : undefined })
})

// The last one starts like a JPEG but has a space where the first marker's 0xff belongs.
test.each(['GIF89a', '', '\xff\xd8 and something else'])('%j is not sent as it is', bytes =>
  expect(() => withoutNotes(Buffer.from(bytes, 'latin1'))).toThrow(UnknownPicture),
)
