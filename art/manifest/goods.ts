import { ball, bottle, box, dumbbell, kettlebell, mat, roller, rope, towel } from '../cast/things'
import { icon } from '../kit/icons'
import { place } from '../kit/svg'

type Glaze = [light: string, own: string, deep: string]
const violet: Glaze = ['#B7A6FF', '#7D62EE', '#5138C0']
const mint: Glaze = ['#B4F2DC', '#43C79E', '#1F8C74']
const coral: Glaze = ['#FFB0B4', '#F26A72', '#C93A5A']
const honey: Glaze = ['#FFEFA0', '#FFC53A', '#E88A22']
const azure: Glaze = ['#BDEBFF', '#45B9EC', '#2779CC']
const pink: Glaze = ['#FFD8F4', '#EF8FD6', '#B955B8']

const of = (name: string, ...ramp: string[]) => icon(name, 300, 290, 452, { ramp })
const own = (draw: (glaze: Glaze) => string, glaze: Glaze) => place(300, 288, 0, 1.16, draw(glaze))
const dark = (glaze: Glaze) => [glaze[2], glaze[1], glaze[0], '#FFFFFF']

/** The demo shop's goods in the order of their pictures: 01 is the first. */
export const goods: [name: string, drawing: string][] = [
  ['轻弹缓震跑步鞋', of('running-shoe')],
  ['保温运动水壶 600ml', own(bottle, violet)],
  ['防滑加厚瑜伽垫', own(mat, mint)],
  ['城市通勤双肩包', of('backpack')],
  ['包胶哑铃一对', own(dumbbell, coral)],
  ['速干训练短袖', of('t-shirt', ...dark(azure))],
  ['降噪头戴耳机', of('headphone')],
  ['竞速跳绳', own(rope, violet)],
  ['遮阳棒球帽', of('billed-cap', ...dark(honey))],
  ['纯棉运动毛巾三条装', own(towel, pink)],
  ['运动腕表', of('watch')],
  ['室内外通用篮球', of('basketball')],
  ['壶铃 8kg', own(kettlebell, violet)],
  ['透气训练短裤', of('shorts', ...dark(violet))],
  ['中筒运动袜五双装', of('socks')],
  ['瑜伽健身球', own(ball, azure)],
  ['轻量羽毛球拍套装', of('badminton')],
  ['偏光太阳镜', of('sunglasses')],
  ['肌肉放松泡沫轴', own(roller, honey)],
  ['双人露营帐篷', of('tent')],
  ['晴雨两用伞', of('closed-umbrella')],
  ['防水徒步鞋', of('hiking-boot')],
  ['红釉陶瓷茶壶', of('teapot')],
  ['训练足球 5 号', of('soccer-ball')],
  ['枫木滑板', of('skateboard')],
  ['香薰蜡烛', of('candle')],
  ['折叠滑板车', of('kick-scooter')],
  ['乒乓球拍套装', of('ping-pong')],
  ['山花蜂蜜 500g', of('honey-pot')],
  ['暖绒手套', of('gloves', ...dark(coral))],
  ['随行水杯 450ml', own(bottle, coral)],
  ['便携手电筒', of('flashlight')],
  ['桌面绿植盆栽', of('potted-plant')],
  ['毛绒小熊玩偶', of('teddy-bear')],
  ['软式排球', of('volleyball')],
  ['手作曲奇 300g', of('cookie')],
  ['泳镜', of('goggles')],
  ['便携相机', of('camera')],
  ['经典双铃闹钟', of('alarm-clock')],
  ['柔软羊绒围巾', of('scarf', ...dark(pink))],
  ['黑巧克力', of('chocolate-bar')],
  ['四轮旱冰鞋', of('roller-skate')],
  ['沐浴乳液', of('lotion-bottle')],
  ['双层便当盒', of('bento-box')],
  ['入门网球拍', of('tennis')],
  ['手提小方包', of('handbag', ...dark(honey))],
  ['水蜜桃', of('peach')],
  ['竹纤维浴巾三条装', own(towel, mint)],
  ['软木笔记本', of('notebook-with-decorative-cover')],
  ['夏日人字拖', of('thong-sandal')],
  ['复古收音机', of('radio')],
  ['不粘平底锅', of('cooking')],
  ['练习拳击手套', of('boxing-glove')],
  ['手工香皂', of('soap')],
  ['软毛牙刷', of('toothbrush', ...dark(azure))],
  ['儿童飞盘', of('flying-disc')],
  ['万向轮行李箱', of('luggage', ...dark(mint))],
  ['时令草莓', of('strawberry')],
  ['连帽防风外套', of('coat', ...dark(violet))],
  ['节日好物礼盒', own(box, coral)],
]
