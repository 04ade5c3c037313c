import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import type { PendingOperation } from '#/core/session/lifestyle'
import { SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { ActivationState } from './ActivationController'
import { codeDeliveryLabel } from './activationCodes'

const Alert = ({ children }: { children: string }) => (
  <Text role="alert" accessibilityRole="alert" style={styles.error}>
    {children}
  </Text>
)

export interface NoticesProps extends Pick<ActivationState, 'pending' | 'journal' | 'busy' | 'error'> {
  loading: boolean
  queryError?: string
  hasData: boolean
  canCheck: boolean
  onCheck: (entry: PendingOperation) => void
  onRefresh: () => void
}

/** What stands between the user and the codes: a load, a failure, an operation whose outcome is open. */
export const Notices = ({
  pending,
  journal,
  busy,
  error,
  loading,
  queryError,
  hasData,
  canCheck,
  onCheck,
  onRefresh,
}: NoticesProps) => {
  const problem = queryError && (hasData ? `显示上次数据，暂时无法更新。${queryError}` : queryError)
  return (
    <>
      {loading ? <ActivityIndicator color={glaze.action} style={styles.spinner} /> : null}
      {problem || journal === 'unreadable' ? (
        <View style={styles.block}>
          {problem ? <Alert>{problem}</Alert> : null}
          {journal === 'unreadable' ? <Alert>上次操作暂时无法读取，请重试后再操作。</Alert> : null}
          <TextButton label="刷新" disabled={loading || busy} onPress={onRefresh} />
        </View>
      ) : null}
      {pending.map(entry => (
        <View key={entry.scope} style={styles.pending}>
          <Text style={styles.title}>{`${entry.code === '210102' ? '激活' : '转出'}结果待确认`}</Text>
          {entry.code === '210113' ? (
            <Text style={styles.note}>
              {`接收方 ${String(entry.data.userNo)} · ${String(entry.data.quantity)} 个\n${codeDeliveryLabel(entry.data.deliveryType)}`}
            </Text>
          ) : null}
          <SecondaryButton
            label={busy ? '正在核对…' : '核对原操作'}
            disabled={!canCheck}
            onPress={() => onCheck(entry)}
          />
        </View>
      ))}
      {error ? (
        <View style={styles.block}>
          <Alert>{error}</Alert>
        </View>
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  spinner: { paddingVertical: 12 },
  block: { alignItems: 'center', gap: 2, marginBottom: 12 },
  pending: { gap: 8, marginBottom: 14, padding: 14, borderRadius: 14, backgroundColor: '#FFF6DA' },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plum },
  error: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.danger },
})
