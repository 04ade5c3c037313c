/*
 * Composes one scene of 1080 × 2400 from back to front: sky, clouds, two rows of roofs, the gong,
 * the floor, posts with ropes, and the stands. Blue belongs to the left and orange or red to the
 * right throughout, and much is mixed towards one dusky colour to set it back. Coordinates are
 * absolute and shared between the pieces, so moving one usually means moving its neighbours.
 */
import { mix } from '../../kit/colours'
import { grain } from '../../kit/glaze'
import { across, block, both, disc, down, faded, line, mist, oval, scatter, shape, svg, times } from '../../kit/svg'
import { cloud } from '../scenery'

export const azure = '#3F8CF2'
export const ember = '#FF6A2B'
const dusk = '#29243E'

/** Roofs of the town behind the ring, blue at the left and red at the right. */
const roofs = (foot: number, height: number, part: number, seed: string) => {
  // Numbers are drawn in a fixed order: width, top, then six for the windows. One more call would
  // change each house after it.
  const random = scatter(seed)
  let at = -40
  const houses: string[] = []
  while (at < 1120) {
    // Between 84 and 174, so `at` always advances and the loop ends.
    const width = 84 + random() * 90
    const top = foot - height * (0.45 + random() * 0.55)
    // The middle of the house decides its colour. A last house may lie beyond the canvas: at 1100
    // with width 100 the share is 1.06, which is held at 1.
    const hue = mix('#3E5C9E', '#8C4456', Math.min(1, Math.max(0, (at + width / 2) / 1080)))
    // A larger `part` means a darker wall and dimmer windows: 0.34 gives them opacity 0.50, 0.64
    // gives 0.32.
    const wall = mix(hue, dusk, part)
    // The length is read before the push, so it is the index of this house: the second, fifth,
    // eighth and so on get a pointed roof.
    houses.push(
      block(at, top, width + 6, foot - top, 20, wall) +
        (houses.length % 3 === 1
          ? shape(`M${at + 8} ${top + 14}Q${at + width / 2} ${top - 66} ${at + width} ${top + 14}Z`, wall)
          : '') +
        times(3, row =>
          times(2, column =>
            random() > 0.42
              ? block(
                  at + width * (0.24 + column * 0.34),
                  top + 34 + row * 52,
                  18,
                  24,
                  8,
                  '#FFE0A0',
                  `opacity="${(0.7 - part * 0.6).toFixed(2)}"`,
                )
              : '',
          ),
        ),
    )
    // Walls are 6 wider than this step, so neighbours overlap and no sky shows between them.
    at += width
  }
  return houses.join('')
}

/** A gong as large as the evening sun: the eye rests on it between the two fighters. */
const gong = `${disc(540, 910, 290, mist('#FFD98A', 0.5))}${both(side => line(`M${540 + side * 156} 1120V766`, 26, '#1E1830') + line(`M${540 + side * 156} 1120V766`, 14, '#5E4C86'))}${line('M352 770H728', 30, '#1E1830')}${line('M352 768H728', 18, '#7A66A8')}
  ${both(side => line(`M${540 + side * 66} 774L${540 + side * 56} 820`, 7, '#E0A850'))}${disc(540, 918, 124, '#1E1830')}${disc(540, 918, 117, down('#F7C76A', '#D98A3A', '#A9562E'))}${disc(540, 918, 92, down('#D9913E', '#EDB458'))}${grain(540, 862, 0.49, '#FBE3A2')}`

const post = (x: number, foot: number, height: number, colour: string) =>
  `${block(x - 17, foot - height, 34, height, 15, '#1E1830')}${block(x - 12, foot - height + 4, 24, height - 8, 12, down(mix(colour, '#FFFFFF', 0.5), colour, mix(colour, dusk, 0.4)))}${disc(x, foot - height - 8, 56, mist('#FFE3A0', 0.7))}${disc(x, foot - height - 8, 18, '#FFD23F')}${disc(x - 5, foot - height - 14, 6, '#FFFBE0')}`

/** It sags between the posts and runs level from there on, so that it meets its mirrored copy beside the canvas. */
const rope = (y: number, sag: number, inset: number) => {
  // A quadratic curve passes halfway to its control point, so a sag of 26 lowers the middle by 13.
  // The inset of 58 equals the x of the left post (540 - 482).
  const d = `M-20 ${y}H${inset}Q540 ${y + sag} ${1080 - inset} ${y}H1100`
  return line(d, 15, '#1E1830') + line(d, 8, across('#9CC8FF', '#F4EFFF', '#FFB08A'))
}

/** A stand for the crowd of one side: two steps and a parapet, 533 × 261. */
const stand = (x: number, colour: string) => {
  const tint = (part: number) => mix(colour, dusk, part)
  // Painted from 4 to 529 past `x`; with stands at 0 and 547 this leaves 4 at the canvas edges and
  // 22 between them.
  return `${block(x + 4, 1572, 525, 261, 34, '#1E1830')}${block(x + 10, 1578, 513, 249, 29, down(tint(0.5), tint(0.66)))}${block(x + 22, 1590, 489, 92, 20, tint(0.42))}${block(x + 22, 1672, 489, 70, 16, tint(0.56))}
   ${line(`M${x + 40} 1600H${x + 490}`, 4, '#ffffff', 'opacity=".18"')}${line(`M${x + 40} 1682H${x + 490}`, 4, '#ffffff', 'opacity=".12"')}${block(x + 10, 1740, 513, 12, 6, down('#FFE07A', '#D98A3A'))}`
}

/**
 * The roofs stand on 1130 but the floor begins at 1112, so it covers their feet. Ropes come after
 * the posts in order to run across them.
 */
export const ring = (stands = true) =>
  svg(
    1080,
    2400,
    `${block(0, 0, 1080, 2400, 0, across('#27406E', '#3A3560@50', '#4A2436'))}${block(0, 0, 1080, 1120, 0, down('#1B183099', '#29243E00@40'))}
     ${oval(0, 980, 640, 620, mist('#4F9BFF', 0.62))}${oval(1080, 980, 640, 620, mist(ember, 0.66))}${oval(540, 760, 460, 420, mist('#F7B2C8', 0.4))}
     ${faded(0.26, cloud(190, 360, 1.1, '#9CC2FF', '#5C7FC4') + cloud(860, 300, 1.2, '#FFB59A', '#B5606A') + cloud(560, 470, 0.8, '#CDB6EE', '#8C74B4'))}
     ${roofs(1130, 420, 0.34, 'far roofs')}${roofs(1130, 250, 0.64, 'near roofs')}${gong}
     ${block(-20, 1112, 1120, 454, 0, '#1E1830')}${block(-20, 1120, 1120, 432, 0, across('#4C7CC8', '#6E6298@50', '#B25A4C'))}${block(-20, 1120, 1120, 20, 0, '#ffffff', 'opacity=".2"')}
     ${oval(540, 1330, 360, 128, 'none', 'stroke="#FFE9B8" stroke-width="9" opacity=".34"')}${oval(540, 1330, 118, 42, '#FFE9B8', 'opacity=".14"')}${oval(340, 1276, 250, 84, mist('#BFE0FF', 0.6))}${oval(740, 1276, 250, 84, mist('#FFD0B0', 0.6))}
     ${both(side => post(540 + side * 482, 1132, 250, side < 0 ? azure : ember))}${rope(936, 26, 58)}${rope(1008, 24, 58)}${rope(1078, 20, 58)}
     ${block(-20, 1548, 1120, 24, 0, down('#FFE07A', '#D98A3A'))}${block(-20, 1570, 1120, 840, 0, down(`${dusk}@0`, `${dusk}@100`))}
     ${stands ? stand(0, azure) + stand(547, ember) : ''}`,
  )
