/*
 * Draws triangle batches with WebGL through a single shader program. `paint` uploads a batch posed
 * for this frame and draws it run by run, each with its page. Geometry that stays the same is
 * uploaded once with `loadGeometry`, chosen with `take` and then drawn by `stamp` as often as
 * needed, each time with its own place and light. The constructor sets the program, blending and
 * attribute arrays, and later calls rely on that state staying in the context.
 */
import { type Run, type TriangleBatch, VERTEX_FLOATS } from '../skeleton/TriangleBatch'

export interface Size {
  width: number
  height: number
}

/** Triangles that have been handed to the GPU. */
export interface Geometry {
  vertices: WebGLBuffer
  indices: WebGLBuffer
}

/**
 * `place` holds a shift in xy and a scale in zw. The stage from 0 to its size becomes -1 to 1: on
 * a stage 200 wide, a point at 50 shifted by 100 ends at 150 / 200 × 2 - 1 = 0.5.
 */
const VERTEX_SHADER = `
attribute vec2 point;
attribute vec2 corner;
attribute vec4 colour;
uniform vec2 stage;
uniform vec4 place;
uniform vec4 tint;
varying vec2 at;
varying vec4 light;
void main() {
  at = corner;
  light = colour * tint;
  gl_Position = vec4((point * place.zw + place.xy) / stage * 2.0 - 1.0, 0.0, 1.0);
}`

// Half precision would miss the pixels of wide pages on phones.
const FRAGMENT_SHADER = `
precision highp float;
uniform sampler2D page;
varying vec2 at;
varying vec4 light;
void main() {
  gl_FragColor = texture2D(page, at) * light;
}`

/** Place and number of floats of each vertex attribute. */
const ATTRIBUTES = [
  ['point', 0, 2],
  ['corner', 2, 2],
  ['colour', 4, 4],
] as const
const FLOAT_BYTES = 4
/**
 * Belongs to the UNSIGNED_SHORT indices of `stamp`; both must change together.
 */
const INDEX_BYTES = 2

const compile = (gl: WebGLRenderingContext, type: number, source: string) => {
  const shader = gl.createShader(type)
  if (!shader) throw new Error('No shader could be made')
  gl.shaderSource(shader, source)
  gl.compileShader(shader)
  if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) throw new Error(gl.getShaderInfoLog(shader) ?? 'Bad shader')
  return shader
}

/**
 * Attribute locations take effect only when linking, so they are bound before it. Each is the
 * attribute's place in ATTRIBUTES, which the constructor and `take` use as well.
 */
const link = (gl: WebGLRenderingContext, fragmentShader: string) => {
  const program = gl.createProgram()
  gl.attachShader(program, compile(gl, gl.VERTEX_SHADER, VERTEX_SHADER))
  gl.attachShader(program, compile(gl, gl.FRAGMENT_SHADER, fragmentShader))
  ATTRIBUTES.forEach(([name], index) => gl.bindAttribLocation(program, index, name))
  gl.linkProgram(program)
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) throw new Error(gl.getProgramInfoLog(program) ?? 'Bad program')
  return program
}

/** Draws figures on a transparent surface. Its units are those of the stage, with y upwards. */
export class FigurePainter {
  private readonly program: WebGLProgram
  private readonly place: WebGLUniformLocation | null
  private readonly tint: WebGLUniformLocation | null
  /**
   * One pair of buffers, refilled by each `paint`.
   */
  private readonly live: Geometry

  constructor(
    protected readonly gl: WebGLRenderingContext,
    stage: Size,
    /** Gets `page`, `at` and `light`, and may have uniforms of its own. */
    fragmentShader = FRAGMENT_SHADER,
  ) {
    this.program = link(gl, fragmentShader)
    // Uniforms are written to the program in use, so this comes before the first of them.
    gl.useProgram(this.program)
    this.place = this.uniform('place')
    this.tint = this.uniform('tint')
    gl.uniform2f(this.uniform('stage'), stage.width, stage.height)
    // Texture unit 0 is the active one by default, and pages are bound without choosing another.
    gl.uniform1i(this.uniform('page'), 0)
    ATTRIBUTES.forEach((_, index) => gl.enableVertexAttribArray(index))
    gl.enable(gl.BLEND)
    // Colours hold their alpha already; additive light has none.
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
    gl.clearColor(0, 0, 0, 0)
    this.live = this.newGeometry()
  }

  /**
   * Null for a uniform the linked shaders do not use; WebGL ignores writes to a null location, so
   * a fragment shader may do without some.
   */
  protected uniform = (name: string) => this.gl.getUniformLocation(this.program, name)

  loadPage(picture: TexImageSource): WebGLTexture {
    return this.newPage(gl => gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture))
  }

  /**
   * The new texture is bound when `fill` runs, so `fill` only has to upload into it. The page
   * stays bound afterwards.
   */
  protected newPage(fill: (gl: WebGLRenderingContext) => void): WebGLTexture {
    const { gl } = this
    const page = gl.createTexture()
    gl.bindTexture(gl.TEXTURE_2D, page)
    fill(gl)
    // WebGL 1 samples pages whose sides are not powers of two only with clamped edges and filters
    // without mipmaps.
    for (const side of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) gl.texParameteri(gl.TEXTURE_2D, side, gl.CLAMP_TO_EDGE)
    for (const way of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER]) gl.texParameteri(gl.TEXTURE_2D, way, gl.LINEAR)
    return page
  }

  private newGeometry(): Geometry {
    return { vertices: this.gl.createBuffer(), indices: this.gl.createBuffer() }
  }

  private fill({ vertices, indices }: Geometry, batch: TriangleBatch, usage: number) {
    const { gl } = this
    gl.bindBuffer(gl.ARRAY_BUFFER, vertices)
    // Uploads just the used front part of the batch's array, through a view that copies nothing.
    gl.bufferData(gl.ARRAY_BUFFER, batch.vertices.subarray(0, batch.vertexCount * VERTEX_FLOATS), usage)
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, indices)
    gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, batch.indices.subarray(0, batch.indexCount), usage)
  }

  /** Keeps the triangles for all frames to come. */
  loadGeometry(batch: TriangleBatch): Geometry {
    const geometry = this.newGeometry()
    this.fill(geometry, batch, this.gl.STATIC_DRAW)
    return geometry
  }

  /** Begins a frame. */
  clear() {
    const { gl } = this
    // Set for each frame, so a resized drawing buffer is covered in full.
    gl.viewport(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight)
    gl.clear(gl.COLOR_BUFFER_BIT)
  }

  /** What is drawn from here on comes from this geometry and this page. */
  take({ vertices, indices }: Geometry, page: WebGLTexture) {
    const { gl } = this
    gl.bindTexture(gl.TEXTURE_2D, page)
    gl.bindBuffer(gl.ARRAY_BUFFER, vertices)
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, indices)
    // Each pointer remembers the vertex buffer bound at this moment, so the binding above must
    // come first. Within a vertex the attributes start at bytes 0, 8 and 16.
    ATTRIBUTES.forEach(([, offset, size], index) =>
      gl.vertexAttribPointer(index, size, gl.FLOAT, false, VERTEX_FLOATS * FLOAT_BYTES, offset * FLOAT_BYTES),
    )
  }

  /**
   * Draws one run of the geometry last given to `take`, which must be called before it.
   */
  stamp({ firstIndex, count }: Omit<Run, 'texture'>, x = 0, y = 0, scale = 1, brightness = 1, alpha = 1) {
    const { gl } = this
    // Colours are already multiplied by alpha, so fading has to dim them too. Brightness 0.5 with
    // alpha 0.5 gives a tint of 0.25, 0.25, 0.25, 0.5.
    const light = brightness * alpha
    gl.uniform4f(this.place, x, y, scale, scale)
    gl.uniform4f(this.tint, light, light, light, alpha)
    gl.drawElements(gl.TRIANGLES, count, gl.UNSIGNED_SHORT, firstIndex * INDEX_BYTES)
  }

  /** Draws what was posed for this frame alone; the batch's textures are numbers in the list of pages. */
  paint(batch: TriangleBatch, pages: readonly WebGLTexture[], prepare?: (texture: number) => void) {
    // An empty batch leaves the buffers and bindings untouched.
    if (!batch.indexCount) return
    // One upload serves all runs, which differ only in their page and range of indices.
    this.fill(this.live, batch, this.gl.DYNAMIC_DRAW)
    for (const run of batch.runs) {
      const page = pages[run.texture]
      if (!page) throw new Error(`There is no page ${run.texture}`)
      // Called before the run is drawn, so it can set uniforms for that page. `take` follows it
      // and binds page and buffers afresh.
      prepare?.(run.texture)
      this.take(this.live, page)
      this.stamp(run)
    }
  }
}
