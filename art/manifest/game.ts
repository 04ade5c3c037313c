import { plum } from '../kit/colours'
import { gloss } from '../kit/glaze'
import { disc, down, line, svg } from '../kit/svg'
import type { Picture } from './row'

const close = () =>
  svg(
    144,
    144,
    `${disc(72, 72, 68, down('#7A5299', plum, '#3E2259'))}${gloss(50, 36, 20, 8, 0.35)}${line('M48 48L96 96M96 48L48 96', 14, '#fff')}`,
  )

export const game: Picture[] = [
  { file: 'assets/game/ri-ded-aziri/doomsday/ui/close.png', width: 144, height: 144, draw: close },
]
