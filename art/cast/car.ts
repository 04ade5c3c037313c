import { lettering } from '../kit/lettering'
import { line } from '../kit/svg'

/** A car: rear on x 0, 250 long, tyres on y 65, facing right. */
export const car = (body: string, trim: string, hub: string, number: number) => `<path d="M4-22L0-66H40L48-24Z" fill="${trim}"/>
  <path d="M6 44C-2 0 20-18 62-22C86-58 142-62 170-26C214-22 246-2 250 26C251 38 246 44 238 44Z" fill="${body}"/>
  <path d="M74-22C94-50 134-52 156-24Z" fill="#22304E"/><path d="M84-26C98-44 112-46 122-46L114-26Z" fill="#fff" opacity=".5"/>
  <path d="M8 20C80 6 170 8 250 30L248 44H6Z" fill="${trim}"/>${line('M24-10C60-18 120-16 180-18', 6, 'rgba(255,255,255,.55)')}
  ${[58, 196].map(x => `<circle cx="${x}" cy="36" r="29" fill="#1B2236"/><circle cx="${x}" cy="36" r="15" fill="${hub}"/><circle cx="${x}" cy="36" r="6" fill="#1B2236"/>`).join('')}
  <circle cx="126" cy="8" r="19" fill="#fff"/>${lettering(String(number), 126, 18, 27, { face: 'noto', fill: '#22304E', anchor: 'middle' })}<ellipse cx="238" cy="10" rx="8" ry="6" fill="#FFF7C8"/>`
