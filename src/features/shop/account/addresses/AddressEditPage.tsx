import { useState } from 'react'

import { GoldButton } from '#/ui/press/GoldButton'
import { EmptyState } from '#/ui/state/PageStates'

import { AddressForm, addressFields, type AddressDraft } from '../../address/AddressForm'
import { AddressHeaderAction } from '../../address/AddressHeaderAction'
import type { ShippingAddress } from '../../commerceReaders'
import type { AccountPartProps } from '../accountPage'
import { AccountPage } from '../frame/AccountPage'
import { PageBody } from '../frame/PageBody'
import { addressRemoval } from './addressRemoval'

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

export const AddressEditPage = ({ addresses, ...page }: AccountPartProps) => {
  const { id, loading, error, state, locked, actions } = page
  const isLoaded = !loading && !error
  const edited = id ? addresses.find(address => address.id === id) : undefined
  const [draft, setDraft] = useState<AddressDraft | null>(null)
  // One that is deleted while it is edited stays on screen until the page goes.
  const isMissing = id !== undefined && !edited && !draft
  if (!draft && isLoaded && !isMissing) setDraft(openDraft(addresses, edited))

  const toBook = () => page.onNavigate('/addresses')
  const save = (written: AddressDraft) =>
    void actions.runAction(
      {
        quiet: true,
        success: '已保存',
        action: () => page.onSaveAddress({ ...trimmed(written), id }),
        after: toBook,
      },
      true,
    )

  return (
    <AccountPage
      addressBook
      title={id ? '编辑收货地址' : '添加收货地址'}
      onBack={page.onBack}
      backDisabled={state.busy}
      headerActions={
        edited ? (
          <AddressHeaderAction
            label="删除收货地址"
            disabled={locked}
            onPress={() => actions.showDialog(addressRemoval(edited, page.onDeleteAddress, toBook))}
          >
            删除
          </AddressHeaderAction>
        ) : undefined
      }
      bottomAction={
        draft && isLoaded ? (
          <GoldButton
            flat
            label="保存地址"
            busy={state.busy}
            disabled={locked || addressFields.some(({ key }) => !draft[key].trim())}
            onPress={() => save(draft)}
          />
        ) : null
      }
    >
      <PageBody {...page}>
        {isMissing ? <EmptyState title="地址不存在，请返回地址列表。" /> : null}
        {draft ? (
          <AddressForm
            draft={draft}
            onChange={(key, value) => {
              setDraft({ ...draft, [key]: value })
              actions.showPageError('')
            }}
            locked={locked}
            defaultLocked={edited?.isDefault === true || addresses.length === 0}
            firstAddress={addresses.length === 0}
            editing={id !== undefined}
            error={state.pageError}
          />
        ) : null}
      </PageBody>
    </AccountPage>
  )
}
