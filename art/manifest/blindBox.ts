import { giftBox } from '../cast/giftBox'
import { svg } from '../kit/svg'
import { inFolder, type Picture } from './row'

export const blindBox: Picture[] = inFolder('assets/blind-box', [
  { file: 'hero.webp', width: 720, height: 720, draw: () => svg(720, 720, giftBox()) },
])
