import { useEffect, useState, useSyncExternalStore } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi, useLiveQuery, useStandingFailure } from '#/core/session/lifestyle'
import { useScreenFocused } from '#/platform/screenFocus'
import type { AppPath } from '../appPaths'
import { ConfirmDialog } from '../dialog/ConfirmDialog'
import { Alert } from '../feedback/Alert'
import { useAppFeedback } from '../feedback/AppFeedbackProvider'
import { Glyph } from '../icons/Glyph'
import { TextButton } from '../press/Buttons'
import { glaze, homeTextStyle, openOutcomeStyle } from '../theme'
import { CommerceRecheck } from './CommerceRecheck'

const POLL_MS = 10_000

const checkLabels: Record<string, string | undefined> = {
  [CODES.buyProduct]: '核实上次购买',
  [CODES.joinCloudPurchase]: '核实上次参与',
  [CODES.setOrderAddress]: '核实修改地址',
  [CODES.receiveOrder]: '核实确认收货',
  [CODES.cancelOrder]: '核实取消订单',
}

export interface PendingCommerceProps {
  onNavigate: (path: AppPath) => void
  /** Stands among cards, not along an edge of the screen. */
  card?: boolean
}

/** Shop operations whose outcome nobody knows, each with a way to find out. Draws nothing without one. */
export const PendingCommerce = ({ onNavigate, card }: PendingCommerceProps) => {
  const api = useLifestyleApi()
  const { showToast } = useAppFeedback()
  const isFocused = useScreenFocused()
  const pending = useLiveQuery(() => api.getPending('commerce:'), ['commerce-pending'], { pollMs: POLL_MS })
  const [recheck] = useState(() => new CommerceRecheck())
  const state = useSyncExternalStore(recheck.subscribe, recheck.getSnapshot, recheck.getSnapshot)
  const { busy, asked, leftOpen } = state
  const failure = useStandingFailure(state.error, api)
  useEffect(() => (isFocused ? recheck.leave : undefined), [recheck, isFocused])

  const services = { api, onNavigate, showToast }
  const operations = pending.data ?? []
  const isOutdated = leftOpen !== null && !operations.some(({ requestId }) => requestId === leftOpen)
  const error = isOutdated ? '' : failure
  if (operations.length === 0 && !error) return null
  return (
    <View style={[styles.banner, card && styles.card]}>
      {operations.length > 0 ? (
        <View style={styles.words}>
          <Glyph name="hourglass-outline" size={18} color={glaze.action} />
          <Text style={styles.note}>有商城操作结果待确认。请先核实原操作，避免重复扣款。</Text>
        </View>
      ) : null}
      {operations.map(operation => (
        <TextButton
          key={operation.scope}
          label={busy ? '正在核实…' : (checkLabels[operation.code] ?? '核实上次操作')}
          disabled={busy}
          onPress={() => void recheck.check(operation, services)}
        />
      ))}
      {error ? <Alert>{error}</Alert> : null}
      {asked ? (
        <ConfirmDialog
          visible
          {...asked.question}
          cancelLabel="暂不操作"
          onConfirm={() => void recheck.confirm(services)}
          onCancel={recheck.dismiss}
        >
          {asked.question.giveUpLabel ? (
            <TextButton label={asked.question.giveUpLabel} onPress={() => void recheck.giveUp(services)} />
          ) : null}
        </ConfirmDialog>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  banner: {
    ...openOutcomeStyle,
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingTop: 10,
    borderTopWidth: 1,
  },
  card: { borderWidth: 1, borderRadius: 16 },
  words: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  note: { ...homeTextStyle, flexShrink: 1, fontSize: 13, lineHeight: 19, color: glaze.plum },
})
