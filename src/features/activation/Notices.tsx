import { ActivityIndicator, StyleSheet, View } from 'react-native'

import type { PendingOperation } from '#/core/session/lifestyle'
import { Alert } from '#/ui/feedback/Alert'
import { PendingNotice } from '#/ui/feedback/PendingNotice'
import { TextButton } from '#/ui/press/Buttons'
import { glaze } from '#/ui/theme'

import type { ActivationState } from './ActivationController'
import { codeDeliveryLabel } from './activationCodes'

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
      {pending.length > 0 ? (
        <View style={styles.pending}>
          {pending.map(entry => (
            <PendingNotice
              key={entry.scope}
              title={`${entry.code === '210102' ? '激活' : '转出'}结果待确认`}
              text={
                entry.code === '210113'
                  ? `接收方 ${String(entry.data.userNo)} · ${String(entry.data.quantity)} 个\n${codeDeliveryLabel(entry.data.deliveryType)}`
                  : undefined
              }
              busy={busy}
              checkDisabled={!canCheck}
              onCheck={() => onCheck(entry)}
            />
          ))}
        </View>
      ) : null}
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
  pending: { gap: 8, marginBottom: 14 },
  block: { alignItems: 'center', gap: 2, marginBottom: 12 },
})
