import sharp from 'sharp'

import type { Picture } from '../manifest/row'
import { type Parts, type Pixels, raster } from './raster'

sharp.concurrency(1)

/** Small pictures are drawn at twice their size: scaled down, their edges are smoother. */
const oversize = ({ width, height }: Picture) => (width * height < 1000 * 1000 ? 2 : 1)

let latest: { source: string; wide: number; pixels: Pixels } | undefined

export const encode = async (picture: Picture, source: string, parts: Parts) => {
  const { width, height, file, opaque } = picture
  const wide = width * oversize(picture)
  if (latest?.source !== source || latest.wide !== wide)
    latest = { source, wide, pixels: await raster(source, wide, parts) }
  const { pixels } = latest
  if (!opaque && !pixels.data.some((value, i) => i % 4 === 3 && value === 0))
    throw new Error('the ground is not transparent')
  const image = sharp(pixels.data, { raw: { width: pixels.width, height: pixels.height, channels: 4 } }).resize(
    width,
    height,
    { fit: 'fill' },
  )
  if (opaque) image.flatten({ background: '#fff' })
  // Wide even grounds show bands below this quality.
  const quality = opaque && width >= 1000 ? 97 : 90
  if (file.endsWith('.webp')) return image.webp({ quality, alphaQuality: 100, smartSubsample: true }).toBuffer()
  if (file.endsWith('.jpg')) return image.jpeg({ quality: 88, mozjpeg: true, chromaSubsampling: '4:4:4' }).toBuffer()
  return image.png({ compressionLevel: 9 }).toBuffer()
}
