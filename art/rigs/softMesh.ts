import type { BoneEntry, MeshEntry } from '#/games/kit/skeleton/document'

import { seenFrom, setupWorld } from './motion'

interface Sheet {
  width: number
  height: number
  columns: number
  rows: number
  /** Where a point of the picture lies in the world; u and v run from 0 to 1, v downwards. */
  at: (u: number, v: number) => readonly [x: number, y: number]
  /** The bones that pull it, each the more the nearer it is. */
  bones: readonly string[]
  /** How far a bone's pull reaches, in units. */
  reach: number
}

/** A picture as a grid that bends with its bones. A vertex follows its four nearest. */
export const softMesh = (skeleton: readonly BoneEntry[], sheet: Sheet): MeshEntry => {
  const { width, height, columns, rows, at, bones, reach } = sheet
  const world = setupWorld(skeleton)
  const uvs: number[] = []
  const vertices: number[] = []
  const triangles: number[] = []
  const short = (value: number, digits = 2) => Number(value.toFixed(digits))
  for (let row = 0; row <= rows; row++)
    for (let column = 0; column <= columns; column++) {
      const [u, v] = [column / columns, row / rows]
      const [x, y] = at(u, v)
      uvs.push(short(u, 4), short(v, 4))
      const pulls = bones
        .map(name => {
          const matrix = world.get(name) ?? [1, 0, 0, 1, 0, 0]
          return { name, matrix, pull: Math.exp(-(((x - matrix[4]) / reach) ** 2) - ((y - matrix[5]) / reach) ** 2) }
        })
        .sort((a, b) => b.pull - a.pull)
        .slice(0, 4)
        .filter(({ pull }, i, all) => pull > 0.02 * (all[0]?.pull ?? 1))
      const sum = pulls.reduce((total, { pull }) => total + pull, 0)
      vertices.push(pulls.length)
      for (const { name, matrix, pull } of pulls) {
        const index = skeleton.findIndex(bone => bone.name === name)
        vertices.push(index, ...seenFrom(matrix, x, y).map(value => short(value)), short(pull / sum, 4))
      }
      if (row === rows || column === columns) continue
      const corner = row * (columns + 1) + column
      triangles.push(corner, corner + 1, corner + columns + 1, corner + 1, corner + columns + 2, corner + columns + 1)
    }
  return { type: 'mesh', uvs, triangles, vertices, hull: 2 * (columns + rows), width, height }
}
