/*
 * Draws the pieces of a fighter in one set of colours, each with the box that frames it. Arms,
 * legs, scarf and belt end are drawn around their own joint at the origin and hang down from it.
 * Head pieces, trunk, collar and belt keep their place on the standing figure, where heights are
 * negative. `limbsOf` calls the builders for both sides and returns everything under the names
 * that the rest of the rig uses as keys.
 */
import { eyesAt, headParts, type Looks } from '../../cast/fighter'
import { gold, mix } from '../../kit/colours'
import { gloss, leaf } from '../../kit/glaze'
import { across, block, disc, down, line, oval, shape, slant } from '../../kit/svg'

/** A limb's drawing, y downwards: around its own joint, or (head and trunk) where it stands on the whole figure. */
export interface Limb {
  /**
   * Left, top, width and height. Pixel size, offset and scale are all derived from it, so a
   * drawing that outgrows its box needs the box widened too.
   */
  box: readonly [x: number, y: number, width: number, height: number]
  drawing: string
}

const limb = (x: number, y: number, width: number, height: number, drawing: string): Limb => ({
  box: [x, y, width, height],
  drawing,
})

/** Bones of arm and leg, in units of the whole figure. */
export const lengths = { upperArm: 46, foreArm: 48, thigh: 56, shin: 56 }

/**
 * Half the thickness is added beyond each joint, so neighbouring bars overlap and a bent elbow or
 * knee shows no gap. The upper arm, 46 long and 37 thick, runs from -18.5 to 64.5 and fits its box
 * from -20 to 66.
 */
const bar = (length: number, thick: number, colour: string) =>
  block(-thick / 2, -thick / 2, thick, length + thick, thick / 2, colour)

/**
 * Near and far arm have the same shapes and boxes and differ in colour alone, so one set of bone
 * lengths serves both.
 */
const arm = (p: Looks, far: boolean) => {
  const fur = far ? [mix(p.furDeep, p.fur, 0.3), p.furDeep, mix(p.furDeep, p.dark, 0.3)] : [p.light, p.fur, p.furDeep]
  const paint = across(...fur)
  // The far glove lies in warm shade.
  const leather = far ? mix(p.glove, '#B0521E', 0.36) : p.glove
  return {
    upper: limb(-20, -20, 40, 86, bar(lengths.upperArm, 37, paint)),
    fore: limb(-19, -19, 38, 86, bar(lengths.foreArm, 34, paint)),
    glove: limb(
      -34,
      -16,
      68,
      72,
      `${block(-19, -14, 38, 24, 9, p.belt)}${oval(20, 18, 12, 15, mix(leather, '#8A2A10', 0.3))}${disc(0, 24, 30, slant(mix(leather, '#FFFFFF', 0.4), leather, mix(leather, '#8A2A10', 0.3)))}
       ${line('M14 8Q24 16 20 30', 4, mix(leather, '#8A2A10', 0.4))}${gloss(-10, 12, 11, 6, 0.65)}`,
    ),
  }
}

const leg = (p: Looks, far: boolean) => {
  // The far leg starts one tone deeper: `main` and `dark` take the places of `bright` and `main`,
  // which sets it behind the near one.
  const [light, own, deep] = far ? [p.main, p.dark, mix(p.dark, p.ink, 0.35)] : [p.bright, p.main, p.dark]
  const boot = far ? mix(p.boot, p.dark, 0.2) : p.boot
  return {
    thigh: limb(-25, -25, 50, 106, bar(lengths.thigh, 48, across(light, own, deep))),
    shin: limb(
      -22,
      -22,
      44,
      100,
      bar(lengths.shin, 42, across(light, own, deep)) +
        line('M-17 34Q0 42 17 34', 6, far ? mix(p.belt, p.dark, 0.3) : p.belt),
    ),
    boot: limb(
      -30,
      -16,
      90,
      42,
      `${shape('M-26 24Q-28-14-2-14Q16-14 24-4Q56-2 58 24Z', down(mix(boot, '#FFFFFF', 0.4), boot, mix(boot, p.dark, 0.22)))}${shape('M-27 17H58Q59 25 52 25H-21Q-28 25-27 17Z', p.glove)}${line('M6-6l-8 12M16 0l-8 11', 5, p.scarf)}`,
    ),
  }
}

/** One colour throughout, so that its pieces join without a seam; the last one is a leaf. */
const scarf = (p: Looks, thick: number, length: number, end = false) =>
  end
    ? limb(-22, -thick / 2, 44, length + thick, leaf(0, 0, 180, (length + thick / 2) / 200, p.scarf))
    : limb(-thick / 2, -thick / 2, thick, length + thick, bar(length, thick, p.scarf))

/** All that a fighter can show at full size. */
export const limbsOf = (p: Looks) => {
  const head = headParts(p)
  // The flags must stay in step with the names on the left: true draws the far side.
  const [farArm, nearArm, farLeg, nearLeg] = [arm(p, true), arm(p, false), leg(p, true), leg(p, false)]
  // An `x` below 30 draws the near eye, otherwise the mirrored far one; shut, the two are wedges
  // that point at each other. The box is centred on `x` and equal for all three kinds, so changing
  // the look does not shift the eye. In the open and fierce looks the brow is drawn after the eye
  // and lies over it.
  const look = (x: number, kind: 'open' | 'fierce' | 'shut') =>
    limb(
      x - 22,
      -324,
      44,
      52,
      kind === 'shut'
        ? line(
            x < 30 ? `M${x - 10}-299L${x + 10}-289L${x - 10}-280` : `M${x + 10}-299L${x - 10}-289L${x + 10}-280`,
            7,
            p.ink,
          )
        : head.eye(x) +
            (kind === 'fierce'
              ? shape(
                  x < 30
                    ? `M${x - 16}-308L${x + 15}-296L${x + 13}-304L${x - 14}-322Z`
                    : `M${x + 16}-308L${x - 15}-296L${x - 13}-304L${x + 14}-322Z`,
                  p.ink,
                )
              : line(x < 30 ? `M${x - 17}-316L${x + 11}-309` : `M${x + 17}-317L${x - 11}-309`, 9, p.ink)),
    )
  const teeth = '#FFFFFF'
  // The three mouths have boxes of different heights, which works because each drawing gets its
  // own offset from its box. Key order matters as well: the fox numbers its region names by it, so
  // a limb inserted in the middle renumbers those after it.
  return {
    skull: limb(-100, -366, 208, 142, head.skull + head.muzzle),
    farEar: limb(22, -402, 68, 78, head.farEar),
    nearEar: limb(-76, -406, 64, 78, head.nearEar),
    backCrest: limb(-128, -324, 76, 48, head.backCrests[0]),
    lowCrest: limb(-118, -302, 66, 58, head.backCrests[1]),
    topCrest: limb(-34, -406, 60, 76, head.topCrests[0]),
    frontCrest: limb(-12, -408, 52, 76, head.topCrests[1]),
    farEye: look(eyesAt[1], 'open'),
    nearEye: look(eyesAt[0], 'open'),
    farGlare: look(eyesAt[1], 'fierce'),
    nearGlare: look(eyesAt[0], 'fierce'),
    farShut: look(eyesAt[1], 'shut'),
    nearShut: look(eyesAt[0], 'shut'),
    mouth: limb(16, -254, 44, 24, head.mouth),
    shout: limb(
      16,
      -256,
      44,
      34,
      `${shape('M20-250Q38-244 56-251Q56-226 38-225Q22-226 20-250Z', p.ink)}${shape('M24-248Q38-243 52-249L50-243Q38-239 26-242Z', teeth)}${oval(39, -231, 9, 5, '#F05B63')}`,
    ),
    grit: limb(
      16,
      -254,
      44,
      26,
      `${block(21, -251, 34, 16, 6, p.ink)}${line('M25-243H51M33-248v10M43-248v10', 3, teeth)}`,
    ),
    trunk: limb(
      -56,
      -250,
      112,
      166,
      `${shape('M-46-236Q0-256 46-236Q60-170 44-104Q0-84-46-104Q-60-170-46-236Z', slant(p.bright, p.main, p.dark))}${gloss(-24, -204, 15, 8, 0.35)}`,
    ),
    collar: limb(
      -40,
      -252,
      88,
      92,
      `${shape('M-22-246L6-166L34-244Z', p.dark)}${line('M-30-242L6-170L42-240', 11, p.belt)}${leaf(6, -186, 0, 0.13, gold.brush)}`,
    ),
    belt: limb(
      -56,
      -146,
      112,
      40,
      `${shape('M-52-142Q0-122 52-142L50-119Q0-99-50-119Z', down(mix(p.belt, '#FFFFFF', 0.4), p.belt, mix(p.belt, p.dark, 0.2)))}${disc(20, -120, 12, p.glove)}`,
    ),
    beltEnd: limb(-10, -8, 20, 56, shape('M-6-6H6L9 44L0 38L-8 46Z', p.belt)),
    scarf: scarf(p, 26, 34),
    scarfMiddle: scarf(p, 24, 34),
    scarfEnd: scarf(p, 24, 62, true),
    farUpperArm: farArm.upper,
    farForeArm: farArm.fore,
    farGlove: farArm.glove,
    upperArm: nearArm.upper,
    foreArm: nearArm.fore,
    glove: nearArm.glove,
    farThigh: farLeg.thigh,
    farShin: farLeg.shin,
    farBoot: farLeg.boot,
    thigh: nearLeg.thigh,
    shin: nearLeg.shin,
    boot: nearLeg.boot,
  }
}

/**
 * Taken from the object itself, so a new limb is a valid name at once. It appears on the figure
 * only when it is also listed among the layers or the alternative drawings.
 */
export type LimbName = keyof ReturnType<typeof limbsOf>
