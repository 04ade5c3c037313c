import { coral, ink, lion as C, violet } from '../kit/colours'
import { leaf } from '../kit/glaze'
import { both, down, line, place, sphere, times } from '../kit/svg'

const fur = sphere(C.furLight, `${C.fur}@55`, C.furDeep)
const tuft = down(C.maneTip, `${C.mane}@70`, C.maneDeep)

/** Everyone in the games' crowds: a cub, 190 tall, feet on 0,0. */
export const cub = (
  jersey: string = violet.own,
) => `${both(side => line(`M${side * 16}-44V-16`, 20, side < 0 ? C.fur : C.furDeep) + `<path d="M${side * 16 - 15}-4h34q0-16-16-18h-10q-10 2-8 18Z" fill="#fff"/><path d="M${side * 16 - 15}-4h34v5h-34Z" fill="${coral}"/>`)}
  <rect x="-34" y="-72" width="68" height="38" rx="16" fill="${jersey}"/>${line('M-38-84Q-62-70-56-50', 17, C.fur)}${line('M38-84Q62-70 56-50', 17, C.furDeep)}
  <g transform="translate(0-122)">${times(12, i => place(0, 0, i * 30, 1, leaf(0, -34, 0, 0.2, tuft)))}</g><ellipse cy="-118" rx="54" ry="48" fill="${fur}"/>
  ${both(side => `<ellipse cx="${side * 21}" cy="-116" rx="8" ry="11" fill="${ink}"/><circle cx="${side * 21 - 2}" cy="-120" r="3" fill="#fff"/>`)}${line('M-8-98q8 8 16 0', 5, ink)}`
