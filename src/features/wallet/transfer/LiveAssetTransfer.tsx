/*
 * Puts the transfer page together: it loads the account, keeps one AssetTransferController and
 * feeds its state to the form and the dialog. The next button leads through the controller's
 * prepare, or confirmPending for an earlier transfer, to the dialog, whose confirm button calls
 * submit. The journal of pending operations must be read before any of this can send, so it is
 * opened on mount and again whenever the api changes.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { Keyboard, StyleSheet, Text, View } from 'react-native'

import { CODES } from '#/core/backend/commands/codes'
import { isQueryBusy, useLifestyleApi, useLiveQuery, useStandingFailure } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'
import { Alert } from '#/ui/feedback/Alert'
import { PanelPage } from '#/ui/page/PanelPage'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze, homeTextStyle } from '#/ui/theme'

import { AssetTransferController } from './AssetTransferController'
import { readTransferAccount } from './movementTransfer'
import { TransferDialog } from './TransferDialog'
import { TransferForm } from './TransferForm'

export interface LiveAssetTransferProps {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** Lives for one session: its parent gives it the session's key. */
export const LiveAssetTransfer = ({ onNavigate, onBack }: LiveAssetTransferProps) => {
  const api = useLifestyleApi()
  const query = useLiveQuery(async () => {
    // The account is built from both replies, so the failure of either request fails the query.
    const [home, snapshot] = await Promise.all([api.request(CODES.movementHome), api.request(CODES.userSnapshot)])
    return readTransferAccount(home, snapshot)
  }, [])
  // Made once per mount and kept across renders; a new controller on each render would lose the
  // typed input and the state of a running send.
  const [controller] = useState(() => new AssetTransferController())
  const transfer = useSyncExternalStore(controller.subscribe, controller.getSnapshot)
  const { journal, hasPending, busy, message } = transfer

  // The cleanup cancels a running journal read, so a late answer for the former api cannot
  // overwrite the state.
  useEffect(() => {
    void controller.openJournal(api)
    return controller.close
  }, [controller, api])

  const account = query.data
  // Rebuilt on each render, so submit checks the amount against the balance loaded by then, not
  // the one from when the dialog opened.
  const services = { api, account }
  // Rereading takes a moment after every change of the account; the controller holds a press back, nothing flickers.
  const isUnread = journal === 'reading' || journal === 'unreadable'
  // `transferDisabled` is left out on purpose of this condition's scope: it blocks the button for
  // a new transfer, while a pending one can still be checked.
  const canSubmit = account !== undefined && api.ready && !isUnread
  // A message from the controller goes first; the general note on an open outcome fills in when
  // there is none.
  const note = useStandingFailure(message, api) || (hasPending ? '上次转赠结果尚未确认，请核对原操作。' : '')

  const next = () => {
    // A pending transfer goes straight to the dialog, since prepare would refuse it. For a new one
    // the keyboard is put away only if the form passed, so that after an error the user can go on
    // typing.
    if (hasPending) controller.confirmPending()
    else if (controller.prepare(services)) Keyboard.dismiss()
  }

  return (
    <PanelPage title="资产转赠" backDisabled={busy} onBack={onBack}>
      <ReadFeedback
        loading={isQueryBusy(query)}
        error={query.error}
        onRetry={() => void query.refresh()}
        hasData={account !== undefined}
        waiting="正在同步…"
      />
      {account ? (
        <TransferForm
          {...transfer}
          account={account}
          locked={busy || hasPending || isUnread}
          onEdit={controller.edit}
        />
      ) : null}
      <View style={styles.foot}>
        <GoldButton
          flat
          label={hasPending ? '核对原转赠结果' : '下一步'}
          busy={busy}
          disabled={!canSubmit || (!hasPending && account.transferDisabled)}
          onPress={next}
        />
        {note ? <Alert>{note}</Alert> : null}
        {journal === 'unreadable' ? (
          <TextButton label="重新读取原操作" disabled={busy} onPress={() => void controller.openJournal(api)} />
        ) : journal === 'reading' ? (
          <Text style={styles.note}>正在读取待确认操作…</Text>
        ) : null}
        <TextButton label="查看收发记录" onPress={() => onNavigate('/transfer-records')} />
      </View>
      <TransferDialog
        {...transfer}
        canSubmit={canSubmit}
        onSubmit={() => void controller.submit(services)}
        onClose={controller.closeDialog}
      />
    </PanelPage>
  )
}

const styles = StyleSheet.create({
  foot: { gap: 10, marginTop: 18 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.plumMuted },
})
