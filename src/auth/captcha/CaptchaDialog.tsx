import { useEffect, useState, useSyncExternalStore } from 'react'
import { Modal, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { deviceClock } from '#/platform/clock'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { GoldButton } from '#/ui/press/GoldButton'
import { PressArea } from '#/ui/press/PressArea'
import { homeDisplayStyle, homeLabelStyle, homeTextStyle, lifestylePanelStyle, palette, spacing } from '#/ui/theme'

import { CaptchaAttempts, type CaptchaOutcome, type CaptchaRequest } from './CaptchaAttempts'
import { LoginCaptchaView } from './LoginCaptchaView'

export const CaptchaDialog = ({ request, ...outcome }: { request: CaptchaRequest } & CaptchaOutcome) => {
  const insets = useSafeAreaInsets()
  const [attempts] = useState(() => new CaptchaAttempts(request, outcome, deviceClock))
  const { attemptId, phase } = useSyncExternalStore(attempts.subscribe, attempts.getSnapshot, attempts.getSnapshot)
  useEffect(() => attempts.open(), [attempts])

  return (
    <Modal visible animationType="fade" statusBarTranslucent navigationBarTranslucent onRequestClose={attempts.cancel}>
      <SkyBackground />
      <View style={[styles.page, { paddingTop: insets.top + spacing.md, paddingBottom: insets.bottom + spacing.lg }]}>
        <View style={styles.header}>
          <Text role="heading" accessibilityRole="header" style={styles.title}>
            安全验证
          </Text>
          <PressArea accessibilityLabel="取消安全验证" onPress={attempts.cancel}>
            <Text style={styles.cancel}>取消</Text>
          </PressArea>
        </View>
        <View style={styles.paper}>
          {phase === 'loading' && (
            <Text accessibilityLiveRegion="polite" style={styles.note}>
              正在加载验证…
            </Text>
          )}
          {phase === 'failed' ? (
            <View style={styles.failure}>
              <Text accessibilityLiveRegion="polite" style={styles.note}>
                验证暂时无法加载，请重试
              </Text>
              <GoldButton compact label="重新加载" onPress={attempts.reload} />
            </View>
          ) : (
            <LoginCaptchaView
              key={attemptId}
              url={request.url}
              requestId={attemptId}
              onMessage={attempts.receive}
              onLoadError={() => attempts.loadFailed(attemptId)}
            />
          )}
        </View>
      </View>
    </Modal>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, width: '100%', maxWidth: 480, alignSelf: 'center', paddingHorizontal: spacing.lg },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 48 },
  title: { ...homeDisplayStyle, fontSize: 26, lineHeight: 36, color: palette.white },
  cancel: { ...homeLabelStyle, fontSize: 16, lineHeight: 24, color: palette.white },
  paper: { ...lifestylePanelStyle, flex: 1, marginTop: spacing.md, overflow: 'hidden' },
  note: {
    ...homeTextStyle,
    padding: spacing.lg,
    fontSize: 15,
    lineHeight: 22,
    textAlign: 'center',
    color: palette.ink,
  },
  failure: { flex: 1, justifyContent: 'center', padding: spacing.xl },
})
