/*
 * Draws goods as SVG fragments, most of them tinted by the glaze passed in. Every fragment is
 * painted from back to front, so a part placed later in a string covers the ends and joins of
 * those before it. The functions share no state. The phone differs from the rest: it returns a
 * finished picture of 352 × 512, measured from its top left corner, and can't be placed like the
 * fragments.
 */
import { coral, type Glaze } from '../kit/colours'
import { gloss, grain, leaf } from '../kit/glaze'
import { block, both, cycle, disc, down, line, oval, place, shape, slant, sphere, svg, times } from '../kit/svg'

// Goods that the icon set lacks, each on 400 × 400 around 0,0.
export const bottle = ([light, own, deep]: Glaze) =>
  `${block(-44, -176, 88, 64, 22, down('#FFFFFF', '#D9DDF5'))}${line('M-58-150C-92-150-92-96-56-96', 16, deep)}
   ${block(-82, -122, 164, 300, 54, slant(light, own, deep))}${block(-82, 44, 164, 30, 0, '#ffffff', 'opacity=".35"')}${grain(0, -54, 0.36, '#fff')}${gloss(-46, -78, 14, 36, 0.6)}`
/**
 * The rolled end is an ellipse around x -146 that covers the flat left edge of the mat at -150;
 * the spiral goes on last. The two straps get a pale upper part from a second, shorter block.
 */
export const mat = ([light, own, deep]: Glaze) =>
  place(
    0,
    20,
    -16,
    1,
    `${block(-150, -74, 330, 148, 40, down(light, own, deep))}${[-30, 96].map(x => block(x, -76, 30, 152, 8, deep) + block(x, -76, 30, 40, 8, '#fff', 'opacity=".25"')).join('')}${gloss(20, -52, 60, 8, 0.45)}
     ${oval(-146, 0, 46, 75, light)}${line('M-146-52C-108-52-110 52-146 52C-176 50-174-30-146-30C-126-28-128 28-146 28C-158 22-156-8-146-8', 8, deep)}`,
  )
/**
 * Taking off half a plate's width after multiplying by side keeps the plates centred at 104 and
 * 154 on both sides. The bar ends at 120, hidden under the inner plates, which reach from 74 to
 * 134.
 */
export const dumbbell = ([light, own, deep]: Glaze) =>
  place(
    0,
    0,
    -24,
    1,
    `${block(-120, -17, 240, 34, 16, down('#FFFFFF', '#C9CDE8', '#9AA0C8'))}${both(side => block(side * 104 - 30, -92, 60, 184, 24, down(light, own, deep)) + block(side * 154 - 22, -64, 44, 128, 20, down(light, own, deep)))}${both(side => gloss(side * 104 - 8, -64, 14, 9, 0.7))}`,
  )
/**
 * The cord is one curve drawn twice, the thin light one 4 higher as a shine, so both paths must
 * change together. The handles start at about y 48 and cover the cord's ends at 60.
 */
export const rope = ([light, own, deep]: Glaze) =>
  `${line('M-100 60C-180-180-60-200-20-60S90 130 130-20S60-190 100 60', 17, deep)}${line('M-100 56C-180-184-60-204-20-64S90 126 130-24S60-194 100 56', 9, light)}
   ${both(side => place(side * 100, 104, side * -10, 1, block(-20, -56, 40, 128, 19, down(light, own, deep)) + block(-20, -20, 40, 12, 0, '#fff', 'opacity=".6"')))}`
/**
 * Stacked from the bottom up: the towels lie 86 apart but are 92 high, so each upper one overlaps
 * the one below by 6 and must be drawn after it.
 */
export const towel = ([light, own, deep]: Glaze) => {
  const white: Glaze = ['#FFFFFF', '#F4F0FF', '#CFC6F0']
  const folded = (y: number, [top, body, foot]: Glaze, seam: string) =>
    `${block(-156, y, 312, 92, 42, down(top, body, foot))}${line(`M148 ${y + 46}H-84Q-104 ${y + 46}-104 ${y + 58}`, 7, seam, 'opacity=".4"')}${block(70, y, 34, 92, 0, seam, 'opacity=".18"')}`
  return (
    folded(84, [light, own, deep], deep) +
    folded(-2, white, own) +
    folded(-88, [light, own, deep], deep) +
    gloss(-92, -66, 34, 9, 0.5)
  )
}
/**
 * The handle's ends lie about 102 from the centre of the ball, whose radius is 118, so the ball
 * drawn over them hides where they stop.
 */
export const kettlebell = ([light, own, deep]: Glaze) =>
  `${line('M-58-30C-110-180 110-180 58-30', 36, deep)}${disc(0, 54, 118, sphere(light, own, deep))}${disc(0, 58, 56, '#fff', 'opacity=".9"')}${grain(0, 36, 0.3, own)}${gloss(-52, -6, 32, 14, 0.55)}`
/**
 * Each rib gets its half width from Pythagoras, with 146 instead of the full radius 152 to stay
 * inside the edge: at y 90 it is about 115. A y beyond 146 would take the root of a negative
 * number and put NaN in the path.
 */
export const ball = ([light, own, deep]: Glaze) =>
  `${disc(0, 10, 152, sphere(light, own, deep))}${[-70, -30, 10, 50, 90].map(y => line(`M${-Math.sqrt(146 ** 2 - y ** 2)} ${y + 8}Q0 ${y + 44} ${Math.sqrt(146 ** 2 - y ** 2)} ${y + 8}`, 6, '#ffffff55')).join('')}${gloss(-62, -70, 42, 18, 0.6)}`
/**
 * The last of the five bands ends at x 86, clear of the open end, which begins at 108.
 */
export const roller = ([light, own, deep]: Glaze) =>
  place(
    0,
    0,
    -20,
    1,
    `${block(-160, -70, 320, 140, 66, down(light, own, deep))}${times(5, i => block(-96 + i * 42, -70, 14, 140, 6, deep, 'opacity=".35"'))}${oval(138, 0, 30, 66, deep)}${oval(138, 0, 17, 40, '#fff')}${gloss(-80, -44, 52, 9, 0.5)}`,
  )
export const box = ([light, own, deep]: Glaze) =>
  `${block(-140, -40, 280, 190, 34, down(own, deep))}${block(-156, -88, 312, 78, 28, down(light, own))}${block(-26, -88, 52, 238, 6, down('#FFF58D', '#FFCE31'))}${both(side => leaf(0, -84, side * 58, 0.5, down('#FFF58D', '#FFB52B')))}${gloss(-106, -66, 32, 9, 0.6)}`

export const tennisBalls = ([light, own, deep]: Glaze) => {
  // The turn comes from x, so the seams lean differently: -21 degrees at -84, none at 0, 22 at 88.
  const one = (x: number, y: number) =>
    place(
      x,
      y,
      x / 4,
      1,
      disc(0, 0, 88, sphere(light, own, deep)) +
        line('M-70-50Q0 0-70 50M70-50Q0 0 70 50', 10, '#ffffffdd') +
        gloss(-26, -54, 22, 9, 0.6),
    )
  // The centres are about 172 apart and the balls 176 wide, so they overlap slightly; the upper
  // ball comes first and lies behind.
  return one(0, -64) + one(-84, 86) + one(88, 88)
}
/**
 * The rings are open arcs that start at the top and run clockwise: the outer one covers about
 * 300°, the inner one about 238°.
 */
export const smartWatch = ([light, own, deep]: Glaze) =>
  `${block(-62, -186, 124, 120, 34, down(own, deep))}${block(-62, 66, 124, 120, 34, down(light, own))}${block(96, -26, 20, 52, 9, deep)}${block(-104, -108, 208, 216, 62, down('#FFFFFF', '#C9CDE8'))}${block(-88, -92, 176, 184, 50, '#2A1F4D')}
   ${line('M0-54A54 54 0 1 1-47-27', 17, '#3DBE96')}${line('M0-26A26 26 0 1 1-22 14', 15, '#FFD23C')}${gloss(-52, -70, 24, 8, 0.4)}`
/**
 * The bristles stand off to the right of the head, and the body is drawn late enough to cover the
 * foot of the neck.
 */
export const electricBrush = ([light, own, deep]: Glaze) =>
  place(
    0,
    0,
    24,
    1,
    `${block(-15, -130, 30, 100, 14, down('#FFFFFF', '#D5DAF2'))}${block(-26, -196, 46, 76, 20, down('#FFFFFF', '#D5DAF2'))}${block(16, -188, 38, 60, 10, down('#BDEBFF', own))}${block(-44, -50, 88, 246, 42, slant(light, own, deep))}${disc(0, 14, 19, '#fff')}${[64, 92, 120].map(y => disc(0, y, 6, '#fff', 'opacity=".7"')).join('')}${gloss(-22, -18, 9, 20, 0.6)}`,
  )

export const shoppingBag = ([light, own, deep]: Glaze, open = false) => {
  // Here up is the height of the control points, not of the handle: 210 peaks at about 172 and 180
  // at 150, so the back handle shows above the front one.
  const handle = (colour: string, up: number) => line(`M-62-60C-64-${up} 64-${up} 62-60`, 17, colour)
  // The back handle and the dark mouth must come before the front of the bag, and the second
  // handle after it.
  return `${handle(deep, 210)}${open ? shape('M-128-90L-104-126H104L128-90Z', deep) : ''}
   ${shape('M-128-96H128Q140-96 142-82L158 132Q160 160 132 160H-132Q-160 160-158 132L-142-82Q-140-96-128-96Z', down(light, own, deep))}
   ${both(side => disc(side * 62, -58, 17, deep, 'opacity=".4"'))}${handle(down('#FFFFFF', light), 180)}${gloss(-112, -24, 24, 10, 0.55)}`
}

/** A stopwatch with closed eyes. */
export const sleepyWatch = `${block(-18, -134, 36, 40, 12, down('#FFF58D', '#FFB52B'))}${block(-34, -148, 68, 26, 13, down('#FFF58D', '#FFB52B'))}${disc(0, 0, 104, down('#FFE95B', '#FFB52B'))}${disc(0, 0, 80, down('#FFFFFF', '#EFE9FF'))}
  ${both(side => line(`M${side * 32 - 14} 2q14 13 28 0`, 8, '#3B2A5E'))}${line('M-8 32q8 6 16 0', 7, '#3B2A5E')}${both(side => oval(side * 50, 24, 11, 7, coral, 'opacity=".45"'))}${gloss(-44, -52, 22, 9, 0.7)}`

const wallpapers = ['#FFE6B4', '#C5F3E4', '#DDD3FF', '#FFD0DC', '#BFE6FF']

/**
 * Keep id between 0 and 4: the wallpaper goes through cycle, but the picture is taken by plain
 * index from a list of five. The sheen comes last, so that it lies over the icons too.
 */
export const phone = (id: number, [light, own, deep]: Glaze) =>
  svg(
    352,
    512,
    `${block(46, 12, 260, 488, 52, slant(light, own, deep))}${block(300, 130, 12, 62, 6, deep)}${block(58, 24, 236, 464, 42, '#2A1F4D')}${block(66, 32, 220, 448, 36, down('#8B83F5', cycle(wallpapers, id), '#FFFFFF'))}
     ${block(146, 44, 60, 15, 8, '#2A1F4D')}${[grain(176, 170, 0.7, '#fff'), disc(176, 236, 62, '#fff', 'opacity=".55"') + disc(176, 236, 36, '#FFD23C'), leaf(176, 300, -30, 0.7, '#3DBE96') + leaf(176, 300, 30, 0.7, '#8A6CF2'), times(8, i => place(176, 236, i * 45, 1, leaf(0, -22, 0, 0.32, coral))), `<path d="M66 330Q130 250 190 320T286 280V444Q286 480 250 480H102Q66 480 66 444Z" fill="#3F8CF2" opacity=".6"/>`][id]}
     ${times(4, i => block(86 + i * 47, 420, 38, 38, 12, '#fff', 'opacity=".7"'))}<path d="M78 44Q110 32 150 36L78 250Z" fill="#fff" opacity=".16"/>`,
  )
