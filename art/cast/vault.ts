/*
 * Builds the jar once, when the module loads, as a fixed SVG string. The glass is a wall with a
 * real hole in it, so whatever lies behind the picture shows through. Foot, gold bands and lid are
 * painted later and cover the wall's upper and lower edges.
 */
import { gold, violet } from '../kit/colours'
import { gloss, grain, leaf } from '../kit/glaze'
import { across, block, both, down, line, oval, shape, svg } from '../kit/svg'

/**
 * Joined to the wall in one even-odd path, this outline becomes the hole, so it must stay wholly
 * inside the wall. It is also stroked as the window's edge. The name hides the browser's global
 * window in this module.
 */
const window = 'M212 394H668Q818 394 818 544V1212Q818 1362 668 1362H212Q62 1362 62 1212V544Q62 394 212 394Z'
/**
 * The top edge at 340 lies under the gold band from 282 to 388, the bottom edge at 1420 under the
 * foot, which begins at 1372.
 */
const wall = 'M220 340H660Q864 340 864 560V1200Q864 1420 660 1420H220Q16 1420 16 1200V560Q16 340 220 340Z'

/** The jar of sweets: lid and foot of violet glaze, between them a clear window. */
export const vault = svg(
  880,
  1792,
  `${oval(440, 1752, 400, 34, '#5B3FA8', 'opacity=".16"')}
  <path fill-rule="evenodd" d="${wall}${window}" fill="${across('#FFFFFFE6', '#D9D0FFD9', '#FFFFFFD9', '#BFB2F5E6')}"/>
  ${line('M36 600V1180', 14, '#ffffffcc')}<path d="${window}" fill="none" stroke="#8F7BE8" stroke-opacity=".45" stroke-width="6"/>
  ${line('M116 560Q118 460 216 446', 22, '#fff', 'opacity=".5"')}
  ${shape('M120 1372H760Q800 1372 812 1420L860 1660Q872 1744 800 1744H80Q8 1744 20 1660L68 1420Q80 1372 120 1372Z', down(violet.light, violet.own, violet.deep))}
  ${block(78, 1372, 724, 44, 22, down(gold.light, gold.deep, '#F0A02A'))}${gloss(170, 1462, 76, 16, 0.4)}
  ${block(70, 282, 740, 106, 50, down(gold.light, gold.deep, '#F0A02A'))}${line('M130 312H360', 12, '#ffffffaa')}
  ${shape('M126 290C130 170 260 112 440 112C620 112 750 170 754 290Q440 320 126 290Z', down(violet.light, violet.own, violet.deep))}${gloss(270, 178, 92, 24, 0.5)}
  ${both(side => leaf(440, 122, side * 38, 0.46, down(gold.light, '#FFB52B')))}${leaf(440, 118, 0, 0.54, down('#FFFBD0', gold.deep))}${grain(440, 1500, 0.7)}`,
)
