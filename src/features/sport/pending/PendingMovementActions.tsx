import { useEffect, useSyncExternalStore } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { CODES } from '#/core/backend/commands/codes'
import { type PendingOperation, useLifestyleApi, useStandingFailure } from '#/core/session/lifestyle'
import { Alert } from '#/ui/feedback/Alert'
import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle } from '#/ui/theme'

import type { PendingMovementController } from './PendingMovementController'

const openOperation = ({ code, data }: PendingOperation) => {
  if (code === CODES.redeemActivationCode) return { name: '激活', otherwise: '若上次未激活，核对时将使用原激活码。' }
  if (code === CODES.upgradeCharacter) return { name: '升级', otherwise: '若上次未升级，核对时将消耗股权升级。' }
  return { name: '投入', otherwise: `若上次未投入，核对时将永久投入 ${String(data.amount)} 股权。` }
}

export interface PendingMovementActionsProps {
  /** Kept by the tab: its view begins afresh once an operation is settled, and what became of it must stay readable. */
  controller: PendingMovementController
  /** The scopes to list, separated by commas. */
  scopes: string
  /** Raised by the parent after each attempt of its own, so that the journal is read again. */
  attempt: number
  onResolved: () => Promise<unknown>
}

/** Operations whose outcome is open, each with a way to have it checked. Draws nothing without one. */
export const PendingMovementActions = ({ controller, scopes, attempt, onResolved }: PendingMovementActionsProps) => {
  const api = useLifestyleApi()
  const { entries, busy, ...state } = useSyncExternalStore(controller.subscribe, controller.getSnapshot)
  const message = useStandingFailure(state.message, api)

  useEffect(() => {
    void controller.read(api, scopes)
    return controller.close
  }, [controller, api, scopes, attempt])

  if (entries.length === 0 && !message) return null
  return (
    <View style={styles.block}>
      {entries.map(entry => {
        const { name, otherwise } = openOperation(entry)
        return (
          <View key={entry.scope} style={styles.entry}>
            <Text style={styles.note}>{`有一笔${name}结果待确认`}</Text>
            <TextButton
              label={busy ? '正在核对…' : '核对原操作'}
              disabled={busy || !api.ready}
              onPress={() => void controller.recheck(entry, { api, scopes, onResolved })}
            />
            <Text style={styles.otherwise}>{otherwise}</Text>
          </View>
        )
      })}
      {message ? <Alert>{message}</Alert> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  block: { alignItems: 'center' },
  entry: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center' },
  otherwise: { ...homeTextStyle, fontSize: 12, lineHeight: 18, paddingBottom: 8, color: glaze.plumMuted },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.plumMuted },
})
