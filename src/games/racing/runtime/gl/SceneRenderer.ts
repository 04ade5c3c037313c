/*
 * Loads what a scene needs and turns it into one batch of triangles per frame, which the painter
 * then draws. For each frame the graph visits the visible nodes in drawing order; each is entered
 * into the batch with its frame and sides, and then adds its triangles under a material number.
 * Materials, figures, laid out lines and cut polygons are kept between frames, so the numbers in a
 * batch must go on matching the list of materials. The graph in turn asks back for the place of a
 * bone when a node hangs on a figure.
 */
import { readAtlas } from '#/games/kit/skeleton/atlas'
import { Figure } from '#/games/kit/skeleton/Figure'
import { readSkeleton, type SkeletonData } from '#/games/kit/skeleton/skeletonData'
import { readColour } from '#/games/kit/skeleton/timelines'
import { loadLocalPicture, readLocalText } from '#/platform/localFiles'

import { type Frame, scaleOf, UPSIDE_DOWN, within } from '../geometry/frame'
import { sightOf } from '../geometry/sight'
import { textureCorners } from '../geometry/sprite'
import { type Surface, surfaceOf } from '../geometry/surface'
import { trianglesOf } from '../geometry/triangles'
import type { GameRuntimeScene, GameRuntimeUpdatePacket, PolygonNode, SpineNode, SpriteNode, TextNode } from '../scene'
import { CELL, fieldPart, layLine, WIDEST_RIM } from './letters'
import { SceneBatch } from './SceneBatch'
import { type DrawnNode, type Placement, SceneGraph } from './SceneGraph'
import { type Material, ScenePainter } from './ScenePainter'

/**
 * Two triangles that share the diagonal from the first corner to the third, for corners that run
 * clockwise from the upper left.
 */
const QUAD = [0, 1, 2, 2, 3, 0]
const GLYPHS = '(glyphs)'
const WHITE = '(white)'
/** Pixels over which a letter's border fades. */
const BORDER = 0.6

type Colour = [red: number, green: number, blue: number, alpha: number]

/** Remembers what each key means: a frame asks for dozens, and always for the same. */
const remembered = <K, T>(
  known: { get(key: K): T | undefined; set(key: K, value: T): unknown },
  read: (key: K) => T,
) => {
  return (key: K) => {
    const value = known.get(key) ?? read(key)
    known.set(key, value)
    return value
  }
}

/**
 * The remembered array is shared by all who ask for the same text, so it must not be changed;
 * colourOf builds a new one.
 */
const readHex = remembered(new Map<string, Colour>(), text => readColour(text.slice(1)))
const colourOf = (text = '#FFFFFF', alpha = 1): Colour => {
  const [red, green, blue, own] = readHex(text)
  return [red, green, blue, own * alpha]
}
const lineOf = remembered(new Map<string, ReturnType<typeof layLine>>(), layLine)
/**
 * Known by the node object itself: a packet that replaces the node has its points cut anew, but
 * points changed in place would keep their old triangles.
 */
const shapeOf = remembered(new WeakMap<PolygonNode, number[]>(), ({ points }) => trianglesOf(points))

/**
 * Refilled for each rectangle, so its content holds only until the next one.
 */
const corners = new Float32Array(8)

/** Draws a scene on a GL surface as it is at a time. */
export class SceneRenderer {
  private readonly graph: SceneGraph
  private readonly batch = new SceneBatch()
  private readonly figures = new Map<string, Figure>()
  private readonly materials: Material[] = []
  private readonly materialNumbers = new Map<string, number>()

  private constructor(
    scene: GameRuntimeScene,
    surface: Surface,
    /** Pixels of a unit of the surface. */
    private readonly resolution: number,
    private readonly painter: ScenePainter,
    private readonly pages: ReadonlyMap<string, WebGLTexture>,
    private readonly skeletons: ReadonlyMap<string, SkeletonData>,
  ) {
    this.graph = new SceneGraph(scene, surface, this.findBone)
  }

  /** Resolves when every picture and skeleton of the scene is there. */
  static async load(scene: GameRuntimeScene, gl: WebGLRenderingContext, glyphs: string): Promise<SceneRenderer> {
    const files = [...scene.textures, { id: GLYPHS, uri: glyphs }]
    const spines = scene.nodes.filter((node): node is SpineNode => node.type === 'spine')
    // One file that can't be read makes the whole load fail. Skeletons are read just for the
    // figures in the scene's nodes at this time, so a figure that comes later has to use one of
    // them.
    const [pictures, skeletons] = await Promise.all([
      Promise.all(files.map(async ({ id, uri }) => [id, await loadLocalPicture(uri)] as const)),
      Promise.all(
        spines.map(async ({ spine: { skeletonUri, atlasUri } }) => {
          const [atlas, document] = await Promise.all([atlasUri, skeletonUri].map(readLocalText))
          return [skeletonUri, readSkeleton(JSON.parse(document ?? ''), readAtlas(atlas ?? ''))] as const
        }),
      ),
    ])
    const surface = surfaceOf(scene, gl.drawingBufferWidth, gl.drawingBufferHeight)
    const painter = new ScenePainter(gl, surface, colourOf(scene.clearColor ?? '#00000000'))
    const pages = new Map(pictures.map(([id, picture]) => [id, painter.loadPage(picture)]))
    pages.set(WHITE, painter.whitePage())
    // With 400 pixels across a surface 200 units wide this is 2.
    const resolution = gl.drawingBufferWidth / surface.width
    return new SceneRenderer(scene, surface, resolution, painter, pages, new Map(skeletons))
  }

  apply = (packet: GameRuntimeUpdatePacket) => this.graph.apply(packet)

  draw(timeMs: number) {
    this.batch.clear()
    this.graph.eachDrawn(timeMs, (node, placement) => {
      this.batch.enter(placement.frame, placement.sides)
      this.drawNode(node, placement, timeMs)
    })
    this.painter.paintFrame(this.batch, this.materials)
  }

  private drawNode(node: DrawnNode, placement: Placement, timeMs: number) {
    const { alpha, around, frame, pose, sides } = placement
    switch (node.type) {
      case 'sprite':
        return this.drawSprite(node, alpha, timeMs)
      case 'text':
        return this.drawText(node, placement)
      case 'polygon':
        return this.drawPolygon(node, alpha)
      case 'visibility':
        // The walls are given in the parent's terms, so the cone is too: its own place and
        // rotation go into sightOf, and entering the node's frame would apply them twice.
        this.batch.enter(around, sides)
        return this.batch.addShaded(this.material(WHITE, 'premultiplied'), sightOf(node, pose, pose.rotation), alpha)
      case 'spine':
        // A figure's y points up, so it is flipped inside the node's frame before it is drawn.
        this.batch.enter(within(frame, UPSIDE_DOWN), sides)
        return this.drawFigure(node, alpha, timeMs)
    }
  }

  private material(textureId: string, kind: Material['kind'], edge = 0, softness = 0) {
    const key = `${textureId}:${kind}:${edge}:${softness}`
    const known = this.materialNumbers.get(key)
    if (known !== undefined) return known
    const page = this.pages.get(textureId)
    if (!page) throw new Error(`The scene has no texture ${textureId}`)
    // Push returns the new length, so one less is the position that the batch uses as its texture
    // number.
    const number = this.materials.push({ page, kind, edge, softness }) - 1
    this.materialNumbers.set(key, number)
    return number
  }

  private drawRectangle(
    material: number,
    [x, y, width, height]: readonly [number, number, number, number],
    uvs: Float32Array,
    colour: Colour,
  ) {
    corners.set([x, y, x + width, y, x + width, y + height, x, y + height])
    this.batch.add(material, corners, uvs, QUAD, colour, false)
  }

  private drawSprite(node: SpriteNode, alpha: number, timeMs: number) {
    const { textureId, width, height, anchorX = 0.5, anchorY = 0.5, tint } = node
    // The anchor lies on the node's origin: at 0.5 a width of 20 runs from -10 to 10.
    const box = [-anchorX * width, -anchorY * height, width, height] as const
    this.drawRectangle(this.material(textureId, 'straight'), box, textureCorners(node, timeMs), colourOf(tint, alpha))
  }

  private drawPolygon(node: PolygonNode, alpha: number) {
    const { points, color, colors } = node
    // A point without a colour of its own takes the node's, or else white. The placement's alpha
    // is left out here, as addShaded applies it.
    const colours = points.flatMap((_, i) => colourOf(colors?.[i] ?? color))
    const shape = { points: points.flatMap(({ x, y }) => [x, y]), colours, triangles: shapeOf(node) }
    this.batch.addShaded(this.material(WHITE, 'premultiplied'), shape, alpha)
  }

  /** One line in the middle of its box, made smaller where it would not fit. */
  private drawText(node: TextNode, { frame, alpha }: Placement) {
    const { text, fontSize, width, height, anchorX = 0.5, anchorY = 0.5, strokeWidth = 0 } = node
    const { letters, length } = lineOf(text)
    // The length is in units of the font size: at size 20 and length 10 a box 100 wide brings the
    // size down to 10. The lower bound of 1 keeps an empty line from dividing by zero.
    const size = Math.min(fontSize, width / Math.max(1, length))
    const left = (0.5 - anchorX) * width - (length * size) / 2
    const middle = (0.5 - anchorY) * height
    const side = CELL * size
    // In steps, as each softness is a material of its own.
    const softness = Math.ceil(100 * fieldPart(BORDER / this.resolution / scaleOf(frame), size)) / 100
    // Half the stroke lies outside the letter's edge, and the letter itself covers the other half.
    const rim = Math.min(WIDEST_RIM, fieldPart(strokeWidth / 2, size))
    const letterAt = (material: number, colour: Colour) => {
      for (const { centre, uvs } of letters)
        this.drawRectangle(material, [left + centre * size - side / 2, middle - side / 2, side, side], uvs, colour)
    }
    // The rims of the whole line are drawn before its letters, so no rim covers a neighbour. A
    // lower edge value lets more of the distance field through, which makes the shape wider.
    if (strokeWidth > 0)
      letterAt(this.material(GLYPHS, 'distance', 0.5 - rim, softness), colourOf(node.strokeColor, alpha))
    letterAt(this.material(GLYPHS, 'distance', 0.5, softness), colourOf(node.color, alpha))
  }

  private drawFigure(node: SpineNode, alpha: number, timeMs: number) {
    const figure = this.pose(node, timeMs)
    // Set at each drawing, since the figure is kept and would still have the alpha of the frame
    // before.
    figure.colour = [1, 1, 1, alpha]
    figure.draw(this.batch, this.material(node.textureId, 'premultiplied'))
  }

  private findBone = (node: SpineNode, bone: string, timeMs: number): Frame => {
    const frame = this.pose(node, timeMs).boneFrame(bone)
    if (!frame) throw new Error(`The figure ${node.id} has no bone ${bone}`)
    // Flipped on both sides, so that the bone's place and its own axes both have y downwards: a
    // bone 10 up and turned a quarter comes out at y -10, turned a quarter the other way.
    return within(within(UPSIDE_DOWN, frame), UPSIDE_DOWN)
  }

  /** The node's figure as it is at a time. */
  private pose({ id, spine }: SpineNode, timeMs: number) {
    const figure = this.figure(id, spine)
    const animation = figure.data.animations.get(spine.animation)
    if (!animation) throw new Error(`The figure ${id} has no animation ${spine.animation}`)
    const { speed = 1, loop, startMs } = spine
    // Before its start the figure holds the animation's first moment.
    const seconds = Math.max(0, ((timeMs - startMs) / 1000) * speed)
    // With a duration of 2, second 3 of a loop shows second 1. A duration of 0 is not looped, as
    // the remainder would be NaN.
    figure.show(animation, loop && animation.duration ? seconds % animation.duration : seconds)
    return figure
  }

  private figure(id: string, { skeletonUri, skin }: SpineNode['spine']) {
    // The node's id is part of the key because a figure holds a pose and a colour; two nodes may
    // share skeleton data but not a figure.
    const key = `${id} ${skeletonUri} ${skin}`
    const known = this.figures.get(key)
    if (known) return known
    const data = this.skeletons.get(skeletonUri)
    if (!data) throw new Error(`The figure ${id} came without its skeleton`)
    const figure = new Figure(data, skin)
    this.figures.set(key, figure)
    return figure
  }
}
