import { film, type View } from '../output/film'
import { drawPage } from '../output/rig'
import { write } from '../output/write'
import sharp from 'sharp'
import { rigs } from './index'

// tsx art/rigs/preview.ts <rig> [animation] [frames]: strips of frames and the page, in .cache/rigs.
const [name = '', only = '', count = '16'] = process.argv.slice(2)

const run = async () => {
  for (const [key, { build, view }] of Object.entries(rigs)) {
    if (name && key !== name) continue
    const started = Date.now()
    const rig = build()
    const { pixels, atlas } = drawPage(rig)
    const page = sharp(pixels, { raw: { width: rig.width, height: rig.height, channels: 4 } })
    write(`.cache/rigs/${key}.png`, await page.flatten({ background: '#4C4180' }).png().toBuffer())
    for (const animation of Object.keys(rig.document.animations ?? {})) {
      if (only && animation !== only) continue
      const duration = durationOf(rig.document.animations?.[animation])
      const times = Array.from({ length: Number(count) }, (_, i) => (i * duration) / (Number(count) - 1))
      write(`.cache/rigs/${key}-${animation}.png`, await film(rig, animation, times, view as View))
    }
    console.log(
      key,
      `${Date.now() - started} ms`,
      `${Math.round((atlas.length + JSON.stringify(rig.document).length) / 1024)} kB`,
    )
  }
}

const durationOf = (value: unknown): number =>
  typeof value !== 'object' || !value
    ? 0
    : Math.max(0, ...Object.entries(value).map(([key, inner]) => (key === 'time' ? Number(inner) : durationOf(inner))))

run().catch((error: Error) => {
  console.error(error)
  process.exitCode = 1
})
