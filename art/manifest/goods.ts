/*
 * Builds the shop's goods as an ordered list of SVG strings, drawn once when the module loads. A
 * product comes either from the icon set, with its own or replaced colours, or from a drawing
 * function that takes a glaze. Both helpers put the result near the same centre, so the two kinds
 * sit alike on a picture. An entry has no name of its own: its position is its identity, and
 * moving one gives other products the wrong picture.
 */
import {
  ball,
  bottle,
  box,
  dumbbell,
  electricBrush,
  kettlebell,
  mat,
  roller,
  rope,
  smartWatch,
  tennisBalls,
  towel,
} from '../cast/things'
import type { Glaze } from '../kit/colours'
import { icon } from '../kit/icons'
import { place } from '../kit/svg'

/**
 * A glaze runs from light through the main colour to the deep one. This order matters, because
 * dark reads it by index.
 */
const violet: Glaze = ['#B7A6FF', '#7D62EE', '#5138C0']
const mint: Glaze = ['#B4F2DC', '#43C79E', '#1F8C74']
const coral: Glaze = ['#FFB0B4', '#F26A72', '#C93A5A']
const honey: Glaze = ['#FFEFA0', '#FFC53A', '#E88A22']
const azure: Glaze = ['#BDEBFF', '#45B9EC', '#2779CC']
const pink: Glaze = ['#FFD8F4', '#EF8FD6', '#B955B8']
const lime: Glaze = ['#F4FFB0', '#C9E63C', '#8DB82A']

/**
 * Without extra colours the ramp is an empty list.
 */
const of = (name: string, ...ramp: string[]) => icon(name, 300, 290, 452, { ramp })
const own = (draw: (glaze: Glaze) => string, glaze: Glaze) => place(300, 288, 0, 1.16, draw(glaze))
/**
 * Icon ramps run from dark to light, so the glaze is turned round and white added: azure gives
 * #2779CC, #45B9EC, #BDEBFF, #FFFFFF.
 */
const dark = (glaze: Glaze) => [glaze[2], glaze[1], glaze[0], '#FFFFFF']

/** The demo shop's goods, in the order of the local service's catalogue. */
export const goods = [
  of('running-shoe'),
  own(bottle, violet),
  own(mat, mint),
  of('backpack'),
  own(dumbbell, coral),
  of('t-shirt', ...dark(azure)),
  of('headphone'),
  own(rope, violet),
  of('billed-cap', ...dark(honey)),
  own(towel, pink),
  own(smartWatch, violet),
  of('basketball'),
  own(kettlebell, violet),
  of('shorts', ...dark(violet)),
  of('socks'),
  own(ball, azure),
  of('badminton'),
  of('sunglasses'),
  own(roller, honey),
  of('tent'),
  of('closed-umbrella'),
  of('hiking-boot'),
  of('teapot', '#3F78D0', '#C6DAFA', '#F5F9FF', '#FFFFFF'),
  of('soccer-ball'),
  of('skateboard'),
  of('candle'),
  of('kick-scooter'),
  of('ping-pong'),
  of('honey-pot'),
  of('gloves', ...dark(coral)),
  own(bottle, coral),
  of('flashlight'),
  of('potted-plant'),
  of('teddy-bear'),
  of('volleyball'),
  of('cookie'),
  of('goggles'),
  of('camera'),
  of('alarm-clock'),
  of('scarf', ...dark(pink)),
  of('chocolate-bar'),
  of('roller-skate'),
  of('lotion-bottle'),
  of('bento-box'),
  own(tennisBalls, lime),
  of('handbag', ...dark(honey)),
  of('peach'),
  own(towel, mint),
  of('notebook-with-decorative-cover'),
  of('thong-sandal'),
  of('radio'),
  of('cooking'),
  of('boxing-glove'),
  of('soap'),
  own(electricBrush, azure),
  of('flying-disc'),
  of('luggage', ...dark(mint)),
  of('strawberry'),
  of('coat', ...dark(violet)),
  own(box, coral),
]
