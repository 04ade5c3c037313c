/*
 * Turns the drawing on the page into a PNG download. A copy of the SVG element is made
 * self-contained and serialized, painted on a canvas of the wanted size, and offered through a
 * link that the code clicks itself. Each step needs the result of the one before, so a failure on
 * the way rejects `addDrawing` before the click.
 */
import type { PhotoAlbum } from './PhotoAlbum'

/** What a drawing is in a browser. */
interface BrowserDrawing {
  elementRef: { current: SVGSVGElement | null }
}

/**
 * Fetches the address and lets FileReader encode the bytes as a data address, which needs no
 * further loading.
 */
const dataAddress = async (address: string) => {
  const blob = await (await fetch(address)).blob()
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(new Error('Unreadable picture'))
    reader.readAsDataURL(blob)
  })
}

/** The drawing as a file of its own, with its pictures inside: a browser loads none for a drawing used as a picture. */
const standaloneDrawing = async (drawing: SVGSVGElement, width: number, height: number) => {
  // The changes below go into the copy, so the drawing on the screen keeps its size and addresses.
  const copy = drawing.cloneNode(true) as SVGSVGElement
  copy.setAttribute('xmlns', 'http://www.w3.org/2000/svg')
  copy.setAttribute('width', String(width))
  copy.setAttribute('height', String(height))
  // An inline style would outrank the width and height attributes just set.
  copy.removeAttribute('style')
  // Serializing has to wait until the addresses are replaced; one picture that can't be read fails
  // the whole drawing.
  await Promise.all(
    Array.from(copy.querySelectorAll('image'), async picture =>
      picture.setAttribute('href', await dataAddress(picture.getAttribute('href') ?? '')),
    ),
  )
  return new Blob([new XMLSerializer().serializeToString(copy)], { type: 'image/svg+xml' })
}

const paint = async (drawing: Blob, width: number, height: number) => {
  const address = URL.createObjectURL(drawing)
  try {
    const picture = new Image()
    picture.src = address
    // Painting before the picture is decoded would leave the canvas empty.
    await picture.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    canvas.getContext('2d')?.drawImage(picture, 0, 0, width, height)
    return await new Promise<Blob>((resolve, reject) =>
      canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('No picture'))), 'image/png'),
    )
  } finally {
    // Runs on failure too, as the address would otherwise keep the blob in memory.
    URL.revokeObjectURL(address)
  }
}

/** A browser has no photo library: the picture goes to the downloads. */
export const photoLibrary: PhotoAlbum = {
  title: '下载文件夹',
  isAvailable: async () => true,
  mayAdd: async () => true,
  addDrawing: async (drawing, { name, width, height }) => {
    const { current: element } = (drawing as unknown as BrowserDrawing).elementRef
    if (!element) throw new Error('No drawing to save')
    const picture = await paint(await standaloneDrawing(element, width, height), width, height)
    const link = Object.assign(document.createElement('a'), {
      href: URL.createObjectURL(picture),
      download: `${name}.png`,
    })
    link.click()
    URL.revokeObjectURL(link.href)
  },
}
