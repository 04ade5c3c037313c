/*
 * Draws batches of textured, tinted triangles with a single WebGL program. The constructor links
 * the shaders, binds one vertex and one index buffer and sets the blending; paint relies on that
 * context state and does not set it again. Pages go in through addTexture, and the number it
 * returns is how a run of a batch names its page, so a page must be added before a batch using it
 * is painted.
 */
import type { ExpoWebGLRenderingContext } from 'expo-gl'

import { type TriangleBatch, VERTEX_FLOATS } from '../skeleton/TriangleBatch'

export type GlContext = ExpoWebGLRenderingContext

/**
 * Maps 0..stage to the clip range -1..1, with y pointing up: on a stage 400 wide, x = 100 becomes
 * -0.5.
 */
const VERTEX_SHADER = `
attribute vec2 place;
attribute vec2 texturePoint;
attribute vec4 tint;
uniform vec2 stage;
varying vec2 uv;
varying vec4 colour;
void main() {
  uv = texturePoint;
  colour = tint;
  gl_Position = vec4(place / stage * 2.0 - 1.0, 0.0, 1.0);
}`

// The pages hold premultiplied colour, and so do the tints.
const FRAGMENT_SHADER = `
precision mediump float;
uniform sampler2D page;
varying vec2 uv;
varying vec4 colour;
void main() {
  gl_FragColor = texture2D(page, uv) * colour;
}`

/**
 * Order and sizes describe one vertex: place starts at float 0, texturePoint at 2, tint at 4,
 * eight floats together. The batch must write them in this order, and VERTEX_FLOATS is the stride.
 */
const ATTRIBUTES = [
  ['place', 2],
  ['texturePoint', 2],
  ['tint', 4],
] as const
const FLOAT_BYTES = Float32Array.BYTES_PER_ELEMENT
const INDEX_BYTES = Uint16Array.BYTES_PER_ELEMENT

const compile = (gl: GlContext, type: number, source: string) => {
  const shader = gl.createShader(type)
  if (!shader) throw new Error('The GL context makes no shaders')
  gl.shaderSource(shader, source)
  gl.compileShader(shader)
  // GL does not throw on a bad shader; the failure shows only in this status, with the reason in
  // the log.
  if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) throw new Error(`Shader: ${gl.getShaderInfoLog(shader)}`)
  return shader
}

const link = (gl: GlContext) => {
  const program = gl.createProgram()
  gl.attachShader(program, compile(gl, gl.VERTEX_SHADER, VERTEX_SHADER))
  gl.attachShader(program, compile(gl, gl.FRAGMENT_SHADER, FRAGMENT_SHADER))
  gl.linkProgram(program)
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) throw new Error(`Program: ${gl.getProgramInfoLog(program)}`)
  return program
}

/**
 * Draws figures on a transparent surface whose lower left corner is (0, 0) and whose upper right one is (width, height).
 * All that it makes belongs to the context and ends with it.
 */
export class FigurePainter {
  /**
   * Only ever appended to, so a number given out stays valid.
   */
  private readonly textures: WebGLTexture[] = []

  constructor(
    private readonly gl: GlContext,
    width: number,
    height: number,
  ) {
    const program = link(gl)
    // Uniforms are written to the program in use, so this comes before they are set.
    gl.useProgram(program)
    gl.uniform2f(gl.getUniformLocation(program, 'stage'), width, height)
    gl.uniform1i(gl.getUniformLocation(program, 'page'), 0)
    gl.activeTexture(gl.TEXTURE0)

    // vertexAttribPointer records the buffer bound at that moment, so the vertex buffer must be
    // bound before the loop.
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer())
    let offset = 0
    for (const [name, floats] of ATTRIBUTES) {
      const location = gl.getAttribLocation(program, name)
      gl.enableVertexAttribArray(location)
      gl.vertexAttribPointer(location, floats, gl.FLOAT, false, VERTEX_FLOATS * FLOAT_BYTES, offset * FLOAT_BYTES)
      offset += floats
    }
    gl.clearColor(0, 0, 0, 0)
    gl.disable(gl.DEPTH_TEST)
    gl.enable(gl.BLEND)
    // The colour is already multiplied by its alpha, hence ONE for the source; SRC_ALPHA would
    // apply alpha twice and darken soft edges.
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
  }

  /** Uploads a page and returns its number for the batch. */
  addTexture(pixels: TexImageSource): number {
    const { gl } = this
    const texture = gl.createTexture()
    gl.bindTexture(gl.TEXTURE_2D, texture)
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, pixels)
    // WebGL 1 samples pages whose sides are no powers of two only with clamped edges and a filter
    // without mipmaps; the defaults would leave them black.
    for (const side of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) gl.texParameteri(gl.TEXTURE_2D, side, gl.CLAMP_TO_EDGE)
    for (const way of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER]) gl.texParameteri(gl.TEXTURE_2D, way, gl.LINEAR)
    return this.textures.push(texture) - 1
  }

  /** Shows the batch, and nothing of what was there before. */
  paint({ vertices, vertexCount, indices, indexCount, runs }: TriangleBatch) {
    const { gl, textures } = this
    gl.viewport(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight)
    gl.clear(gl.COLOR_BUFFER_BIT)
    gl.bufferData(gl.ARRAY_BUFFER, vertices.subarray(0, vertexCount * VERTEX_FLOATS), gl.STREAM_DRAW)
    gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, indices.subarray(0, indexCount), gl.STREAM_DRAW)
    for (const { texture, firstIndex, count } of runs) {
      gl.bindTexture(gl.TEXTURE_2D, textures[texture] ?? null)
      // The offset counts bytes, not indices: firstIndex 6 starts at byte 12.
      gl.drawElements(gl.TRIANGLES, count, gl.UNSIGNED_SHORT, firstIndex * INDEX_BYTES)
    }
    gl.flush()
    // expo-gl shows the frame only after this call.
    gl.endFrameEXP()
  }
}
