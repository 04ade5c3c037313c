import type { ImageRequireSource } from 'react-native'

// Every picture that the shared widgets show, named for what it is.
const picture = (source: ImageRequireSource) => source

export const mascotPicture = picture(require('@assets/sport-home/character-active.webp'))
export const sleepingMascotPicture = picture(require('@assets/sport-home/character-inactive.webp'))
export const skyPicture = picture(require('@assets/sport-home/art-v2/sky-background.webp'))
export const candyCloudPicture = picture(require('@assets/lifestyle/candy-clouds.png'))

export const assetPictures = {
  equity: picture(require('@assets/sport-home/art-v2/star-equity.webp')),
  candy: picture(require('@assets/lifestyle/asset-icons/candy.webp')),
  coupon: picture(require('@assets/lifestyle/asset-icons/voucher.webp')),
  gold: picture(require('@assets/lifestyle/asset-icons/gold.webp')),
}

export const wordmarkPictures = new Map([
  ['运动', picture(require('@assets/sport-home/art-v2/wordmark.webp'))],
  ['激励', picture(require('@assets/sport-home/art-v2/wordmark-incentive.webp'))],
  ['商城', picture(require('@assets/sport-home/art-v2/wordmark-shop.webp'))],
  ['盲盒', picture(require('@assets/sport-home/art-v2/wordmark-blind-box.webp'))],
  ['娱乐', picture(require('@assets/sport-home/art-v2/wordmark-entertainment.webp'))],
  ['我的', picture(require('@assets/sport-home/art-v2/wordmark-profile.webp'))],
])
