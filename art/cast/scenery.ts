import { gold, sky } from '../kit/colours'
import { leaf } from '../kit/glaze'
import { block, diagonal, disc, down, faded, halo, mist, oval, place, scatter, shape, times } from '../kit/svg'

/** A cloud of soft balls, 400 wide, its foot on 0,0. */
export const cloud = (x: number, y: number, size: number, top = '#FFFFFF', foot = '#DDE0FF') =>
  place(
    x,
    y,
    0,
    size,
    `<path d="M-140 0C-206 0-212-84-148-92C-146-150-72-170-42-130C-10-196 92-184 100-112C150-134 204-96 186-48C220-34 206 0 166 0Z" fill="${down(top, top, foot)}"/>`,
  )

/** A cloud far away: nothing but light, since a filter would cost a second on a full page. */
const haze = (x: number, y: number, size: number, opacity: number) => {
  const white = mist('#FFFFFF', 0.85)
  return faded(
    opacity,
    place(
      x,
      y,
      0,
      size,
      oval(0, 30, 300, 110, white) + oval(-70, -10, 170, 120, white) + oval(70, -40, 190, 150, white),
    ),
  )
}

/** The morning sky of most pages: flat behind the titles, clear and even below. */
export const morning = (width: number, height: number) => {
  const drift: [x: number, y: number, size: number, opacity: number][] = [
    [0.1, 0.27, 0.9, 0.24],
    [0.92, 0.25, 0.8, 0.24],
    [0.4, 0.45, 0.8, 0.18],
    [0.95, 0.68, 0.9, 0.6],
    [0.06, 0.8, 1, 0.7],
    [0.7, 0.95, 1.1, 0.8],
  ]
  return `${block(0, 0, width, height, 0, down(`${sky[0]}@0`, `${sky[0]}@12`, `#776DEB@15`, `#958DF5@19`, `${sky[1]}@23`, `${sky[2]}@42`, `${sky[3]}@66`, `${sky[4]}@100`))}
    ${oval(width, height * 0.46, width * 0.8, height * 0.25, mist('#F9BFF2', 0.58))}${oval(0, height * 0.6, width * 0.75, height * 0.23, mist('#BDF3E6', 0.6))}
    ${drift.map(([x, y, size, opacity]) => haze(x * width, y * height, (size * width) / 620, opacity)).join('')}`
}

/** The pale ground of the purchase pages, with two banks of cloud at its foot; 375 × 814. */
export const candyClouds = () => {
  const light = (x: number, y: number, reach: number, colour: string) =>
    oval(x, 814 * y, 375 * reach, 814 * reach, halo(colour, `${colour.slice(0, 7)}00`))
  const bank = down('#FFFFFFC2', '#F2E5FD3D')
  return `${block(0, 0, 375, 814, 0, diagonal('#ECECFF', '#F3E7FD', '#F1DFFD'))}
    ${light(375, 0.05, 0.9, '#FBDDF9E6')}${light(19, 0.67, 0.65, '#FFF9FFD9')}${light(375, 0.65, 0.65, '#DECDF9A6')}
    ${shape('M0 772C18 748 52 744 72 758C92 736 132 736 150 756C176 738 214 742 230 762C254 740 296 740 314 758C334 746 360 750 375 764V814H0Z', bank)}
    ${shape('M0 800C22 782 54 780 76 792C104 776 140 778 160 794C186 780 222 778 246 794C274 778 312 778 334 792C350 786 364 788 375 794V814H0Z', bank)}`
}

/** The sky over a sea of clouds; its top quarter is quiet for white words. */
export const poster = (width: number, height: number) =>
  `${block(0, 0, width, height, 0, down('#8B83F5@0', '#8B83F5@22', '#A79FFA@46', '#B4C4FD@72', '#B9EEFF@100'))}
   ${oval(width * 0.92, height * 0.55, width * 0.7, height * 0.28, mist('#F9BFF2', 0.66))}${haze(width * 0.12, height * 0.44, 0.9, 0.6)}${haze(width * 0.86, height * 0.36, 0.7, 0.5)}
   ${faded(0.6, cloud(width * 0.02, height * 0.84, 1.5) + cloud(width * 1.0, height * 0.82, 1.6))}${faded(0.92, cloud(width * 0.72, height + 30, 1.9) + cloud(width * 0.22, height + 60, 2.4))}${cloud(width * 1.02, height + 70, 1.7)}`

/** Leaves of light around a point: the sparks of a win. */
export const sparks = (x: number, y: number, from: number, to: number, count: number, colour: string = gold.brush) => {
  const random = scatter(`${x} ${y} ${count}`)
  return times(count, i => {
    const turn = (i * 360) / count + random() * 14
    return place(x, y, turn, 1, leaf(0, -from - random() * (to - from), 0, 0.14 + random() * 0.1, colour))
  })
}

export const glow = (x: number, y: number, r: number, colour: string) =>
  disc(x, y, r * 1.15, mist(colour.slice(0, 7), parseInt(colour.slice(7) || 'ff', 16) / 255))
