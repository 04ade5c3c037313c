/*
 * Lists the user's shipping addresses and lets them add, edit, delete or choose a default. The
 * address book hook supplies the list and the two changes made here, while the account actions
 * hook runs those changes and supplies the busy, locked and error state that the page shows.
 * Adding and editing only navigate to the edit page; deleting first goes through the dialog
 * rendered beside the page.
 */
import { useState } from 'react'
import { ActivityIndicator } from 'react-native'

import { AccountBody } from '#/ui/account/AccountBody'
import { AccountPage } from '#/ui/account/AccountPage'
import { ActionDialog } from '#/ui/account/ActionDialog'
import { openOutcome, useAccountActions } from '#/ui/account/useAccountActions'
import type { AppPath } from '#/ui/appPaths'
import { palette } from '#/ui/theme'

import { AddressHeaderAction } from './AddressHeaderAction'
import { AddressList } from './AddressList'
import { AddressMessage } from './AddressMessage'
import { addressRemoval } from './addressRemoval'
import { useAddressBook } from './useAddressBook'

/**
 * The notice under a full list spells out 20 in its own text, so the two must change together.
 */
const MOST_ADDRESSES = 20

/**
 * The edit page takes the same props and adds the id of an address.
 */
export interface AddressBookPageProps {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

export const AddressBookPage = ({ onNavigate, onBack }: AddressBookPageProps) => {
  const { read, remove, setDefault } = useAddressBook(['addresses'])
  // One actions object serves both the default change and the delete dialog, so a single locked
  // flag holds back the header buttons and the list together.
  const { actions, state, locked, goBack } = useAccountActions({
    unconfirmed: openOutcome(() => onNavigate('/addresses')),
    onBack,
  })
  const [managing, setManaging] = useState(false)
  const { data: addresses = [] } = read
  // Before the first read the list counts as empty and so not full, which is why the add button
  // also asks for read.data.
  const isFull = addresses.length >= MOST_ADDRESSES

  const makeDefault = (id: string) =>
    void actions.runAction({ quiet: true, success: '已设为默认地址', action: () => setDefault(id) }, 'longPage')

  return (
    <>
      <AccountPage
        addressBook
        title="收货地址"
        onBack={goBack}
        backDisabled={state.busy}
        onRefresh={read.refresh}
        headerActions={
          <>
            {addresses.length > 0 ? (
              <AddressHeaderAction disabled={locked} onPress={() => setManaging(!managing)}>
                {managing ? '完成' : '管理'}
              </AddressHeaderAction>
            ) : null}
            <AddressHeaderAction
              accent
              label="新增收货地址"
              disabled={locked || isFull || !read.data}
              onPress={() => onNavigate('/address-edit')}
            >
              新增地址
            </AddressHeaderAction>
          </>
        }
      >
        <AccountBody read={read} onNavigate={onNavigate}>
          {held => (
            <>
              <AddressList
                addresses={held}
                managing={managing}
                locked={locked}
                onEdit={id => onNavigate(`/address-edit?id=${encodeURIComponent(id)}`)}
                onDefault={makeDefault}
                onDelete={address => actions.showDialog(addressRemoval(address, remove))}
              />
              {isFull ? <AddressMessage>已达到 20 条地址上限</AddressMessage> : null}
              {state.pageError ? <AddressMessage error>{state.pageError}</AddressMessage> : null}
              {state.busy ? <ActivityIndicator color={palette.violet} accessibilityLabel="正在更新地址" /> : null}
            </>
          )}
        </AccountBody>
      </AccountPage>
      <ActionDialog actions={actions} state={state} />
    </>
  )
}
