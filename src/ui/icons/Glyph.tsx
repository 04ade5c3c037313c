import { palette } from '../theme'
import { OutlineIcon } from './OutlineIcon'
import { communityIcons, ionicons } from './outlines'

export type GlyphName = keyof typeof ionicons | keyof typeof communityIcons

const isIonicon = (name: GlyphName): name is keyof typeof ionicons => name in ionicons

/** A glyph by its own name, for the marks that only one screen shows. */
export const Glyph = ({ name, color = palette.ink, size = 22 }: { name: GlyphName; color?: string; size?: number }) =>
  isIonicon(name) ? (
    <OutlineIcon outline={ionicons[name]} grid={512} size={size} color={color} />
  ) : (
    <OutlineIcon outline={communityIcons[name]} grid={24} size={size} color={color} />
  )
