import { StyleSheet, Text, View } from 'react-native'

import { Glyph, type GlyphName } from '#/ui/icons/Glyph'
import { glaze, homeTextStyle } from '#/ui/theme'

/** A page or list with nothing to show. */
export const EmptyNote = ({ icon = 'receipt-outline', children }: { icon?: GlyphName; children: string }) => (
  <View style={styles.frame}>
    <View style={styles.disc}>
      <Glyph name={icon} size={32} color={glaze.lilac} />
    </View>
    <Text style={styles.text}>{children}</Text>
  </View>
)

const styles = StyleSheet.create({
  frame: { alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 64 },
  disc: {
    width: 72,
    height: 72,
    borderRadius: 36,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.9)',
  },
  text: { ...homeTextStyle, fontSize: 15, lineHeight: 23, textAlign: 'center', color: glaze.plumMuted },
})
