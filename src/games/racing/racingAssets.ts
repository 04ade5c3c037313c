import type { ImageRequireSource } from 'react-native'

import type { SoundSource } from '#/platform/audio'
import type { PackagedFile } from '#/platform/bundledAsset'

export interface RacingCar {
  id: number
  name: string
  slug: string
  /** The ground of its choices and list rows. */
  card: ImageRequireSource
  /** As the champion. */
  result: ImageRequireSource
  spine: { atlas: PackagedFile; skeleton: PackagedFile; texture: PackagedFile }
}

export const racingCars: readonly RacingCar[] = [
  {
    id: 1,
    name: '赤焰',
    slug: 'chiyan',
    card: require('@assets/game/vori-duva-vov-ezur/cars/chiyan/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/chiyan/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/chiyan/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/chiyan/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/chiyan/car_body.png'),
    },
  },
  {
    id: 2,
    name: '耀驰',
    slug: 'yaochi',
    card: require('@assets/game/vori-duva-vov-ezur/cars/yaochi/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/yaochi/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/yaochi/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/yaochi/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/yaochi/car_body.png'),
    },
  },
  {
    id: 3,
    name: '宸霄',
    slug: 'chenxiao',
    card: require('@assets/game/vori-duva-vov-ezur/cars/chenxiao/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/chenxiao/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/chenxiao/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/chenxiao/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/chenxiao/car_body.png'),
    },
  },
  {
    id: 4,
    name: '幽蝰',
    slug: 'youkui',
    card: require('@assets/game/vori-duva-vov-ezur/cars/youkui/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/youkui/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/youkui/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/youkui/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/youkui/car_body.png'),
    },
  },
  {
    id: 5,
    name: '灼锋',
    slug: 'zhuofeng',
    card: require('@assets/game/vori-duva-vov-ezur/cars/zhuofeng/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/zhuofeng/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/zhuofeng/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/zhuofeng/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/zhuofeng/car_body.png'),
    },
  },
  {
    id: 6,
    name: '星绾',
    slug: 'xingwan',
    card: require('@assets/game/vori-duva-vov-ezur/cars/xingwan/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/xingwan/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/xingwan/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/xingwan/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/xingwan/car_body.png'),
    },
  },
  {
    id: 7,
    name: '柒锋',
    slug: 'qifeng',
    card: require('@assets/game/vori-duva-vov-ezur/cars/qifeng/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/qifeng/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/qifeng/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/qifeng/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/qifeng/car_body.png'),
    },
  },
  {
    id: 8,
    name: '银隼',
    slug: 'yinsun',
    card: require('@assets/game/vori-duva-vov-ezur/cars/yinsun/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/yinsun/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/yinsun/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/yinsun/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/yinsun/car_body.png'),
    },
  },
  {
    id: 9,
    name: '脉冲',
    slug: 'maichong',
    card: require('@assets/game/vori-duva-vov-ezur/cars/maichong/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/maichong/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/maichong/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/maichong/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/maichong/car_body.png'),
    },
  },
  {
    id: 10,
    name: '奔雷',
    slug: 'benlei',
    card: require('@assets/game/vori-duva-vov-ezur/cars/benlei/card.png'),
    result: require('@assets/game/vori-duva-vov-ezur/cars/benlei/result.png'),
    spine: {
      atlas: require('@assets/game/vori-duva-vov-ezur/cars/benlei/car.atlas'),
      skeleton: require('@assets/game/vori-duva-vov-ezur/cars/benlei/car_skeleton.skel'),
      texture: require('@assets/game/vori-duva-vov-ezur/cars/benlei/car_body.png'),
    },
  },
]

export const racingCarById = (id: unknown): RacingCar | undefined => racingCars.find(car => car.id === id)

const picture = (source: ImageRequireSource) => source

export const racingArt = {
  background: picture(require('@assets/game/vori-duva-vov-ezur/ui/background.jpg')),
  road: picture(require('@assets/game/vori-duva-vov-ezur/ui/road.jpg')),
  startLine: picture(require('@assets/game/vori-duva-vov-ezur/ui/startLine.png')),
  finishLine: picture(require('@assets/game/vori-duva-vov-ezur/ui/finishLine.png')),
  trafficFrame: picture(require('@assets/game/vori-duva-vov-ezur/ui/trafficFrame.png')),
  trafficRed: picture(require('@assets/game/vori-duva-vov-ezur/ui/trafficRed.png')),
  trafficGreen: picture(require('@assets/game/vori-duva-vov-ezur/ui/trafficGreen.png')),
  trendButton: picture(require('@assets/game/vori-duva-vov-ezur/ui/trendButton.png')),
  betWinner: picture(require('@assets/game/vori-duva-vov-ezur/ui/betWinner.png')),
  betWinnerSelected: picture(require('@assets/game/vori-duva-vov-ezur/ui/betWinnerSelected.png')),
  betSize: picture(require('@assets/game/vori-duva-vov-ezur/ui/betSize.png')),
  betSizeSelected: picture(require('@assets/game/vori-duva-vov-ezur/ui/betSizeSelected.png')),
  betParity: picture(require('@assets/game/vori-duva-vov-ezur/ui/betParity.png')),
  betParitySelected: picture(require('@assets/game/vori-duva-vov-ezur/ui/betParitySelected.png')),
  betTop3: picture(require('@assets/game/vori-duva-vov-ezur/ui/betTop3.png')),
  betTop3Selected: picture(require('@assets/game/vori-duva-vov-ezur/ui/betTop3Selected.png')),
  resultFrame: picture(require('@assets/game/vori-duva-vov-ezur/ui/resultFrame.png')),
  rulesTitleFrame: picture(require('@assets/game/vori-duva-vov-ezur/ui/rulesTitleFrame.png')),
}

export const racingBgm: SoundSource = require('@assets/game/vori-duva-vov-ezur/audio/bgm-jazz-160kbps.ogg')
