import { headStencil, lion, lionHead } from '../cast/lion'
import { morning } from '../cast/scenery'
import { block, halo, disc, slant, sprite, svg } from '../kit/svg'
import { inFolder, type Picture } from './row'

const face = (size: number, head: number) => {
  const at = (size - head) / 2
  return sprite(lionHead(), at, at + head * 0.01, head, head)
}

export const app: Picture[] = inFolder('assets/app', [
  {
    file: 'icon.png',
    width: 1024,
    height: 1024,
    opaque: true,
    draw: () =>
      svg(
        1024,
        1024,
        `${block(0, 0, 1024, 1024, 0, slant('#8B83F5', '#B3A8FB', '#F3C9F6'))}${disc(512, 512, 520, halo('#FFFFFF88', '#FFFFFF00'))}${face(1024, 840)}`,
      ),
  },
  { file: 'adaptive-foreground.png', width: 1024, height: 1024, draw: () => svg(1024, 1024, face(1024, 636)) },
  {
    file: 'adaptive-monochrome.png',
    width: 1024,
    height: 1024,
    draw: () => svg(1024, 1024, headStencil(512, 516, 0.9)),
  },
  { file: 'splash.png', width: 1200, height: 1200, draw: () => lion('walking') },
  { file: 'favicon.png', width: 48, height: 48, opaque: true, draw: () => svg(48, 48, morning(48, 48) + face(48, 44)) },
])
