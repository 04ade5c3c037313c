import { sportPictures } from '#/features/sport/home/pictures'
import { PictureAhead } from '#/ui/picture/PictureAhead'
import { assetPictures, mascotPicture, skyPicture, wordmarkPictures } from '#/ui/pictures'
import { firstTabPictures } from './SportBottomNavigation'

const pictures = [
  skyPicture,
  mascotPicture,
  wordmarkPictures.get('运动'),
  assetPictures.equity,
  ...Object.values(sportPictures),
  ...firstTabPictures,
]

/** Decodes what the sport tab shows, with which nearly every start opens; a page that waits unseen loads none of it. */
export const HomePicturesAhead = () => pictures.map((picture, place) => <PictureAhead key={place} source={picture} />)
