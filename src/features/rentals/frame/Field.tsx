/*
 * Gives the rental screens two rows: a label with its value, and a button that opens or closes a
 * section. Neither keeps state; what they show follows from the props, and Disclosure only reports
 * a press, so its owner has to flip expanded and render the section.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph } from '#/ui/icons/Glyph'
import { glaze, homeLabelStyle, homeTextStyle, secondaryActionPressedStyle } from '#/ui/theme'

const ACCENT = '#6754BD'

export interface FieldProps {
  label: string
  /**
   * Left out, it shows as a dash in a text row, while a candy row hands it on to AssetAmount as it
   * is. An empty string is not replaced by the dash.
   */
  value?: string
  accent?: boolean
  /** The value is an amount of candy. */
  candy?: boolean
}

/**
 * The accent style comes last in both branches, because it has to override the colour set before
 * it; when accent is off, the false in the list is ignored.
 */
export const Field = ({ label, value, accent = false, candy = false }: FieldProps) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    {candy ? (
      <AssetAmount
        selectable
        asset="candy"
        value={value}
        size={18}
        style={styles.amount}
        textStyle={[styles.number, accent && styles.accent]}
      />
    ) : (
      <Text selectable style={[styles.value, accent && styles.accent]}>
        {value ?? '—'}
      </Text>
    )}
  </View>
)

export interface DisclosureProps {
  label: string
  expanded: boolean
  onPress: () => void
}

/** Opens and closes what stands below it. */
export const Disclosure = ({ label, expanded, onPress }: DisclosureProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityState={{ expanded }}
    aria-expanded={expanded}
    onPress={onPress}
    style={({ pressed }) => [styles.disclosure, pressed && secondaryActionPressedStyle]}
  >
    <Text style={styles.disclosureLabel}>{label}</Text>
    <Glyph name={expanded ? 'chevron-up' : 'chevron-down'} size={16} color={glaze.action} />
  </Pressable>
)

/**
 * The label doesn't shrink but stops at half the row, and the value shrinks, so a long value wraps
 * instead of squeezing its label.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingVertical: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: '#D9CCEC',
  },
  label: { ...homeTextStyle, flexShrink: 0, maxWidth: '50%', fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  value: { ...homeTextStyle, flexShrink: 1, fontSize: 14, lineHeight: 21, textAlign: 'right', color: glaze.plum },
  amount: { flexShrink: 1, justifyContent: 'flex-end' },
  number: { fontSize: 15, color: glaze.plum },
  accent: { color: ACCENT },
  disclosure: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 5 },
  disclosureLabel: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: glaze.action },
})
