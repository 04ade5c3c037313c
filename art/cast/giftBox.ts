import { gold, violet } from '../kit/colours'
import { contactShadow, gloss, leaf } from '../kit/glaze'
import { block, both, down, line } from '../kit/svg'

/** A closed box with a leaf for a bow, on 720 × 720. The front stays free for what is pressed into it. */
export const giftBox = ({ light, own, deep } = violet, front = '', ribbon: typeof violet = gold) => {
  const leafFoot = ribbon === gold ? '#F0A02A' : ribbon.deep
  return `${contactShadow(360, 654, 262, 30)}
  ${block(112, 300, 496, 356, 72, down(own, deep))}${block(112, 300, 496, 70, 0, deep, 'opacity=".35"')}${line('M150 600Q152 622 190 624', 12, '#ffffff55')}${front}
  ${front ? '' : block(318, 300, 84, 356, 0, down(ribbon.own, ribbon.deep, leafFoot))}
  ${block(78, 206, 564, 140, 58, down(light, own))}${block(318, 206, 84, 140, 0, down(ribbon.light, ribbon.deep))}${gloss(188, 246, 66, 18, 0.55)}
  ${both(side => leaf(360 + side * 8, 214, side * 62, 0.82, down(ribbon.light, ribbon.deep, leafFoot)))}${both(side => leaf(360 + side * 4, 212, side * 24, 0.74, down(ribbon === gold ? '#FFFBD0' : ribbon.light, ribbon.deep)))}`
}
