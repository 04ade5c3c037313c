import { figures } from '../rigs'
import { app } from './app'
import { blindBox } from './blindBox'
import { demo } from './demo'
import { fonts } from './fonts'
import { arena } from './games/arena'
import { escape } from './games/escape'
import { olderEscape } from './games/olderEscape'
import { racing } from './games/racing'
import { ranking } from './games/ranking'
import { sounds } from './games/sounds'
import { images } from './images'
import { licences } from './licences'
import { lifestyle } from './lifestyle'
import type { Row } from './row'
import { sportHome } from './sportHome'

/** Every file that `npm run art` makes. */
export const rows: Row[] = [
  ...app,
  ...sportHome,
  ...lifestyle,
  ...blindBox,
  ...escape,
  ...arena,
  ...ranking,
  ...olderEscape,
  ...racing,
  ...sounds,
  ...images,
  ...figures,
  ...demo,
  ...fonts,
  ...licences,
]
