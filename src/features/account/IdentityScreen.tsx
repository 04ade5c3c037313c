/*
 * Shows a fixed notice that identity verification is not open yet, inside the common account
 * service frame. It takes no props, keeps no state and starts no request of its own.
 */
import { StyleSheet, Text, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { mascotPicture } from '#/ui/pictures'
import { glaze, homeTextStyle, homeTitleStyle, lifestylePanelStyle } from '#/ui/theme'
import { AccountServicePage } from './frame/AccountServicePage'

export const IdentityScreen = () => (
  <AccountServicePage title="实名认证">
    <View style={styles.body}>
      <View style={styles.panel}>
        <Picture source={mascotPicture} style={styles.picture} contentFit="contain" aria-hidden />
        <Text accessibilityRole="header" style={styles.title}>
          实名认证暂未开放
        </Text>
        <Text style={styles.note}>开放后可在此完成认证。</Text>
      </View>
    </View>
  </AccountServicePage>
)

/**
 * The body centres the panel in the space above its bottom padding, so 96 of padding lifts the
 * panel 48 above the true middle. Shared theme styles are spread first so that the sizes after
 * them win.
 */
const styles = StyleSheet.create({
  body: { flex: 1, justifyContent: 'center', paddingHorizontal: 20, paddingBottom: 96 },
  panel: { ...lifestylePanelStyle, alignItems: 'center', gap: 8, paddingHorizontal: 20, paddingVertical: 32 },
  picture: { width: 148, height: 148, marginBottom: 4 },
  title: { ...homeTitleStyle, fontSize: 20, lineHeight: 28, color: glaze.plum, textAlign: 'center' },
  note: { ...homeTextStyle, fontSize: 15, lineHeight: 22, color: glaze.plumMuted, textAlign: 'center' },
})
