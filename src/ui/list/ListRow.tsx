import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { Glyph, type GlyphName } from '../icons/Glyph'
import { Press } from '../press/Press'
import { glaze, homeLabelStyle, homeTextStyle, palette, rowLineStyle } from '../theme'

export interface ListRowProps {
  title: string
  detail?: string
  icon?: GlyphName
  /** In place of the icon: a picture, an avatar. */
  leading?: ReactNode
  /** At the right end: an amount, a state. */
  trailing?: ReactNode
  /** With it the row is a button and shows a chevron. */
  onPress?: () => void
  disabled?: boolean
  /** Leads to something that can't be undone. */
  danger?: boolean
  /** The last row of a list has no line below it. */
  last?: boolean
}

export const ListRow = ({
  title,
  detail,
  icon,
  leading,
  trailing,
  onPress,
  disabled = false,
  danger = false,
  last = false,
}: ListRowProps) => {
  const content = (
    <>
      {leading ?? (icon ? <Glyph name={icon} color={palette.violet} /> : null)}
      <View style={styles.words}>
        <Text style={[styles.title, danger && styles.danger]} numberOfLines={2}>
          {title}
        </Text>
        {detail ? (
          <Text style={styles.detail} numberOfLines={2}>
            {detail}
          </Text>
        ) : null}
      </View>
      {trailing ? <View style={styles.trailing}>{trailing}</View> : null}
      {onPress ? <Glyph name="chevron-forward" size={18} color="#A99BC4" /> : null}
    </>
  )
  if (!onPress) return <View style={[styles.row, last && styles.last]}>{content}</View>
  return (
    <Press
      label={detail ? `${title}，${detail}` : title}
      disabled={disabled}
      onPress={onPress}
      style={[styles.row, last && styles.last]}
    >
      {content}
    </Press>
  )
}

const styles = StyleSheet.create({
  row: {
    ...rowLineStyle,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
  },
  last: { borderBottomWidth: 0 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  title: { ...homeLabelStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  danger: { color: glaze.danger },
  detail: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  trailing: { flexShrink: 0, maxWidth: '50%', alignItems: 'flex-end' },
})
