import type Svg from 'react-native-svg'

import { photoLibrary } from '#/platform/photos/photoLibrary'

/** Its message is for the user. */
export class PosterError extends Error {}

/** Each poster is 320 by 440 drawn 3.375 times as large, so that it is the same from every phone. */
const picture = { name: 'muhe-invite', width: 1080, height: 1485 }

/** Returns what to tell the user. */
export const saveInvitePoster = async (poster: Svg, library = photoLibrary): Promise<string> => {
  if (!(await library.isAvailable())) throw new PosterError('当前设备不支持保存到相册')
  if (!(await library.mayAdd())) throw new PosterError('请在系统设置中允许保存照片后重试')
  await library.addDrawing(poster, picture)
  return `分享海报已保存到${library.title}`
}
