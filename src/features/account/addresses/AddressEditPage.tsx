/*
 * Edits one address of the book, or adds one when no id is given. The book is read first, then a
 * draft is opened from it once, and from there the form works on the draft alone. Saving trims the
 * draft and returns to the address list when done; deleting goes through a dialog and is given the
 * same return step. While an action holds the lock, the form, the save button and the delete
 * button are disabled.
 */
import { useState } from 'react'

import type { ShippingAddress } from '#/core/commerce/addresses'
import { AccountBody } from '#/ui/account/AccountBody'
import { AccountPage } from '#/ui/account/AccountPage'
import { ActionDialog } from '#/ui/account/ActionDialog'
import { openOutcome, useAccountActions } from '#/ui/account/useAccountActions'
import { GoldButton } from '#/ui/press/GoldButton'
import { EmptyState } from '#/ui/state/PageStates'

import type { AddressBookPageProps } from './AddressBookPage'
import { AddressForm, addressFields, type AddressDraft } from './AddressForm'
import { AddressHeaderAction } from './AddressHeaderAction'
import { addressRemoval } from './addressRemoval'
import { useAddressBook } from './useAddressBook'

/**
 * Names each field instead of spreading, because a draft opened from an address also carries its
 * id at run time; save gets the id as a separate argument. A name typed as ' 林妈妈 ' is sent as
 * '林妈妈'.
 */
const trimmed = ({ name, phone, region, detail, isDefault }: AddressDraft): AddressDraft => ({
  name: name.trim(),
  phone: phone.trim(),
  region: region.trim(),
  detail: detail.trim(),
  isDefault,
})

/** What the form opens with; a later reload of the book doesn't touch what the user typed. */
const openDraft = (addresses: readonly ShippingAddress[], edited: ShippingAddress | undefined): AddressDraft =>
  edited ? { ...edited } : { name: '', phone: '', region: '', detail: '', isDefault: addresses.length === 0 }

/** One address of the book, or a new one without an id. */
export const AddressEditPage = ({ id, onNavigate, onBack }: AddressBookPageProps & { id?: string }) => {
  const { read, save, remove } = useAddressBook(['address-edit', id], { cached: false })
  const { actions, state, locked, goBack } = useAccountActions({
    unconfirmed: openOutcome(() => onNavigate('/addresses')),
    onBack,
  })
  const { data: addresses = [] } = read
  // This follows every reload while the draft does not. If the address leaves the book, the delete
  // button goes but the typed text stays.
  const edited = id ? addresses.find(address => address.id === id) : undefined
  const [draft, setDraft] = useState<AddressDraft | null>(null)
  // An address that is deleted while it is edited stays on screen until the page goes.
  const isMissing = id !== undefined && !edited && !draft
  // Setting state during render makes React render again at once, and the check for a draft stops
  // a loop. Without the wait for read.data, a new address would open against an empty list and be
  // marked as default even when the book has others.
  if (!draft && read.data && !isMissing) setDraft(openDraft(addresses, edited))

  const toBook = () => onNavigate('/addresses')
  // Takes the draft as an argument because the state may be null; the save button exists only with
  // a draft, and is disabled while any text field is blank after trimming.
  const saveDraft = (written: AddressDraft) =>
    void actions.runAction(
      { quiet: true, success: '已保存', action: () => save(trimmed(written), id), after: toBook },
      'longPage',
    )

  return (
    <>
      <AccountPage
        addressBook
        title={id ? '编辑收货地址' : '添加收货地址'}
        onBack={goBack}
        backDisabled={state.busy}
        headerActions={
          edited ? (
            <AddressHeaderAction
              label="删除收货地址"
              disabled={locked}
              onPress={() => actions.showDialog(addressRemoval(edited, remove, toBook))}
            >
              删除
            </AddressHeaderAction>
          ) : undefined
        }
        bottomAction={
          draft && read.data ? (
            <GoldButton
              flat
              label="保存地址"
              busy={state.busy}
              disabled={locked || addressFields.some(({ key }) => !draft[key].trim())}
              onPress={() => saveDraft(draft)}
            />
          ) : null
        }
      >
        <AccountBody read={read} onNavigate={onNavigate}>
          {held => (
            <>
              {isMissing ? <EmptyState title="地址不存在，请返回地址列表。" /> : null}
              {draft ? (
                <AddressForm
                  draft={draft}
                  onChange={(key, value) => {
                    setDraft({ ...draft, [key]: value })
                    // An error from the last save no longer fits the text once it is edited, so it
                    // is cleared with each change.
                    actions.showPageError('')
                  }}
                  locked={locked}
                  defaultLocked={edited?.isDefault === true || held.length === 0}
                  firstAddress={held.length === 0}
                  editing={id !== undefined}
                  error={state.pageError}
                />
              ) : null}
            </>
          )}
        </AccountBody>
      </AccountPage>
      <ActionDialog actions={actions} state={state} />
    </>
  )
}
