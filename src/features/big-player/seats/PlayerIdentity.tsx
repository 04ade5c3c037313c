import { setStringAsync } from 'expo-clipboard'
import { StyleSheet, Text, View } from 'react-native'

import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { Glyph } from '#/ui/icons/Glyph'
import { RemotePicture } from '#/ui/picture/RemotePicture'
import { Press } from '#/ui/press/Press'
import { PressArea } from '#/ui/press/PressArea'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle } from '#/ui/theme'

const useCopy = () => {
  const { showToast } = useAppFeedback()
  return async (value: string, copiedText: string, failedText: string) => {
    const copied = await setStringAsync(value).catch(() => false)
    showToast(copied ? copiedText : failedText)
  }
}

export const PlayerAvatar = ({ uri, empty = false }: { uri?: string | null; empty?: boolean }) =>
  empty ? (
    <View style={[styles.ground, styles.emptyAvatar]} aria-hidden>
      <Glyph name="person-add-outline" size={17} color={glaze.lilac} />
    </View>
  ) : (
    // The name beside it says whose it is.
    <View style={styles.avatar} aria-hidden importantForAccessibility="no-hide-descendants">
      <RemotePicture
        source={{ uri }}
        label=""
        style={styles.picture}
        fallback={
          <View style={[styles.ground, StyleSheet.absoluteFill]}>
            <Glyph name="person-outline" size={22} color={glaze.lilac} />
          </View>
        }
      />
    </View>
  )

const OUTLINE = [
  { left: -1, top: -1 },
  { left: 1, top: -1 },
  { left: -1, top: 1 },
  { left: 1, top: 1 },
]

export const PlayerName = ({ children }: { children: string }) => (
  <View style={styles.nameBox}>
    {OUTLINE.map((shift, place) => (
      <Text
        key={place}
        numberOfLines={2}
        aria-hidden
        importantForAccessibility="no"
        style={[styles.name, styles.outline, shift]}
      >
        {children}
      </Text>
    ))}
    <Text numberOfLines={2} style={styles.name}>
      {children}
    </Text>
  </View>
)

export const PlayerNumber = ({ value }: { value: string | null }) => {
  const copy = useCopy()
  if (!value?.trim()) return <Text style={styles.number}>ID：未提供</Text>
  return (
    <PressArea
      reach={6}
      accessibilityLabel={`复制用户编号 ${value}`}
      onPress={() => void copy(value, '用户编号已复制', '复制失败，请长按编号复制')}
      style={styles.numberRow}
    >
      <Text selectable numberOfLines={1} ellipsizeMode="middle" style={styles.number}>
        ID:{value}
      </Text>
      <Glyph name="copy-outline" size={13} color={glaze.plumMuted} />
    </PressArea>
  )
}

const services = {
  wechat: { label: '微信号', logo: 'wechat', color: '#2AAE67' },
  qq: { label: 'QQ 号', logo: 'qqchat', color: '#3D9BE9' },
} as const

export const SocialContact = ({ type, value }: { type: keyof typeof services; value: string | null }) => {
  const copy = useCopy()
  const { label, logo, color } = services[type]
  const shown = value?.trim()
  const content = (
    <>
      <View style={[styles.logo, { backgroundColor: shown ? color : '#BDB6CB' }]}>
        <Glyph name={logo} size={13} color="#FFFFFF" />
      </View>
      <Text
        selectable={!!shown}
        numberOfLines={1}
        ellipsizeMode="middle"
        style={[styles.contactText, !shown && styles.muted]}
      >
        {shown || '未设置'}
      </Text>
    </>
  )
  if (!value || !shown) {
    return (
      <View accessible accessibilityLabel={`${label}未设置`} style={[styles.contact, styles.unset]}>
        {content}
      </View>
    )
  }
  return (
    <Press
      label={`复制${label} ${shown}`}
      onPress={() => void copy(value, `${label}已复制`, '复制失败，请长按账号复制')}
      style={styles.contact}
    >
      {content}
      <Glyph name="copy-outline" size={13} color={glaze.plumMuted} />
    </Press>
  )
}

const styles = StyleSheet.create({
  avatar: { width: 44, height: 44, padding: 2, borderRadius: 12, backgroundColor: '#F2C54B' },
  picture: { flex: 1, borderRadius: 10 },
  ground: { alignItems: 'center', justifyContent: 'center', backgroundColor: glaze.lilacPale },
  emptyAvatar: { width: 32, height: 32, borderRadius: 10 },
  nameBox: { flexShrink: 1, minWidth: 0 },
  name: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, color: '#FFD65A' },
  outline: { position: 'absolute', width: '100%', color: '#6B4312', pointerEvents: 'none' },
  numberRow: { flexDirection: 'row', alignItems: 'center', gap: 4, alignSelf: 'flex-start', maxWidth: '100%' },
  number: { ...homeTextStyle, flexShrink: 1, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  contact: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 8,
    borderRadius: 12,
    backgroundColor: '#F6F1FD',
  },
  unset: { backgroundColor: '#F7F5FA' },
  logo: { width: 22, height: 22, borderRadius: 11, alignItems: 'center', justifyContent: 'center' },
  contactText: { ...homeLabelStyle, flex: 1, minWidth: 0, fontSize: 13, lineHeight: 19, color: glaze.plum },
  muted: { color: glaze.plumMuted },
})
