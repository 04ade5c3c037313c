import { svg } from '../kit/svg'

/** A picture: SVG text of this size, drawn to `file`. Its ground is transparent unless it is opaque. */
export interface Picture {
  file: string
  width: number
  height: number
  opaque?: boolean
  draw: () => string
}

/** Any other file: made anew when what it is made from changes. */
export interface Product {
  file: string
  from: () => string
  make: () => Promise<Buffer | string>
}

export type Row = Picture | Product

export const isPicture = (row: Row): row is Picture => 'draw' in row

/** Puts a list into its folder. */
export const inFolder = <R extends Row>(folder: string, rows: R[]): R[] =>
  rows.map(row => ({ ...row, file: `${folder}/${row.file}` }))

/** A picture whose drawing fills its own canvas. */
export const picture = (file: string, width: number, height: number, drawing: () => string): Picture => ({
  file,
  width,
  height,
  draw: () => svg(width, height, drawing()),
})
export const scene = (...row: Parameters<typeof picture>): Picture => ({ ...picture(...row), opaque: true })
