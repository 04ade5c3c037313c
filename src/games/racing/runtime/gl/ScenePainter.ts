import { type TriangleBatch, VERTEX_FLOATS } from '#/games/kit/skeleton/TriangleBatch'

export interface GlContext extends WebGLRenderingContext {
  /** Presents the frame. */
  endFrameEXP(): void
}

/** How the points of a texture become colour. */
export interface Material {
  page: WebGLTexture
  /** Colour that holds its alpha already, colour beside its alpha, or distances to an edge. */
  kind: 'premultiplied' | 'straight' | 'distance'
  /** The distance at which a letter ends, and the width of its soft border; both of a field from 0 to 1. */
  edge?: number
  softness?: number
}

const VERTEX_SHADER = `
attribute vec2 point;
attribute vec2 corner;
attribute vec4 colour;
uniform vec2 stage;
varying vec2 at;
varying vec4 light;
void main() {
  at = corner;
  light = colour;
  gl_Position = vec4(point / stage * 2.0 - 1.0, 0.0, 1.0);
}`

const FRAGMENT_SHADER = `
precision mediump float;
uniform sampler2D page;
uniform vec3 material;
varying vec2 at;
varying vec4 light;
void main() {
  vec4 found = texture2D(page, at);
  if (material.x > 1.5) found = vec4(smoothstep(material.y - material.z, material.y + material.z, found.r));
  else if (material.x > 0.5) found.rgb *= found.a;
  gl_FragColor = found * light;
}`

const KINDS = { premultiplied: 0, straight: 1, distance: 2 }
const ATTRIBUTES = [
  ['point', 0, 2],
  ['corner', 2, 2],
  ['colour', 4, 4],
] as const
const FLOAT_BYTES = Float32Array.BYTES_PER_ELEMENT
const INDEX_BYTES = Uint16Array.BYTES_PER_ELEMENT

const link = (gl: GlContext) => {
  const program = gl.createProgram()
  for (const [type, source] of [
    [gl.VERTEX_SHADER, VERTEX_SHADER],
    [gl.FRAGMENT_SHADER, FRAGMENT_SHADER],
  ] as const) {
    const shader = gl.createShader(type)
    if (!shader) throw new Error('The GL context makes no shaders')
    gl.shaderSource(shader, source)
    gl.compileShader(shader)
    if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) throw new Error(`Shader: ${gl.getShaderInfoLog(shader)}`)
    gl.attachShader(program, shader)
  }
  ATTRIBUTES.forEach(([name], index) => gl.bindAttribLocation(program, index, name))
  gl.linkProgram(program)
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) throw new Error(`Program: ${gl.getProgramInfoLog(program)}`)
  return program
}

/** Draws triangles of pictures, figures and letters on one surface, whose units are the scene's, with y upwards. */
export class ScenePainter {
  private readonly material: WebGLUniformLocation | null

  constructor(
    private readonly gl: GlContext,
    width: number,
    height: number,
    ground: readonly [number, number, number, number],
  ) {
    const program = link(gl)
    gl.useProgram(program)
    gl.uniform2f(gl.getUniformLocation(program, 'stage'), width, height)
    gl.uniform1i(gl.getUniformLocation(program, 'page'), 0)
    this.material = gl.getUniformLocation(program, 'material')
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer())
    ATTRIBUTES.forEach(([, offset, size], index) => {
      gl.enableVertexAttribArray(index)
      gl.vertexAttribPointer(index, size, gl.FLOAT, false, VERTEX_FLOATS * FLOAT_BYTES, offset * FLOAT_BYTES)
    })
    gl.enable(gl.BLEND)
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
    gl.clearColor(...ground)
  }

  loadPage(picture: TexImageSource): WebGLTexture {
    const { gl } = this
    const page = gl.createTexture()
    gl.bindTexture(gl.TEXTURE_2D, page)
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture)
    for (const side of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) gl.texParameteri(gl.TEXTURE_2D, side, gl.CLAMP_TO_EDGE)
    for (const way of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER]) gl.texParameteri(gl.TEXTURE_2D, way, gl.LINEAR)
    return page
  }

  /** The batch's textures are numbers in the list of materials. */
  paint({ vertices, vertexCount, indices, indexCount, runs }: TriangleBatch, materials: readonly Material[]) {
    const { gl } = this
    gl.viewport(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight)
    gl.clear(gl.COLOR_BUFFER_BIT)
    gl.bufferData(gl.ARRAY_BUFFER, vertices.subarray(0, vertexCount * VERTEX_FLOATS), gl.STREAM_DRAW)
    gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, indices.subarray(0, indexCount), gl.STREAM_DRAW)
    for (const { texture, firstIndex, count } of runs) {
      const material = materials[texture]
      if (!material) throw new Error(`There is no material ${texture}`)
      const { page, kind, edge = 0, softness = 0 } = material
      gl.bindTexture(gl.TEXTURE_2D, page)
      gl.uniform3f(this.material, KINDS[kind], edge, softness)
      gl.drawElements(gl.TRIANGLES, count, gl.UNSIGNED_SHORT, firstIndex * INDEX_BYTES)
    }
    gl.endFrameEXP()
  }
}
