import { readAtlas } from '#/games/kit/skeleton/atlas'
import { Figure } from '#/games/kit/skeleton/Figure'
import { readSkeleton, type SkeletonData } from '#/games/kit/skeleton/skeletonData'
import { readColour } from '#/games/kit/skeleton/timelines'
import { TriangleBatch } from '#/games/kit/skeleton/TriangleBatch'
import { loadLocalPicture, readLocalText } from '#/platform/localFiles'

import type { GameRuntimeScene, GameRuntimeUpdatePacket, SpineNode, SpriteNode, TextNode } from '../scene'
import { advanceOf, raceGlyphs } from './glyphPage'
import { type Placement, SceneGraph } from './SceneGraph'
import { type GlContext, type Material, ScenePainter } from './ScenePainter'

const QUAD = [0, 1, 2, 2, 3, 0]
const FULL = Float32Array.of(0, 0, 1, 0, 1, 1, 0, 1)
const CHARACTERS = Array.from(raceGlyphs.characters)
const ROWS = Math.ceil(CHARACTERS.length / raceGlyphs.columns)
const GLYPHS = '(glyphs)'

type Colour = [red: number, green: number, blue: number, alpha: number]

/** Remembers what each text means: a frame asks for dozens, and always for the same. */
const remembered = <T>(read: (text: string) => T) => {
  const known = new Map<string, T>()
  return (text: string) => {
    const value = known.get(text) ?? read(text)
    known.set(text, value)
    return value
  }
}

const readHex = remembered(text => readColour(text.slice(1).padEnd(8, 'f')))
const colourOf = (text = '#FFFFFF', alpha = 1): Colour => {
  const [red, green, blue, own] = readHex(text)
  return [red, green, blue, own * alpha]
}

const lineOf = remembered(text => {
  const letters = Array.from(text, character => ({
    place: CHARACTERS.indexOf(character),
    advance: advanceOf(character),
  }))
  return { letters, wide: letters.reduce((sum, { advance }) => sum + advance, 0) }
})

const points = new Float32Array(8)

/** Draws a scene on a GL surface as it is at a time. */
export class SceneRenderer {
  private readonly graph: SceneGraph
  private readonly batch = new TriangleBatch()
  private readonly figures = new Map<string, Figure>()
  private readonly materials: Material[] = []
  private readonly materialNumbers = new Map<string, number>()

  private constructor(
    private readonly scene: GameRuntimeScene,
    private readonly gl: GlContext,
    private readonly painter: ScenePainter,
    private readonly pages: ReadonlyMap<string, WebGLTexture>,
    private readonly skeletons: ReadonlyMap<string, SkeletonData>,
  ) {
    this.graph = new SceneGraph(scene)
  }

  /** Resolves when every picture and skeleton of the scene is there. */
  static async load(scene: GameRuntimeScene, gl: GlContext, glyphs: string): Promise<SceneRenderer> {
    const files = [...scene.textures, { id: GLYPHS, uri: glyphs }]
    const spines = scene.nodes.filter((node): node is SpineNode => node.type === 'spine')
    const [pictures, skeletons] = await Promise.all([
      Promise.all(files.map(async ({ id, uri }) => [id, await loadLocalPicture(uri)] as const)),
      Promise.all(
        spines.map(async ({ spine: { skeletonUri, atlasUri } }) => {
          const [atlas, document] = await Promise.all([atlasUri, skeletonUri].map(readLocalText))
          return [skeletonUri, readSkeleton(JSON.parse(document ?? ''), readAtlas(atlas ?? ''))] as const
        }),
      ),
    ])
    const painter = new ScenePainter(gl, scene.designWidth, scene.designHeight, colourOf(scene.clearColor))
    const pages = new Map(pictures.map(([id, picture]) => [id, painter.loadPage(picture)]))
    return new SceneRenderer(scene, gl, painter, pages, new Map(skeletons))
  }

  apply = (packet: GameRuntimeUpdatePacket) => this.graph.apply(packet)

  draw(timeMs: number) {
    this.batch.clear()
    this.graph.eachDrawn(timeMs, (node, place) => {
      if (node.type === 'sprite') this.drawSprite(node, place)
      else if (node.type === 'text') this.drawText(node, place)
      else this.drawFigure(node, place, timeMs)
    })
    this.painter.paint(this.batch, this.materials)
  }

  private material(textureId: string, kind: Material['kind'], edge = 0, softness = 0) {
    const key = `${textureId}:${kind}:${edge}:${softness}`
    const known = this.materialNumbers.get(key)
    if (known !== undefined) return known
    const page = this.pages.get(textureId)
    if (!page) throw new Error(`The scene has no texture ${textureId}`)
    const number = this.materials.push({ page, kind, edge, softness }) - 1
    this.materialNumbers.set(key, number)
    return number
  }

  /** A rectangle by its left and upper edge. The surface counts from below. */
  private quad(
    material: number,
    x: number,
    y: number,
    width: number,
    height: number,
    uvs: Float32Array,
    colour: Colour,
  ) {
    const top = this.scene.designHeight - y
    const bottom = top - height
    points.set([x, top, x + width, top, x + width, bottom, x, bottom])
    this.batch.add(material, points, uvs, QUAD, colour, false)
  }

  private drawSprite(node: SpriteNode, { x, y, scaleX, scaleY, alpha }: Placement) {
    const { textureId, anchorX = 0.5, anchorY = 0.5, tint } = node
    const width = node.width * scaleX
    const height = node.height * scaleY
    // Most of a long course lies beside the surface.
    const left = x - anchorX * width
    if (left > this.scene.designWidth || left + width < 0) return
    this.quad(
      this.material(textureId, 'straight'),
      left,
      y - anchorY * height,
      width,
      height,
      FULL,
      colourOf(tint, alpha),
    )
  }

  /** One line in the middle of its box, made smaller where it would not fit. */
  private drawText(node: TextNode, { x, y, scaleX, scaleY, alpha }: Placement) {
    const { text, fontSize, anchorX = 0.5, anchorY = 0.5, strokeWidth = 0 } = node
    const { letters, wide } = lineOf(text)
    const size = Math.min(fontSize, node.width / Math.max(1, wide)) * scaleY
    const middleX = x + (0.5 - anchorX) * node.width * scaleX
    const middleY = y + (0.5 - anchorY) * node.height * scaleY
    const { em, cell, reach } = raceGlyphs
    const perUnit = em / size
    const softness = (0.6 * perUnit * this.scene.designWidth) / this.gl.drawingBufferWidth / (2 * reach)
    const rim = (strokeWidth / 2) * perUnit
    const layers = [
      { edge: 0.5 - Math.min(rim, reach - 1) / (2 * reach), colour: colourOf(node.strokeColor, alpha) },
      { edge: 0.5, colour: colourOf(node.color, alpha) },
    ]
    const side = (cell / em) * size
    for (const { edge, colour } of strokeWidth > 0 ? layers : layers.slice(1)) {
      const material = this.material(GLYPHS, 'distance', edge, softness)
      let at = middleX - (wide * size) / 2
      for (const { place, advance } of letters) {
        const centre = at + (advance * size) / 2
        at += advance * size
        if (place >= 0) this.quad(material, centre - side / 2, middleY - side / 2, side, side, glyphUvs(place), colour)
      }
    }
  }

  private drawFigure({ id, textureId, spine }: SpineNode, place: Placement, timeMs: number) {
    const figure = this.figure(id, spine)
    const animation = figure.data.animations.get(spine.animation)
    if (!animation) throw new Error(`The figure ${id} has no animation ${spine.animation}`)
    const { speed = 1, loop, startMs } = spine
    const seconds = Math.max(0, ((timeMs - startMs) / 1000) * speed)
    figure.x = place.x
    figure.y = this.scene.designHeight - place.y
    figure.scaleX = place.scaleX
    figure.scaleY = place.scaleY
    figure.colour = [1, 1, 1, place.alpha]
    figure.show(animation, loop && animation.duration ? seconds % animation.duration : seconds)
    figure.draw(this.batch, this.material(textureId, 'premultiplied'))
  }

  private figure(id: string, { skeletonUri, skin }: SpineNode['spine']) {
    const known = this.figures.get(id)
    if (known) return known
    const data = this.skeletons.get(skeletonUri)
    if (!data) throw new Error(`The figure ${id} came without its skeleton`)
    const figure = new Figure(data, skin)
    this.figures.set(id, figure)
    return figure
  }
}

const glyphPlaces = CHARACTERS.map((_, i) => {
  const left = (i % raceGlyphs.columns) / raceGlyphs.columns
  const top = Math.floor(i / raceGlyphs.columns) / ROWS
  const [right, bottom] = [left + 1 / raceGlyphs.columns, top + 1 / ROWS]
  return Float32Array.of(left, top, right, top, right, bottom, left, bottom)
})
const glyphUvs = (place: number) => glyphPlaces[place] ?? FULL
