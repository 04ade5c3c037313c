/** Units of the design canvas, y downwards. */
export type Point = readonly [x: number, y: number]
/** Left, top, width, height. */
export type Rectangle = readonly [left: number, top: number, width: number, height: number]

export interface VodRoomGeometry {
  center: Point
  /** Just inside the door, where the killer stands to strike. */
  entry: Point
  /** What lights up when the room is chosen, and what can be pressed to choose it. */
  glow: Rectangle
  /** Where the sign hangs. */
  label: Point
  /** Left edge of what is staked on the room. */
  amountLabel: number
  /** Where figures may stand. */
  safeZone: Rectangle
  /** From the junction of the corridors to the door. */
  doorRoute: readonly Point[]
}

/** By room; a room's place in the list is its number everywhere in the game. */
export const roomNames = ['办公室', '杂物间', '医务室', '休息区', '实验室', '厨房', '卫生间', '通讯室'] as const

/** As the server calls the rooms. */
export const roomKeys = roomNames.map((_, room) => String(room))

export const spawnPoint: Point = [750, 1900]
export const ghostSpawnPoint: Point = [1000, 1940]

const junction: Point = [750, 1343]
const westCorner: Point = [295, 1343]
const northCorner: Point = [295, 875]

export const roomLayout: readonly VodRoomGeometry[] = [
  {
    center: [240, 732],
    entry: [306, 738],
    glow: [4, 466, 383, 298],
    label: [124, 445],
    amountLabel: 30,
    safeZone: [24, 679, 342, 83],
    doorRoute: [junction, westCorner, northCorner, [306, 875], [306, 792]],
  },
  {
    center: [605, 690],
    entry: [510, 738],
    glow: [418, 467, 352, 297],
    label: [494, 445],
    amountLabel: 437,
    safeZone: [530, 630, 160, 112],
    doorRoute: [junction, westCorner, northCorner, [510, 875], [510, 792]],
  },
  {
    center: [934, 705],
    entry: [903, 738],
    glow: [805, 477, 275, 287],
    label: [906, 450],
    amountLabel: 824,
    safeZone: [877, 625, 125, 132],
    doorRoute: [junction, westCorner, northCorner, [903, 875], [903, 792]],
  },
  {
    center: [110, 1122],
    entry: [159, 1023],
    glow: [0, 797, 194, 435],
    label: [24, 788],
    amountLabel: 12,
    safeZone: [12, 1000, 176, 224],
    doorRoute: [junction, westCorner, [295, 1023], [208, 1023]],
  },
  {
    center: [575, 1155],
    entry: [746, 1202],
    glow: [394, 966, 407, 266],
    label: [484, 938],
    amountLabel: 418,
    safeZone: [415, 1070, 310, 155],
    doorRoute: [junction, [746, 1343], [746, 1261]],
  },
  {
    center: [933, 1302],
    entry: [880, 1343],
    glow: [834, 968, 246, 576],
    label: [886, 938],
    amountLabel: 851,
    safeZone: [849, 1160, 164, 275],
    doorRoute: [junction, [817, 1343]],
  },
  {
    center: [214, 1625],
    entry: [280, 1503],
    glow: [0, 1437, 333, 312],
    label: [60, 1406],
    amountLabel: 20,
    safeZone: [107, 1510, 215, 222],
    doorRoute: [junction, [280, 1343], [280, 1437]],
  },
  {
    center: [515, 1640],
    entry: [421, 1503],
    glow: [367, 1437, 291, 312],
    label: [547, 1401],
    amountLabel: 388,
    safeZone: [388, 1540, 245, 194],
    doorRoute: [junction, [421, 1343], [421, 1437]],
  },
]

export const roomAt = (room: number): VodRoomGeometry => {
  const found = roomLayout[room]
  if (!found) throw new Error(`There is no room ${room}`)
  return found
}
