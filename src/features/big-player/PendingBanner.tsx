import { StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { homeTextStyle, homeTitleStyle } from '#/ui/theme'

export interface PendingBannerProps {
  title: string
  text: string
  isBusy: boolean
  /** Sends the open operation again; absent when none is known. */
  onCheck?: () => void
  canCheck: boolean
  /** Reads again whether one is open. */
  onReload?: () => void
  canReload: boolean
}

/** An earlier operation whose outcome is open, and the way to settle it. */
export const PendingBanner = ({ title, text, isBusy, onCheck, canCheck, onReload, canReload }: PendingBannerProps) => (
  <View style={styles.banner}>
    <View style={styles.heading}>
      <Glyph name="hourglass-outline" size={18} color="#8A5A14" />
      <Text role="alert" accessibilityRole="alert" style={styles.title}>
        {title}
      </Text>
    </View>
    <Text style={styles.text}>{text}</Text>
    {onCheck ? (
      <GoldButton compact flat label="核对原操作" busy={isBusy} disabled={!canCheck} onPress={onCheck} />
    ) : null}
    {onReload ? (
      <View style={styles.reload}>
        <TextButton label="重新核对" disabled={!canReload} onPress={onReload} />
      </View>
    ) : null}
  </View>
)

const styles = StyleSheet.create({
  banner: { gap: 8, padding: 14, borderRadius: 16, borderWidth: 1, borderColor: '#F6E3A1', backgroundColor: '#FFF7DC' },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { ...homeTitleStyle, flexShrink: 1, fontSize: 15, lineHeight: 22, color: '#8A5A14' },
  text: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: '#6F5730' },
  reload: { alignItems: 'center' },
})
