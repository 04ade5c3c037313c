import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { Glyph } from '../icons/Glyph'
import { TextButton } from '../press/Buttons'
import { GoldButton } from '../press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle, openOutcomeStyle } from '../theme'
import { alertProps } from './Alert'

export interface PendingNoticeProps {
  title: string
  text?: string
  /** Settles the operation; absent when none is known. */
  onCheck?: () => void
  checkLabel?: string
  checkDisabled?: boolean
  busy?: boolean
  /** Looks again whether one is open. */
  onReload?: () => void
  reloadDisabled?: boolean
  /** Between the text and the buttons. */
  children?: ReactNode
}

/** An earlier operation has an open outcome, and this is the way to settle it. */
export const PendingNotice = ({
  title,
  text,
  onCheck,
  checkLabel = '核对原操作',
  checkDisabled,
  busy,
  onReload,
  reloadDisabled,
  children,
}: PendingNoticeProps) => (
  <View style={styles.notice}>
    <View style={styles.heading}>
      <Glyph name="hourglass-outline" size={18} color={glaze.action} />
      <Text {...alertProps} style={styles.title}>
        {title}
      </Text>
    </View>
    {text ? <Text style={styles.text}>{text}</Text> : null}
    {children}
    {onCheck ? (
      <GoldButton compact flat label={checkLabel} busy={busy} disabled={checkDisabled} onPress={onCheck} />
    ) : null}
    {onReload ? (
      <View style={styles.reload}>
        <TextButton label="重新核对" disabled={reloadDisabled} onPress={onReload} />
      </View>
    ) : null}
  </View>
)

const styles = StyleSheet.create({
  notice: { ...openOutcomeStyle, gap: 8, padding: 14, borderRadius: 16, borderWidth: 1 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { ...homeTitleStyle, flexShrink: 1, fontSize: 15, lineHeight: 22, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plum },
  reload: { alignItems: 'center' },
})
