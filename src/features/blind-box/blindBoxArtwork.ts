/*
 * Holds the pictures that ship with the app and finds the right one for a zone's box or for a
 * piece of its equipment. BoxImage shows them while a picture from the server loads, or when there
 * is none that works. The lookup always ends in a picture, as whatever it does not find becomes
 * `heroPicture`.
 */
import type { ImageRequireSource } from 'react-native'

export const heroPicture: ImageRequireSource = require('@assets/blind-box/hero.webp')

/**
 * The place in `equipment` carries the quality, so the order must not change and no entry may be
 * left out.
 */
interface ZoneArtwork {
  box: ImageRequireSource
  /** From the most common quality to the rarest. */
  equipment: readonly ImageRequireSource[]
}

/**
 * Keyed by zone id as a string. The paths are written out in full because Metro resolves `require`
 * when it bundles the app and needs a literal there, so they cannot be put together from a name
 * and a quality. A new zone needs its own entry, and shows `heroPicture` until it has one.
 */
const artwork = new Map<string, ZoneArtwork>([
  [
    '1',
    {
      box: require('@assets/blind-box/enamel-b/boxes/hat-box.webp'),
      equipment: [
        require('@assets/blind-box/enamel-b/equipment/hat-bronze.webp'),
        require('@assets/blind-box/enamel-b/equipment/hat-silver.webp'),
        require('@assets/blind-box/enamel-b/equipment/hat-gold.webp'),
        require('@assets/blind-box/enamel-b/equipment/hat-diamond.webp'),
        require('@assets/blind-box/enamel-b/equipment/hat-king.webp'),
      ],
    },
  ],
  [
    '2',
    {
      box: require('@assets/blind-box/enamel-b/boxes/tshirt-box.webp'),
      equipment: [
        require('@assets/blind-box/enamel-b/equipment/tshirt-bronze.webp'),
        require('@assets/blind-box/enamel-b/equipment/tshirt-silver.webp'),
        require('@assets/blind-box/enamel-b/equipment/tshirt-gold.webp'),
        require('@assets/blind-box/enamel-b/equipment/tshirt-diamond.webp'),
        require('@assets/blind-box/enamel-b/equipment/tshirt-king.webp'),
      ],
    },
  ],
  [
    '3',
    {
      box: require('@assets/blind-box/enamel-b/boxes/shorts-box.webp'),
      equipment: [
        require('@assets/blind-box/enamel-b/equipment/shorts-bronze.webp'),
        require('@assets/blind-box/enamel-b/equipment/shorts-silver.webp'),
        require('@assets/blind-box/enamel-b/equipment/shorts-gold.webp'),
        require('@assets/blind-box/enamel-b/equipment/shorts-diamond.webp'),
        require('@assets/blind-box/enamel-b/equipment/shorts-king.webp'),
      ],
    },
  ],
  [
    '4',
    {
      box: require('@assets/blind-box/enamel-b/boxes/shoes-box.webp'),
      equipment: [
        require('@assets/blind-box/enamel-b/equipment/shoes-bronze.webp'),
        require('@assets/blind-box/enamel-b/equipment/shoes-silver.webp'),
        require('@assets/blind-box/enamel-b/equipment/shoes-gold.webp'),
        require('@assets/blind-box/enamel-b/equipment/shoes-diamond.webp'),
        require('@assets/blind-box/enamel-b/equipment/shoes-king.webp'),
      ],
    },
  ],
  [
    '5',
    {
      box: require('@assets/blind-box/enamel-b/boxes/watch-box.webp'),
      equipment: [
        require('@assets/blind-box/enamel-b/equipment/watch-bronze.webp'),
        require('@assets/blind-box/enamel-b/equipment/watch-silver.webp'),
        require('@assets/blind-box/enamel-b/equipment/watch-gold.webp'),
        require('@assets/blind-box/enamel-b/equipment/watch-diamond.webp'),
        require('@assets/blind-box/enamel-b/equipment/watch-king.webp'),
      ],
    },
  ],
])

/** The app's own picture of a zone's box, or of its equipment of one quality. */
export const blindBoxArtwork = (zoneId: string | undefined, quality?: number): ImageRequireSource => {
  // An absent id and an unknown one both find no zone and end at `heroPicture`.
  const zone = artwork.get(zoneId ?? '')
  // Qualities count from 1 and the list from 0: zone '2' with quality 5 reads index 4, the king
  // T-shirt. Quality 0 or 6 misses the list and gives `heroPicture`. The strict test for undefined
  // matters, as a plain truth test would take quality 0 for a box.
  return (quality === undefined ? zone?.box : zone?.equipment[quality - 1]) ?? heroPicture
}
