import { StyleSheet, View } from 'react-native'

import { CODES } from '#/core/backend/commands/codes'
import type { PendingOperation } from '#/core/session/lifestyle'
import { Alert } from '#/ui/feedback/Alert'
import { PendingNotice } from '#/ui/feedback/PendingNotice'

import type { ActivationState } from './ActivationController'
import { codeDeliveryLabel } from './activationCodes'

export interface NoticesProps extends Pick<ActivationState, 'pending' | 'journal' | 'busy' | 'error'> {
  loading: boolean
  canCheck: boolean
  onCheck: (entry: PendingOperation) => void
  onRefresh: () => void
}

const openOperation = ({ code, data }: PendingOperation) =>
  code === CODES.redeemActivationCode
    ? { title: '激活结果待确认', text: `激活码 ${String(data.code)}\n若上次未激活，核对时将使用这个激活码。` }
    : {
        title: '转出结果待确认',
        text: `接收方 ${String(data.userNo)} · ${String(data.quantity)} 个\n${codeDeliveryLabel(data.deliveryType)}\n若上次未转出，核对时将会转出。`,
      }

/** What stands between the user and the codes: a failure, an operation whose outcome is open. */
export const Notices = ({ pending, journal, busy, error, loading, canCheck, onCheck, onRefresh }: NoticesProps) => (
  <>
    {pending.length > 0 || journal === 'unreadable' ? (
      <View style={styles.pending}>
        {journal === 'unreadable' ? (
          <PendingNotice
            title="暂时无法核对上次操作"
            text="上次操作暂时无法读取，请重试后再操作。"
            reloadDisabled={loading || busy}
            onReload={onRefresh}
          />
        ) : null}
        {pending.map(entry => (
          <PendingNotice
            key={entry.scope}
            {...openOperation(entry)}
            busy={busy}
            checkDisabled={!canCheck}
            onCheck={() => onCheck(entry)}
          />
        ))}
      </View>
    ) : null}
    {error ? <Alert style={styles.error}>{error}</Alert> : null}
  </>
)

const styles = StyleSheet.create({ pending: { gap: 8, marginBottom: 14 }, error: { marginBottom: 12 } })
