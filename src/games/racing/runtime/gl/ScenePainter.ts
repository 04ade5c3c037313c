import type { TriangleBatch } from '#/games/kit/skeleton/TriangleBatch'
import { FigurePainter, type Size } from '#/games/kit/stage/FigurePainter'

/** How the points of a texture become colour. */
export interface Material {
  page: WebGLTexture
  /** Colour that holds its alpha already, colour beside its alpha, or distances to an edge. */
  kind: 'premultiplied' | 'straight' | 'distance'
  /** The distance at which a letter ends, and the width of its soft border; both of a field from 0 to 1. */
  edge?: number
  softness?: number
}

const FRAGMENT_SHADER = `
precision highp float;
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

/** Draws triangles of pictures, figures, letters and plain colour. */
export class ScenePainter extends FigurePainter {
  private readonly material: WebGLUniformLocation | null

  constructor(gl: WebGLRenderingContext, surface: Size, ground: readonly [number, number, number, number]) {
    super(gl, surface, FRAGMENT_SHADER)
    this.material = this.uniform('material')
    gl.clearColor(...ground)
  }

  /** For what has colours of its own. */
  whitePage = () =>
    this.newPage(gl => {
      const white = Uint8Array.of(255, 255, 255, 255)
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, 1, 1, 0, gl.RGBA, gl.UNSIGNED_BYTE, white)
    })

  /** The batch's textures are numbers in the list of materials. */
  paintFrame(batch: TriangleBatch, materials: readonly Material[]) {
    this.clear()
    const pages = materials.map(({ page }) => page)
    this.paint(batch, pages, texture => {
      const { kind = 'straight', edge = 0, softness = 0 } = materials[texture] ?? {}
      this.gl.uniform3f(this.material, KINDS[kind], edge, softness)
    })
  }
}
