/** What is neither JPEG nor PNG: nobody can say what it would give away. */
export class UnknownPicture extends Error {}

const SCAN = 0xda
const END = 0xd9
const FIRST_NOTE = 0xe0
const CAMERA_NOTE = 0xe1

/** Notes that change how the picture looks, by their marker and their first letters. */
const looks: Record<number, string> = { [FIRST_NOTE]: 'JFIF', 0xe2: 'ICC_PROFILE', 0xee: 'Adobe' }
const pngLooks = ['tRNS', 'gAMA', 'cHRM', 'sRGB', 'iCCP', 'cICP', 'sBIT', 'bKGD', 'pHYs']

const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) => new DataView(buffer, byteOffset, byteLength)

const letters = (bytes: Uint8Array, from: number, count: number) =>
  String.fromCharCode(...bytes.subarray(from, from + count))

/** How the camera was held, from 1 (upright) to 8. */
const orientationOf = (cameraNote: Uint8Array) => {
  if (letters(cameraNote, 4, 4) !== 'Exif') return 1
  const note = viewOf(cameraNote.subarray(10))
  try {
    const isLittle = note.getUint16(0) === 0x4949
    const first = note.getUint32(4, isLittle) + 2
    const count = note.getUint16(first - 2, isLittle)
    for (let entry = first; entry < first + count * 12; entry += 12) {
      if (note.getUint16(entry, isLittle) === 0x112) return note.getUint16(entry + 8, isLittle)
    }
  } catch {
    // A note that breaks off turns the picture nowhere else either.
  }
  return 1
}

/** A camera's note with nothing in it but how the camera was held. */
const orientationNote = (orientation: number) =>
  Uint8Array.from([
    ...[0xff, CAMERA_NOTE, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0],
    ...[0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1],
    ...[1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  ])

const endOfScan = (file: Uint8Array, from: number) => {
  for (let at = file.indexOf(0xff, from); at >= 0; at = file.indexOf(0xff, at + 1)) {
    const next = file[at + 1]
    // Zeros and restarts belong to the picture's data.
    if (next && next !== 0xff && (next < 0xd0 || next > 0xd7)) return at
  }
  return file.length
}

const partsOfJpeg = (file: Uint8Array) => {
  const view = viewOf(file)
  const parts = [file.subarray(0, 2)]
  for (let at = 2; at + 4 <= file.length;) {
    const marker = view.getUint8(at + 1)
    if (file[at] !== 0xff) throw new UnknownPicture()
    // Behind the end some phones hide a film, or the picture once more, with notes of their own.
    if (marker === END) break
    const isFiller = marker === 0xff
    const endOfPart = isFiller ? at + 1 : at + 2 + view.getUint16(at + 2)
    const end = marker === SCAN ? endOfScan(file, endOfPart) : endOfPart
    const part = file.subarray(at, end)
    const look = looks[marker]
    if (marker < FIRST_NOTE || (look && letters(part, 4, look.length) === look)) parts.push(part)
    const orientation = marker === CAMERA_NOTE ? orientationOf(part) : 1
    if (orientation > 1 && orientation <= 8) parts.push(orientationNote(orientation))
    at = end
  }
  return [...parts, Uint8Array.of(0xff, END)]
}

const partsOfPng = (file: Uint8Array) => {
  const view = viewOf(file)
  const parts = [file.subarray(0, 8)]
  for (let at = 8; at + 8 <= file.length;) {
    const name = letters(file, at + 4, 4)
    const end = at + 12 + view.getUint32(at)
    // A capital marks what no picture can do without.
    if (/^[A-Z]/.test(name) || pngLooks.includes(name)) parts.push(file.subarray(at, end))
    if (name === 'IEND') break
    at = end
  }
  return parts
}

/** The same picture without what the camera and other apps wrote into the file: place, time, owner. */
export const withoutNotes = (file: Uint8Array): Uint8Array<ArrayBuffer> => {
  const isJpeg = file[0] === 0xff && file[1] === 0xd8
  if (!isJpeg && letters(file, 0, 4) !== '\x89PNG') throw new UnknownPicture()
  const parts = isJpeg ? partsOfJpeg(file) : partsOfPng(file)
  const picture = new Uint8Array(parts.reduce((length, part) => length + part.length, 0))
  let at = 0
  for (const part of parts) {
    picture.set(part, at)
    at += part.length
  }
  return picture
}
