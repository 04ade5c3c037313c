import { glazeOf, mix } from '../kit/colours'
import { gloss, leaf } from '../kit/glaze'
import { lettering } from '../kit/lettering'
import { disc, down, line, oval, place, shape, times } from '../kit/svg'

export interface Livery {
  body: string
  trim: string
  hub: string
  number: number
  /** What makes the car known by outline, drawn behind its body. */
  tail: (livery: Livery) => string
}

const wing = ({ trim }: Livery) =>
  shape('M14-26L4-58L22-62L34-24Z', mix(trim, '#4A1A5C', 0.35)) +
  shape('M-14-74Q-18-58-6-56L52-52Q58-62 50-68Z', down(...glazeOf(trim)))

export const yaochi: Livery = { body: '#FFC62E', trim: '#FFFFFF', hub: '#E8402F', number: 2, tail: wing }

const wheel = (x: number, { hub }: Livery, fast: boolean) =>
  disc(x, 36, 29, '#1B2236') +
  disc(x, 36, 17, down(...glazeOf(hub))) +
  (fast
    ? disc(x, 36, 12, 'none', 'stroke="#fff" stroke-width="5" opacity=".35"') +
      line(`M${x - 21} 29A22 22 0 0 1 ${x + 8} 15`, 4, '#ffffff66')
    : times(5, i => place(x, 36, i * 72, 1, `<rect x="-2.5" y="-15" width="5" height="15" fill="#1B2236"/>`))) +
  disc(x, 36, 5, '#1B2236')

/** A car: rear on x 0, 250 long, tyres on y 65, facing right. */
export const car = (livery: Livery, fast = false) => {
  const { body, trim, number, tail } = livery
  return `${tail(livery)}
  <path d="M6 44C-2 0 20-18 62-22C86-58 142-62 170-26C214-22 246-2 250 26C251 38 246 44 238 44Z" fill="${down(...glazeOf(body))}"/>
  <path d="M72-21C92-52 136-54 160-23Z" fill="${down('#3A4A78', '#22304E')}"/><path d="M84-26C98-44 112-46 122-46L114-26Z" fill="#fff" opacity=".5"/>
  <path d="M6 30C80 14 170 14 250 32Q250 44 238 44H6Z" fill="${down(trim, mix(trim, '#6950E8', 0.22))}"/>${line('M24-8C44-14 54-15 64-15', 6, '#ffffff99')}${gloss(196, -6, 22, 5, 0.6)}
  ${[58, 196].map(x => wheel(x, livery, fast)).join('')}
  ${disc(126, 6, 19, '#fff')}${lettering(String(number), 126, 16, 27, { face: 'noto', fill: '#22304E', anchor: 'middle' })}${oval(240, 10, 8, 7, '#FFF7C8')}`
}

/** The car at full speed on 720 × 450, leaves in its wake. */
export const racingCar = (livery: Livery) => {
  const wake = [
    [70, 196, 0.34],
    [26, 262, 0.44],
    [96, 312, 0.3],
    [40, 356, 0.26],
  ] as const
  return `${oval(420, 402, 290, 18, '#2A1F4D', 'opacity=".22"')}${line('M20 236H150M60 286H140M10 334H130', 9, '#ffffff99')}
   ${wake.map(([x, y, size], i) => leaf(x + 40, y, 262 + i * 8, size, down(...glazeOf(livery.body)))).join('')}${place(126, 246, -2, 2.3, car(livery, true))}`
}
