import { type Point, roomAt, roomLayout } from './rooms'
import { randomPointInRoom } from './seeds'

export interface VodStoneFlight {
  id: string
  source: Point
  burst: Point
  midpoint: Point
  target: Point
  delay: number
}

const WAVES = [0, 1, 2, 3]

/** From the hunted room to each of the others, four times; the same on every phone. */
export const buildFlights = (ghostRoom: number): VodStoneFlight[] => {
  const source = roomAt(ghostRoom).center
  const [x, y] = source
  const others = roomLayout.map((_, room) => room).filter(room => room !== ghostRoom)
  return WAVES.flatMap(wave =>
    others.map((room, place) => {
      const angle = (place / others.length) * 2 * Math.PI + wave * 0.38
      const burst: Point = [x + Math.cos(angle) * (54 + 8 * wave), y + Math.sin(angle) * (42 + 7 * wave)]
      const target = randomPointInRoom(room, ghostRoom * 10_007 + room * 977 + wave * 131)
      const side = place % 2 ? 1 : -1
      return {
        id: [ghostRoom, room, wave].join('-'),
        source,
        burst,
        midpoint: [(burst[0] + target[0]) / 2 + side * (42 + 7 * wave), (burst[1] + target[1]) / 2 - 36],
        target,
        delay: 115 * wave + 12 * place,
      }
    }),
  )
}
