import { type ReactNode, useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { Glyph } from '../icons/Glyph'
import { glaze, homeLabelStyle } from '../theme'
import { Press } from './Press'

export interface DisclosureTitleProps {
  title: string
  /** Spoken in place of the title. */
  label?: string
  expanded: boolean
  onPress: () => void
}

/** Opens and closes what stands below it. */
export const DisclosureTitle = ({ title, label = title, expanded, onPress }: DisclosureTitleProps) => (
  <Press label={label} expanded={expanded} onPress={onPress} style={styles.title}>
    <Text style={styles.text}>{title}</Text>
    <Glyph name={expanded ? 'chevron-up' : 'chevron-down'} size={14} color={glaze.action} />
  </Press>
)

export interface DisclosureProps {
  title: string
  /** In place of the title while the details are open. */
  openTitle?: string
  children: ReactNode
}

/** Details that few want to read: closed until the title is pressed. */
export const Disclosure = ({ title, openTitle = title, children }: DisclosureProps) => {
  const [expanded, setExpanded] = useState(false)
  return (
    <View>
      <DisclosureTitle
        title={expanded ? openTitle : title}
        expanded={expanded}
        onPress={() => setExpanded(!expanded)}
      />
      {expanded ? children : null}
    </View>
  )
}

const styles = StyleSheet.create({
  title: { alignSelf: 'flex-start', minHeight: 44, minWidth: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.action },
})
