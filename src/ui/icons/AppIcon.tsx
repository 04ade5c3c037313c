import { palette } from '../theme'
import type { IconEntry } from './icons'
import { OutlineIcon } from './OutlineIcon'
import { communityIcons, standardIcons } from './outlines'

export { icons } from './icons'

/** A small line icon by an entry of `icons`; the element around it takes touches and carries the label. */
export const AppIcon = ({
  name,
  color = palette.ink,
  size = 22,
}: {
  name: IconEntry
  color?: string
  size?: number
}) => (
  <OutlineIcon
    outline={name.community ? communityIcons[name.community] : standardIcons[name.standard]}
    grid={24}
    size={size}
    color={color}
  />
)
