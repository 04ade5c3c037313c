import type { ImageRequireSource } from 'react-native'

/** The sport tab's own pictures, beside those that it shares with other pages. */
export const sportPictures: Record<'rule' | 'crown' | 'upgrade' | 'invite' | 'gift', ImageRequireSource> = {
  rule: require('@assets/sport-home/art-v2/rule.webp'),
  crown: require('@assets/sport-home/art-v2/crown.webp'),
  upgrade: require('@assets/sport-home/art-v2/upgrade.webp'),
  invite: require('@assets/sport-home/art-v2/invite.webp'),
  gift: require('@assets/sport-home/art-v2/gift.webp'),
}
