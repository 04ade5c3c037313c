import { coral, ink, lion as C, violet } from '../kit/colours'
import { leaf } from '../kit/glaze'
import { both, disc, down, line, oval, place, sphere, times } from '../kit/svg'

const fur = sphere(C.furLight, `${C.fur}@55`, C.furDeep)
const tuft = down(C.maneTip, `${C.mane}@70`, C.maneDeep)

/** A cub's limbs, where they stand on the whole figure. The left side is the lit one. */
export const cubParts = {
  leg: (side: -1 | 1) => line(`M${side * 16}-44V-16`, 20, side < 0 ? C.fur : C.furDeep),
  shoe: (side: -1 | 1) =>
    `<path d="M${side * 16 - 15}-4h34q0-16-16-18h-10q-10 2-8 18Z" fill="#fff"/><path d="M${side * 16 - 15}-4h34v5h-34Z" fill="${coral}"/>`,
  trunk: (jersey: string = violet.own) => `<rect x="-34" y="-72" width="68" height="38" rx="16" fill="${jersey}"/>`,
  arm: (side: -1 | 1) => line(`M${side * 38}-84Q${side * 62}-70 ${side * 56}-50`, 17, side < 0 ? C.fur : C.furDeep),
  head: `<g transform="translate(0-122)">${times(12, i => place(0, 0, i * 30, 1, leaf(0, -34, 0, 0.2, tuft)))}</g>${both(side => disc(side * 40, -156, 14, fur) + disc(side * 40, -154, 8, C.blush, 'opacity=".75"'))}<ellipse cy="-118" rx="54" ry="48" fill="${fur}"/>
    ${oval(0, -97, 25, 17, C.cream)}${both(side => oval(side * 38, -100, 9, 6, C.blush, 'opacity=".6"'))}<path d="M-7-108Q0-111 7-108Q6-101 0-100Q-6-101-7-108Z" fill="${C.nose}"/>`,
  eye: (side: -1 | 1) =>
    `<ellipse cx="${side * 21}" cy="-116" rx="8" ry="11" fill="${ink}"/><circle cx="${side * 21 - 2}" cy="-120" r="3" fill="#fff"/>`,
  mouth: line('M-8-94q8 8 16 0', 5, ink),
}
