/** A picture on an atlas page. `width` and `height` are those of its upright, trimmed pixels. */
export interface AtlasRegion {
  x: number
  y: number
  width: number
  height: number
  /** The frame from which transparent edges were cut; the offsets count from its left and lower edge. */
  frameWidth: number
  frameHeight: number
  offsetX: number
  offsetY: number
  /** Stored turned by 90° counter-clockwise. */
  turned: boolean
}

export interface Atlas {
  page: string
  width: number
  height: number
  regions: ReadonlyMap<string, AtlasRegion>
}

/** Reads the text of an atlas with one page. */
export const readAtlas = (text: string): Atlas => {
  const lines = text.split(/\r?\n/)
  const entries: { name: string; fields: Map<string, string> }[] = []
  for (const line of lines) {
    // A region's name may hold colons and blanks; only its fields are indented, and the page's fields have known names.
    const field = line.match(/^\s+(\w+):\s*(.*)$/) ?? line.match(/^(size|format|filter|repeat):\s*(.*)$/)
    if (field) entries.at(-1)?.fields.set(field[1] ?? '', field[2] ?? '')
    else if (line.trim()) entries.push({ name: line.trim(), fields: new Map() })
  }
  const numbers = (entry: (typeof entries)[number], field: string): [number, number] => {
    const [a = NaN, b = NaN] = (entry.fields.get(field) ?? '').split(',').map(Number)
    if (!Number.isFinite(a) || !Number.isFinite(b)) throw new Error(`Atlas entry ${entry.name} has no valid ${field}`)
    return [a, b]
  }
  const [page, ...regions] = entries
  if (!page) throw new Error('The atlas has no page')
  const [width, height] = numbers(page, 'size')
  return {
    page: page.name,
    width,
    height,
    regions: new Map(
      regions.map(entry => {
        const [x, y] = numbers(entry, 'xy')
        const [w, h] = numbers(entry, 'size')
        const [frameWidth, frameHeight] = numbers(entry, 'orig')
        const [offsetX, offsetY] = numbers(entry, 'offset')
        const turned = entry.fields.get('rotate') === 'true'
        return [entry.name, { x, y, width: w, height: h, frameWidth, frameHeight, offsetX, offsetY, turned }]
      }),
    ),
  }
}

/** Where a point of the frame lies on the page; both run from 0 to 1, y downwards. */
export const pagePoint = ({ width, height }: Atlas, region: AtlasRegion, u: number, v: number): [number, number] => {
  const right = u * region.frameWidth - region.offsetX
  const down = v * region.frameHeight - (region.frameHeight - region.offsetY - region.height)
  return region.turned
    ? [(region.x + down) / width, (region.y + region.width - right) / height]
    : [(region.x + right) / width, (region.y + down) / height]
}
