/*
 * Turns a fighter's looks and a set of controls into SVG markup for a single still picture. The
 * controls are bent into a pose, the pose is laid over the resting bones, and the world matrix of
 * each layer's bone then places that layer's drawing.
 */
import type { Looks } from '../../cast/fighter'
import { rim } from '../../cast/games/controls'
import { type Pose, setupWorld } from '../motion'
import { figureBones, layers, restOf } from './figure'
import { type LimbName, limbsOf } from './limbs'
import { bend, type Controls } from './stance'

/** Grows a drawing into its own outline, round at every corner. */
const outline = `<filter id="outline" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="3.2"/><feColorMatrix values="${[1, 3, 5].map(at => `0 0 0 0 ${parseInt(rim.slice(at, at + 2), 16) / 255}`).join(' ')} 0 0 0 11 -0.7"/></filter>`

/**
 * Moves and turns are added to the bone's rest, while scale replaces whatever the bone had. A bone
 * that the pose leaves out stays at rest with scale 1.
 */
const posed = (pose: Pose) =>
  [{ name: 'whole' }, ...figureBones(role => role)].map(bone => {
    const { x = 0, y = 0, turn = 0, wide = 1, tall = 1 } = pose[bone.name] ?? {}
    const { x: left = 0, y: up = 0, rotation = 0 } = { x: 0, y: 0, rotation: 0, ...bone }
    return { ...bone, x: left + x, y: up + y, rotation: rotation + turn, scaleX: wide, scaleY: tall }
  })

/** A fighter from the ring as a drawing that can be shown large: feet on 0,0, facing right. */
export const still = (looks: Looks, controls: Controls, face: Partial<Record<LimbName, LimbName>> = {}) => {
  const limbs = limbsOf(looks)
  const world = setupWorld(posed({ ...bend(controls).pose, scarf: { turn: controls.scarf } }))
  const drawn = layers.map(([limb, bone, atJoint = false]) => {
    const [a, b, c, d, x, y] = world.get(bone) ?? [1, 0, 0, 1, 0, 0]
    const rest = atJoint ? { x: 0, y: 0 } : restOf(bone)
    // Bones count y upwards and SVG downwards, hence the flipped signs. The rest place is taken
    // off first, so an unturned, unscaled bone standing at its rest gives 1 0 0 1 0 0.
    const place = [a, -b, -c, d, x - a * rest.x - c * rest.y, b * rest.x + d * rest.y - y]
    return `<g transform="matrix(${place.map(value => value.toFixed(3)).join(' ')})">${limbs[face[limb] ?? limb].drawing}</g>`
  })
  // The blurred copy lies underneath as the rim, and the sharp one covers its middle.
  return `${outline}<g filter="url(#outline)">${drawn.join('')}</g>${drawn.join('')}`
}
