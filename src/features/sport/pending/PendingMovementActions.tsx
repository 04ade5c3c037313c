import { useEffect, useSyncExternalStore } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { useLifestyleApi } from '#/core/session/lifestyle'
import { Alert } from '#/ui/feedback/Alert'
import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle } from '#/ui/theme'

import type { PendingMovementController } from './PendingMovementController'

const words: Record<string, string> = { 210102: '激活', 210105: '升级' }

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
  const { entries, busy, message } = useSyncExternalStore(controller.subscribe, controller.getSnapshot)

  useEffect(() => {
    void controller.read(api, scopes)
    return controller.close
  }, [controller, api, scopes, attempt])

  if (entries.length === 0 && !message) return null
  return (
    <View style={styles.block}>
      {entries.map(entry => (
        <View key={entry.scope} style={styles.entry}>
          <Text style={styles.note}>{`有一笔${words[entry.code] ?? '投入'}结果待确认`}</Text>
          <TextButton
            label={busy ? '正在核对…' : '核对原操作'}
            disabled={busy || !api.ready}
            onPress={() => void controller.recheck(entry, { api, scopes, onResolved })}
          />
        </View>
      ))}
      {message ? <Alert>{message}</Alert> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  block: { alignItems: 'center' },
  entry: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center' },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.plumMuted },
})
