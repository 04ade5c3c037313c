import { StyleSheet, Text } from 'react-native'

import { glaze, homeLabelStyle } from '../theme'

const tones = {
  quiet: { color: glaze.plumMuted, backgroundColor: '#EFEDF3' },
  lilac: { color: glaze.action, backgroundColor: glaze.lilacPale },
  green: { color: '#1F6B4E', backgroundColor: '#DDF5EA' },
  gold: { color: '#7A4B00', backgroundColor: '#FFEFC4' },
} as const

export type BadgeTone = keyof typeof tones

/** How something stands, in a word or two beside its name. */
export const Badge = ({ children, tone = 'quiet' }: { children: string; tone?: BadgeTone }) => (
  <Text style={[styles.badge, tones[tone]]}>{children}</Text>
)

const styles = StyleSheet.create({
  badge: {
    ...homeLabelStyle,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 18,
  },
})
