/*
 * Offers a pressable title with a chevron, alone or together with the content it opens.
 * DisclosureTitle holds no state and shows what its caller passes, while Disclosure keeps the open
 * flag itself and uses that same title.
 */
import { type ReactNode, useState } from 'react'
import { Pressable, StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { glaze, homeTextStyle, secondaryActionPressedStyle } from '#/ui/theme'

export interface DisclosureTitleProps {
  title: string
  /** Spoken in place of the title. */
  label?: string
  expanded: boolean
  onPress: () => void
}

/**
 * For callers that keep the open flag themselves. The label falls back to the visible title, and
 * the open state is told to screen readers apart from it, so neither text has to say it.
 */
export const DisclosureTitle = ({ title, label = title, expanded, onPress }: DisclosureTitleProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityState={{ expanded }}
    onPress={onPress}
    style={({ pressed }) => [styles.title, pressed && secondaryActionPressedStyle]}
  >
    <Text style={styles.text}>{title}</Text>
    <Glyph name={expanded ? 'chevron-up' : 'chevron-down'} size={14} color={glaze.action} />
  </Pressable>
)

/** Details that few want to read: closed until the title is pressed. */
export const Disclosure = ({ title, children }: { title: string; children: ReactNode }) => {
  // Closing removes the children from the tree, so state inside them is lost and starts afresh at
  // the next opening.
  const [expanded, setExpanded] = useState(false)
  return (
    <View>
      <DisclosureTitle title={title} expanded={expanded} onPress={() => setExpanded(!expanded)} />
      {expanded ? children : null}
    </View>
  )
}

const styles = StyleSheet.create({
  title: { minHeight: 44, minWidth: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.action },
})
