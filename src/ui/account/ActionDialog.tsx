/*
 * Draws the dialog described by the page's account actions state, or nothing while `state.dialog`
 * is unset. A dialog without an `action` becomes a notice with a single button; one with an
 * `action` becomes a question that can be refused. Both forms send their main button to
 * `actions.confirm` and their closing to `actions.closeDialog`, so this component keeps no state
 * of its own.
 */
import { StyleSheet } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { ConfirmDialog } from '../dialog/ConfirmDialog'
import { DialogCard } from '../dialog/DialogCard'
import { Alert } from '../feedback/Alert'
import { GoldButton } from '../press/GoldButton'
import { glaze, homeTextStyle } from '../theme'

import type { AccountActions, AccountActionsState } from './AccountActions'

/** Asks before an action of the page, and tells how it ended. */
export const ActionDialog = ({ actions, state }: { actions: AccountActions; state: AccountActionsState }) => {
  const { dialog, dialogError, busy } = state
  if (!dialog) return null
  const { title, message, label = '知道了', danger, action } = dialog
  // `busy`, `danger` and `dialogError` reach only the question below; a notice has nothing to run.
  if (!action) {
    return (
      <DialogCard
        visible
        title={title}
        onClose={actions.closeDialog}
        footer={<GoldButton flat label={label} onPress={actions.confirm} />}
      >
        <AssetText selectable style={styles.message}>
          {message}
        </AssetText>
      </DialogCard>
    )
  }
  return (
    <ConfirmDialog
      visible
      title={title}
      message={message}
      confirmLabel={label}
      cancelLabel="暂不操作"
      danger={danger}
      busy={busy}
      onConfirm={actions.confirm}
      onCancel={actions.closeDialog}
    >
      {dialogError ? <Alert>{dialogError}</Alert> : null}
    </ConfirmDialog>
  )
}

const styles = StyleSheet.create({
  message: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: glaze.indigo },
})
