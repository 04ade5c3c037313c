import { leaf } from '../kit/glaze'
import { line, slant, sphere } from '../kit/svg'

export const qinglan = {
  light: '#FFFFFF',
  bright: '#6FB2FF',
  fur: '#F3F8FF',
  furDeep: '#C6DCF7',
  muzzle: '#FFFFFF',
  crest: '#8CC8FF',
  eye: '#7FD0FF',
  ink: '#1E2A55',
  main: '#3F8CF2',
  dark: '#2459B8',
  belt: '#F4F8FF',
  boot: '#F4F8FF',
  glove: '#FFD23F',
  scarf: '#A9E4FF',
}
export const chiyan: typeof qinglan = {
  light: '#6E6392',
  bright: '#E2553F',
  fur: '#4A4166',
  furDeep: '#352D4E',
  muzzle: '#6A5E8C',
  crest: '#FF8A3A',
  eye: '#FFC23F',
  ink: '#1E1530',
  main: '#B8322B',
  dark: '#7E1E24',
  belt: '#FF6A2B',
  boot: '#2B2440',
  glove: '#FF6A2B',
  scarf: '#FF4B3A',
}

export type Looks = typeof qinglan

/** What a fighter's head is made of, where it stands on the whole figure. */
export const headParts = (p: Looks) => ({
  backCrests: [leaf(-60, -300, -104, 0.34, p.crest), leaf(-62, -280, -124, 0.3, p.crest)] as const,
  nearEar: `<path d="M-62-330L-74-404Q-34-398-14-352Z" fill="${p.fur}"/><path d="M-56-340L-62-384Q-40-378-28-352Z" fill="${p.crest}"/>`,
  farEar: `<path d="M72-326L88-400Q44-396 24-352Z" fill="${p.fur}"/><path d="M64-338L74-380Q52-376 40-354Z" fill="${p.crest}"/>`,
  skull: `<path d="M-78-296C-82-356-30-364 4-364C44-364 90-352 88-296L106-262L80-258C66-236 40-226 8-226C-30-226-58-240-70-260L-98-262Z" fill="${sphere(p.light, p.fur, p.furDeep)}"/>`,
  topCrests: [leaf(2, -340, -22, 0.3, p.crest), leaf(14, -340, 6, 0.34, p.crest)] as const,
  muzzle: `<ellipse cx="34" cy="-256" rx="38" ry="26" fill="${p.muzzle}"/><path d="M24-272Q36-278 48-272Q44-258 36-257Q27-258 24-272Z" fill="${p.ink}"/>`,
  brows: line('M-16-318L16-308M56-308L82-320', 10, p.ink),
  eye: (x: number) =>
    `<ellipse cx="${x}" cy="-290" rx="11" ry="14" fill="${p.eye}"/><ellipse cx="${x + 3}" cy="-289" rx="5" ry="10" fill="${p.ink}"/><circle cx="${x - 2}" cy="-296" r="4" fill="#fff"/>`,
  mouth: line('M24-244Q38-236 52-246', 7, p.ink),
})

export const eyesAt = [4, 66] as const

/** The head of a fighter, where it stands on the whole figure. */
export const fighterHead = (p: Looks) => {
  const head = headParts(p)
  return `${head.backCrests.join('')}${head.nearEar}${head.farEar}${head.skull}${head.topCrests.join('')}${head.muzzle}${head.brows}${eyesAt.map(head.eye).join('')}${head.mouth}`
}

const glove = (p: Looks, x: number, y: number) =>
  `<circle cx="${x}" cy="${y}" r="29" fill="${p.glove}"/><ellipse cx="${x - 8}" cy="${y - 12}" rx="11" ry="6" fill="#fff" opacity=".5"/>`

/** Each pose is a far arm behind the trunk and a near arm, which lies before or behind the head. */
const poses = {
  guard: (p: Looks) => ({
    far: line('M30-220Q86-210 92-168', 36, p.furDeep) + glove(p, 98, -160),
    near: line('M-34-216Q-70-170-10-156', 38, p.fur) + glove(p, 4, -156),
    before: '',
  }),
  punch: (p: Looks) => ({
    far: line('M30-220Q86-210 92-168', 36, p.furDeep) + glove(p, 98, -160),
    near: '',
    before: line('M-38-204Q30-168 106-196', 38, p.fur) + glove(p, 126, -200),
  }),
}

/** A fighter: 404 tall, feet on 0,0, facing right. Same limbs as the lion, longer legs. */
export const fighter = (p: Looks, pose: keyof typeof poses = 'guard') => {
  const { far, near, before } = poses[pose](p)
  return `${line('M-14-120Q-60-80-66-26', 44, p.dark)}<path d="M-92 0q0-30 26-34 40 4 56 34Z" fill="${p.boot}"/>${far}
  ${line('M-70-250Q-150-230-190-160', 22, p.scarf)}${line('M20-120Q66-80 50-28', 46, p.main)}<path d="M24 0q0-32 26-36 44 6 58 36Z" fill="${p.boot}"/>
  <path d="M-46-236Q0-256 46-236Q60-170 44-104Q0-84-46-104Q-60-170-46-236Z" fill="${slant(p.bright, p.main, p.dark)}"/><path d="M-52-142Q0-122 52-142L50-120Q0-100-50-120Z" fill="${p.belt}"/><path d="M-18-246L6-170L30-244" fill="${p.dark}"/>
  ${near}${fighterHead(p)}${before}`
}
