import { StyleSheet, Text } from 'react-native'

import { Glyph, type GlyphName } from '../icons/Glyph'
import { glaze, homeLabelStyle } from '../theme'
import { useCrowdedHeader } from './headerInk'
import { Press } from './Press'

export interface HeaderActionProps {
  label: string
  /** What it opens, in full. */
  spoken: string
  icon: GlyphName
  onPress: () => void
}

/** A pale pill at the end of a home tab's header. */
export const HeaderAction = ({ label, spoken, icon, onPress }: HeaderActionProps) => {
  const crowded = useCrowdedHeader()
  return (
    <Press label={spoken} hitSlop={4} onPress={onPress} style={styles.action}>
      {crowded ? null : <Glyph name={icon} size={17} color={glaze.plum} />}
      <Text maxFontSizeMultiplier={1.3} style={styles.label}>
        {label}
      </Text>
    </Press>
  )
}

const styles = StyleSheet.create({
  action: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 12,
    borderRadius: 18,
    backgroundColor: 'rgba(255, 255, 255, 0.88)',
  },
  label: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: glaze.plum },
})
