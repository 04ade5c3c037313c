/*
 * Draws two backgrounds that can be repeated sideways without a seam. The coast gets there by
 * drawing shapes again one canvas width to either side, the road by using patterns whose period
 * divides its width of 1080: 120, 180 or 360.
 */
import { mix } from '../../kit/colours'
import { leaf } from '../../kit/glaze'
import { block, cycle, down, faded, line, shape, svg, times } from '../../kit/svg'
import { cloud } from '../scenery'

const width = 3300

/** Noon at the sea. The edges join, and the middle is sky and a low horizon only, since it is also shown enlarged. */
export const coast = () => {
  // What is cut off at one edge comes back at the other, since the copy drawn 3300 away supplies
  // the missing part.
  const joined = (draw: (shift: number) => string) => [-width, 0, width].map(draw).join('')
  // These are drawn once, without the shifted copies, so a cloud that crossed an edge would be cut
  // there.
  const clouds: [x: number, y: number, size: number][] = [
    [120, 150, 0.42],
    [560, 96, 0.56],
    [860, 220, 0.32],
    [2460, 130, 0.5],
    [2820, 212, 0.36],
    [3180, 96, 0.44],
  ]
  // The foot at 420 is hidden by the sea, which is painted later and starts at 412.
  const hills = (shift: number) =>
    shape(
      `M${shift - 760} 420C${shift - 560} 300 ${shift - 430} 290 ${shift - 300} 350C${shift - 120} 240 ${shift + 140} 250 ${shift + 300} 350C${shift + 460} 300 ${shift + 620} 340 ${shift + 800} 420Z`,
      down('#A5E3BC', '#6FC9A8'),
    )
  return svg(
    width,
    528,
    `${block(0, 0, width, 528, 0, down('#86CBFF@0', '#8FD0FF@56', '#FFF1D6@82'))}${clouds.map(([x, y, size]) => faded(0.9, cloud(x, y, size, '#FFFFFF', '#E3F3FF'))).join('')}${joined(shift => hills(shift + 40))}
     ${block(0, 412, width, 62, 0, down('#7FD6EE', '#4FB4E0'))}${block(0, 470, width, 58, 0, down('#FFF4DC', '#F3D9A8'))}${joined(shift => [0, 1, 2].map(i => line(`M${shift + 200 + i * 180} ${428 + i * 13}q60 10 120 0M${shift + 2500 + i * 210} ${432 + i * 12}q60 10 120 0`, 5, '#ffffff99')).join(''))}`,
  )
}

/** Ten lanes of this height, the first from this line down. */
const top = 100
/**
 * Lane n starts at 100 + 205 * n, and the tenth ends at 2150, where the lower kerb begins. The
 * upper kerb fills the 30 units above the first lane.
 */
const pitch = 205

/**
 * Nine repeats of 120 fill the width. It starts red and ends white, so the stripes continue across
 * the joined edge.
 */
const kerb = (y: number) =>
  block(0, y, 1080, 30, 0, '#FFFFFF') +
  times(9, i => block(i * 120, y, 60, 30, 0, down('#FF8A8F', '#F05B63'))) +
  block(0, y + 26, 1080, 5, 0, '#2A1F4D', 'opacity=".2"')

/** The road from above and behind; its left and right edge join. */
export const road = () =>
  svg(
    1080,
    2207,
    `${block(0, 0, 1080, 2207, 0, down('#F3D9A8@0', '#E9C98F@100'))}${[20, 2186].map(y => times(6, i => leaf(60 + i * 180, y + 18, i % 2 ? 16 : -16, 0.15, '#5FBF93') + leaf(72 + i * 180, y + 20, i % 2 ? 48 : 20, 0.12, '#7FD6A8'))).join('')}
     ${times(10, n => {
       const shade = cycle(['#55617A', '#4C5870'], n)
       const y = top + pitch * n
       const arrows = times(3, i =>
         line(
           `M${120 + i * 360 + (n % 2) * 180} ${y + 82}l22 20l-22 20M${146 + i * 360 + (n % 2) * 180} ${y + 82}l22 20l-22 20`,
           8,
           '#ffffff',
           'opacity=".1"',
         ),
       )
       return (
         block(0, y, 1080, pitch, 0, down(mix(shade, '#FFFFFF', 0.07), shade, mix(shade, '#2A1F4D', 0.12))) + arrows
       )
     })}
     ${times(9, n => times(9, i => block(i * 120 + 18, top + pitch * (n + 1) - 4, 72, 8, 4, '#ffffff', 'opacity=".72"')))}
     ${kerb(top - 30)}${kerb(top + 10 * pitch)}`,
  )
