import { useEffect, useState, useSyncExternalStore } from 'react'
import { Keyboard, StyleSheet, Text, View } from 'react-native'

import { Alert } from '#/ui/feedback/Alert'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { PendingNotice } from '#/ui/feedback/PendingNotice'
import { Panel } from '#/ui/page/Panel'
import { SkyPage } from '#/ui/page/SkyPage'
import { TextButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import {
  type BigPlayerBidRequest,
  type BigPlayerRefundRequest,
  validateBigPlayerBid,
  validateBigPlayerRefund,
} from '../bidding'
import { openOperationText } from '../operations'
import type { BigPlayerOverview } from '../protocol'
import { refundStatusText } from '../refundStatus'
import type { BigPlayerFeedback } from '../useBigPlayerPage'
import { BigPlayerRules } from './BigPlayerRules'
import { isSeatChanged, type Outcome, SeatActions } from './SeatActions'
import { SeatCard } from './SeatCard'
import { SeatDialogCard } from './SeatDialogs'

export interface BigPlayerScreenProps extends BigPlayerFeedback {
  data?: BigPlayerOverview
  onBack: () => void
  onRecords: () => void
  onBid: (request: BigPlayerBidRequest) => Promise<void>
  onRefund: (request: BigPlayerRefundRequest) => Promise<void>
}

const Seats = ({ data, children }: { data: BigPlayerOverview; children: React.ReactNode }) => {
  const refundText = data.mine.slot ? null : refundStatusText(data.mine.pendingRefund)
  return (
    <>
      <View style={styles.heading}>
        {refundText ? <Text style={styles.refund}>{refundText}</Text> : null}
        <Text accessibilityRole="header" style={styles.title}>
          大玩家席位
        </Text>
      </View>
      {children}
    </>
  )
}

/** The ten seats, and what the user may do with them now. */
export const BigPlayerScreen = ({
  data,
  loading,
  error,
  onRetry,
  onBack,
  onRecords,
  onBid,
  onRefund,
  pending,
  onRetryPending,
  checkingPending,
  pendingError,
}: BigPlayerScreenProps) => {
  const { showToast } = useAppFeedback()
  const [showsRules, setShowsRules] = useState(false)
  const [actions] = useState(() => new SeatActions())
  const state = useSyncExternalStore(actions.subscribe, actions.getSnapshot)
  const { dialog, amount, isRunning } = state
  useEffect(() => actions.leave, [actions])

  const isLocked = isRunning || checkingPending || pending !== undefined || pendingError !== ''
  const isReady = data !== undefined && !error && !loading
  const isChanged = isSeatChanged(state, data)
  const canAct = isReady && !isLocked

  const report = (outcome: Outcome, doneText: string) => {
    if (outcome === 'done') showToast(doneText)
    if (outcome === 'failed' || outcome === 'open') onRetry()
  }
  /** The notice of an open outcome stands above the first seat, far from the others. */
  const reportNew = (outcome: Outcome, doneText: string) => {
    report(outcome, doneText)
    if (outcome === 'open') showToast('操作结果待确认，请先核对上次操作')
  }

  const confirm = async () => {
    if (!data || !dialog || !canAct || isChanged) return
    Keyboard.dismiss()
    if (dialog.kind === 'refund') {
      const apply = async () => onRefund(validateBigPlayerRefund(data, dialog.seat))
      return reportNew(await actions.run(apply), '退款申请已提交')
    }
    const bid = async () => {
      const request = validateBigPlayerBid(data, dialog.seat, amount)
      actions.makeWay()
      await onBid(request)
    }
    reportNew(await actions.run(bid), '出价已确认')
  }

  const pageError = dialog || (state.isUncertain && !pending) ? '' : state.error
  return (
    <SkyPage
      title="大玩家"
      backLabel="返回运动首页"
      backDisabled={isRunning}
      onBack={onBack}
      action={
        <View style={styles.links}>
          <TextButton light label="记录" disabled={isRunning} onPress={onRecords} />
          <TextButton light label="玩法" spoken="大玩家玩法说明" onPress={() => setShowsRules(true)} />
        </View>
      }
    >
      <ReadFeedback
        framed
        loading={loading}
        error={error}
        onRetry={onRetry}
        hasData={data !== undefined}
        waiting="正在读取大玩家资料…"
      />
      {pending || pendingError ? (
        <PendingNotice
          title={pending ? '上次操作结果待确认' : '暂时无法核对上次操作'}
          text={pendingError || (pending && `${openOperationText(pending)}请先核对原操作，期间不能发起新的操作。`)}
          busy={isRunning}
          checkDisabled={checkingPending}
          onCheck={pending && (async () => report(await actions.run(onRetryPending), '原操作已确认，请查看最新状态'))}
          reloadDisabled={isRunning || checkingPending}
          onReload={pendingError ? onRetry : undefined}
        />
      ) : null}
      {pageError ? (
        <Panel>
          <Alert>{pageError}</Alert>
        </Panel>
      ) : null}
      {data ? (
        <Seats data={data}>
          {data.slots.map(seat => (
            <SeatCard
              key={seat.slotId}
              seat={seat}
              data={data}
              disabled={!canAct}
              onAction={kind => canAct && actions.open(kind, seat)}
            />
          ))}
        </Seats>
      ) : null}
      {!data && !loading && !error ? (
        <Panel>
          <EmptyState title="暂无大玩家资料" />
        </Panel>
      ) : null}
      {data && dialog ? (
        <SeatDialogCard
          data={data}
          {...dialog}
          amount={amount}
          onAmount={actions.edit}
          error={state.error}
          isChanged={isChanged}
          isBusy={isRunning}
          isLocked={isLocked}
          canConfirm={canAct}
          onConfirm={() => void confirm()}
          onClose={() => {
            Keyboard.dismiss()
            actions.close()
          }}
        />
      ) : null}
      <BigPlayerRules rules={data?.rules} visible={showsRules} onClose={() => setShowsRules(false)} />
    </SkyPage>
  )
}

const styles = StyleSheet.create({
  links: { flexDirection: 'row', marginRight: -4 },
  heading: { gap: 2, paddingHorizontal: 4 },
  title: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: palette.white },
  refund: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: palette.white },
})
