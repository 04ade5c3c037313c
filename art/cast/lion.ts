/*
 * Assembles the lion from limbs, trunk and head as SVG markup, in several poses and moods. Shapes
 * refer to gradients and clip paths by id, so their markup works only inside a drawing that also
 * holds `defs`; `lion` and `lionHead` put it in front, and the jersey's colours enter there alone.
 * Within a pose the order of the limbs is the depth: far ones first, then the trunk, then near
 * ones and the head.
 */
import { coral, ink, lion as C, violet } from '../kit/colours'
import { grain, leaf } from '../kit/glaze'
import { block, both, disc, line, oval, place, shape, svg, times } from '../kit/svg'

/**
 * The same outline fills the face, clips the headband and shapes the stencil, so a change here
 * keeps the three in step.
 */
const faceLine = 'M0-205C140-205 236-120 236 8C236 130 140 204 0 204C-140 204-236 130-236 8C-236-120-140-205 0-205Z'
const trunkLine =
  'M600 640C700 640 742 740 742 830C742 920 690 962 600 962C510 962 458 920 458 830C458 740 500 640 600 640Z'

export type Jersey = { light: string; own: string; deep: string }

const stop = (at: number, colour: string, opacity = 1) =>
  `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`
/**
 * The gradient `under` stays at opacity 0.75 up to 80% of its radius and then fades to nothing,
 * which gives the shade beneath the mane's inner end a soft rim.
 */
const defs = (jersey: Jersey) => `<defs>
  <radialGradient id="fur" cx=".38" cy=".28" r=".85">${stop(0, C.furLight)}${stop(0.55, C.fur)}${stop(1, C.furDeep)}</radialGradient>
  <linearGradient id="tuft" x2="0" y2="1">${stop(0, C.maneTip)}${stop(0.7, C.mane)}${stop(1, C.maneDeep)}</linearGradient>
  <linearGradient id="jersey" x1=".2" x2=".8" y2="1">${stop(0, jersey.light)}${stop(0.5, jersey.own)}${stop(1, jersey.deep)}</linearGradient>
  <linearGradient id="shoe" x2="0" y2="1">${stop(0, '#FFFFFF')}${stop(1, '#DCD6F7')}</linearGradient>
  <radialGradient id="under">${stop(0.8, C.maneDeep, 0.75)}${stop(1, C.maneDeep, 0)}</radialGradient>
  <clipPath id="face"><path d="${faceLine}"/></clipPath><clipPath id="trunk"><path d="${trunkLine}"/></clipPath></defs>`

const blade = (x: number, y: number, turn: number, size: number) => leaf(x, y, turn, size, 'url(#tuft)')
/**
 * Puts one tuft straight above the origin and turns it around that point: 12 tufts stand 30
 * degrees apart. The head lays a second, smaller ring turned by 15, so that its tufts fall into
 * the gaps of the first.
 */
const mane = (count: number, radius: number, size: number, turn = 0) =>
  times(count, i => place(0, 0, turn + (i * 360) / count, 1, blade(0, -radius, 0, size)))

/**
 * `moods` is a Record over this type, so a new mood does not compile until it has a drawing there.
 */
export type Mood = 'awake' | 'asleep' | 'joy' | 'peek' | 'tense'

/**
 * The dark ovals stay in place and just the highlights move, the large one by `look` and the small
 * one by half of it: 12 shifts them by 12 and 6. That alone makes the eyes glance to the right.
 */
const open = (look: number) =>
  both(
    side => `<ellipse cx="${side * 98}" cy="14" rx="31" ry="39" fill="${ink}"/>
    <circle cx="${side * 98 - 9 + look}" cy="-3" r="12" fill="#fff"/><circle cx="${side * 98 + 10 + look / 2}" cy="28" r="6" fill="#fff" opacity=".7"/>`,
  )
const laugh = `<path d="M-52 104Q0 128 52 104Q44 162 0 164Q-44 162-52 104Z" fill="${ink}"/><path d="M-28 146Q0 126 28 146Q18 163 0 164Q-18 163-28 146Z" fill="${coral}"/>`
/**
 * These strings are made when the module loads, so `open` and `laugh` must be defined above. Each
 * entry holds eyes and mouth together, as `head` adds nothing else for the mood.
 */
const moods: Record<Mood, string> = {
  awake: open(0) + laugh,
  asleep: both(side => line(`M${side * 98 - 36} 20q36 32 72 0`, 13, ink)) + line('M-20 120q20 15 40 0', 11, ink),
  joy: both(side => line(`M${side * 98 - 36} 26q36-46 72 0`, 15, ink)) + laugh,
  peek: open(8) + oval(0, 126, 15, 18, ink),
  tense:
    open(12) +
    both(side => line(`M${side * 62}-66Q${side * 96}-62 ${side * 132}-40`, 13, ink)) +
    block(-44, 112, 88, 34, 15, ink) +
    block(-36, 119, 72, 20, 8, '#fff') +
    line('M-14 119v20M14 119v20', 4, ink),
}

/** The head, centred on 0,0: 472 wide without the mane, 690 with it. A cub has none yet. */
export const head = (
  mood: Mood = 'awake',
  grown = true,
) => `${grown ? mane(12, 172, 0.92) + mane(12, 165, 0.74, 15) + oval(0, 0, 282, 256, 'url(#under)') : ''}
  ${both(side => `<g transform="translate(${side * 178}-178)">${disc(0, 0, 62, 'url(#fur)')}${disc(0, 8, 34, C.blush, 'opacity=".75"')}</g>`)}
  ${grown ? '' : [-44, 44, 0].map(turn => blade(0, -180, turn, 0.5)).join('')}
  ${shape(faceLine, 'url(#fur)')}
  <g clip-path="url(#face)"><path d="M-260-52Q0-172 260-52V-130Q0-250-260-130Z" fill="url(#jersey)"/>${line('M-260-91Q0-211 260-91', 9, '#fff')}</g>
  <ellipse cx="-120" cy="-44" rx="74" ry="26" fill="#fff" opacity=".45" transform="rotate(-14-120-44)"/>
  ${oval(0, 104, 112, 76, C.cream)}${both(side => oval(side * 160, 80, 40, 27, C.blush, 'opacity=".6"'))}
  <path d="M-28 58Q0 46 28 58Q24 88 0 92Q-24 88-28 58Z" fill="${C.nose}"/><ellipse cx="-6" cy="64" rx="9" ry="5" fill="#fff" opacity=".5"/>${moods[mood]}`

/**
 * The white line runs from 440 to 760, wider than the trunk at 458 to 742; the clip path trims it
 * exactly at the outline.
 */
const trunk = `${shape(trunkLine, 'url(#jersey)')}<g clip-path="url(#trunk)">${line('M440 890Q600 990 760 890', 12, '#fff')}</g>`
/**
 * The sole lies 50 below the origin, so a shoe flat on the ground is placed at y 1082 to reach
 * 1132. The toe points to the right.
 */
const shoe = (x: number, y: number, turn: number) =>
  place(
    x,
    y,
    turn,
    1,
    `<path d="M-58-46C-20-60 10-50 34-24C78-18 98 2 98 30H-66C-76 0-74-30-58-46Z" fill="url(#shoe)"/>
  <path d="M-68 22H99Q98 50 78 50H-52Q-68 48-68 22Z" fill="${coral}"/>${line('M6-34l-16 22M28-22l-16 22', 9, violet.own)}`,
  )

// Poses on a canvas of 1200 × 1200, soles at 1132. A pose is a list of limbs; the far side takes furDeep.
const walking = `${line('M470 850C360 880 300 820 310 730', 34, C.furDeep)}${blade(310, 745, -8, 0.72)}
  ${line('M655 930Q700 985 690 1050', 92, C.furDeep)}${shoe(700, 1082, 4)}${line('M705 745Q800 770 822 690', 76, C.furDeep)}
  ${line('M548 930Q520 1000 470 1040', 96, C.fur)}${shoe(478, 1068, -14)}${trunk}${grain(600, 800, 0.5)}
  ${line('M492 745Q430 830 470 890', 78, C.fur)}${place(600, 440, 0, 1, head())}`

/**
 * 1036 plus the height of 96 ends on the common ground line of 1132.
 */
const paw = (x: number, colour: string) =>
  block(x, 1036, 178, 96, 48, colour) +
  [56, 92, 128].map(toe => line(`M${x + toe} 1100v18`, 9, C.mane, 'opacity=".5"')).join('')

/**
 * The jersey is laid over the full body, follows its left outline and stops at a curve, which
 * leaves the hindquarters in fur. The shoe is mirrored by x → 1700 - x, so 800 becomes 900 and its
 * toe points left. The paws come after the head because the chin rests on them.
 */
const sleeping = `${line('M1000 1040C1150 1060 1170 900 1074 872', 36, C.furDeep)}${blade(1084, 880, -62, 0.74)}
  <path d="M560 1128C500 900 640 742 806 752C980 762 1076 900 1066 1036C1060 1104 1020 1132 950 1132H600Q566 1132 560 1128Z" fill="url(#fur)"/>
  <path d="M556 1128C500 900 640 742 806 752Q862 756 908 782C852 890 850 1010 884 1132H600Q566 1132 556 1128Z" fill="url(#jersey)"/>${line('M888 786C836 890 834 1010 866 1122', 13, '#fff')}
  ${oval(944, 1008, 112, 104, 'url(#fur)')}<g transform="translate(1700 0) scale(-1 1)">${shoe(800, 1082, 0)}</g>${place(826, 866, 8, 1, grain(0, 0, 0.42))}
  ${place(452, 776, -5, 1, head('asleep'))}${paw(268, C.fur)}${paw(474, C.fur)}
  ${line('M822 506H890L822 584H890', 20, '#fff')}${line('M944 346H1044L944 458H1044', 25, violet.own)}`

/**
 * Waving, cub and hiding share this body and differ in the head alone. The raised arm and its
 * three fingers, fanned at -28, 8 and 44 degrees, precede the trunk, which covers the shoulder;
 * the other arm lies in front of it.
 */
const standing = (
  mood: Mood,
  grown: boolean,
) => `${line('M470 850C360 880 300 820 310 730', 34, C.furDeep)}${blade(310, 745, -8, 0.72)}
  ${line('M660 930Q676 990 672 1050', 92, C.furDeep)}${shoe(690, 1082, 0)}${line('M545 930Q522 990 522 1050', 96, C.fur)}${shoe(514, 1082, 0)}
  ${line('M690 770Q910 812 994 540', 80, C.fur)}${[-40, -4, 32].map(turn => place(1004, 512, turn + 12, 1, block(-19, -78, 38, 70, 19, C.fur))).join('')}${disc(1004, 512, 50, C.fur)}${oval(1006, 518, 24, 20, C.blush, 'opacity=".6"')}
  ${trunk}${grain(600, 800, 0.5)}${line('M492 745Q410 800 440 890', 78, C.fur)}${place(600, 440, 0, 1, head(mood, grown))}`

/**
 * The keys are also the type of the `pose` argument of `lion`, so an entry added here can be asked
 * for at once. The functions let `standing` build its markup only when that pose is wanted.
 */
const poses = {
  walking: () => walking,
  sleeping: () => sleeping,
  waving: () => standing('awake', true),
  cub: () => standing('joy', false),
  hiding: () => standing('tense', false),
}

/** The lion as a drawing of his own. `box` cuts the canvas of the pose. */
export const lion = (
  pose: keyof typeof poses,
  width = 1200,
  height = 1200,
  box = '0 0 1200 1200',
  jersey: Jersey = violet,
) => svg(width, height, defs(jersey) + poses[pose](), box)

/**
 * `more` sits between the definitions and the head: it may use the gradients and is painted behind
 * the head. The mane, 690 across, leaves 5 on either side of the 700 canvas.
 */
export const lionHead = (mood: Mood = 'awake', grown = true, jersey: Jersey = violet, more = '') =>
  svg(700, 700, defs(jersey) + more + place(350, 350, 0, 1, head(mood, grown)))

/** The head in one colour, with eyes, band and mouth cut out. */
export const headStencil = (x: number, y: number, size: number) =>
  `<mask id="cut"><rect x="-400" y="-400" width="800" height="800" fill="#fff"/><g clip-path="url(#brow)"><path d="M-260-52Q0-172 260-52V-130Q0-250-260-130Z" fill="#000"/></g>
   ${both(side => oval(side * 98, 14, 34, 42, '#000'))}<path d="M-28 58Q0 46 28 58Q24 88 0 92Q-24 88-28 58Z" fill="#000"/><path d="M-52 108Q0 132 52 108Q44 166 0 168Q-44 166-52 108Z" fill="#000"/></mask>
   <clipPath id="brow"><path d="${faceLine}"/></clipPath>` +
  place(
    x,
    y,
    0,
    size,
    `<g mask="url(#cut)">${[0, 15].map(turn => times(12, i => place(0, 0, turn + i * 30, 1, leaf(0, turn ? -165 : -172, 0, turn ? 0.74 : 0.92, '#fff')))).join('')}<path d="${faceLine}" fill="#fff"/>${both(side => disc(side * 178, -178, 62, '#fff'))}</g>`,
  )
