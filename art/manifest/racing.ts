import { racingCar, yaochi } from '../cast/car'
import { cloud } from '../cast/scenery'
import { block, down, faded, line, shape, svg } from '../kit/svg'
import { inFolder, type Picture } from './row'

const width = 3300

/** Noon at the sea. The edges join, and the middle is sky and a low horizon only, since it is also shown enlarged. */
const coast = () => {
  const joined = (draw: (shift: number) => string) => [-width, 0, width].map(draw).join('')
  const clouds: [x: number, y: number, size: number][] = [
    [120, 150, 0.42],
    [560, 96, 0.56],
    [860, 220, 0.32],
    [2460, 130, 0.5],
    [2820, 212, 0.36],
    [3180, 96, 0.44],
  ]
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

export const racing: Picture[] = inFolder('assets/game/vori-duva-vov-ezur', [
  { file: 'ui/background.jpg', width, height: 528, opaque: true, draw: coast },
  { file: 'cars/yaochi/result.png', width: 720, height: 450, draw: () => svg(720, 450, racingCar(yaochi)) },
])
