import { useState } from 'react'
import { ActivityIndicator } from 'react-native'

import { palette } from '#/ui/theme'

import { AddressHeaderAction } from '../../address/AddressHeaderAction'
import { AddressList } from '../../address/AddressList'
import { AddressMessage } from '../../address/AddressMessage'
import type { AccountPartProps } from '../accountPage'
import { AccountPage } from '../frame/AccountPage'
import { PageBody } from '../frame/PageBody'
import { addressRemoval } from './addressRemoval'

const MOST_ADDRESSES = 20

export const AddressBookPage = ({ addresses, ...page }: AccountPartProps) => {
  const { loading, error, state, locked, actions, onNavigate } = page
  const [managing, setManaging] = useState(false)
  const isFull = addresses.length >= MOST_ADDRESSES

  const setDefault = (id: string) =>
    void actions.runAction(
      {
        quiet: true,
        success: '已设为默认地址',
        action: () => page.onSetDefaultAddress(id),
      },
      true,
    )

  return (
    <AccountPage
      addressBook
      title="收货地址"
      onBack={page.onBack}
      backDisabled={state.busy}
      onRefresh={page.onRefresh}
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
            disabled={locked || isFull || loading || !!error}
            onPress={() => onNavigate('/address-edit')}
          >
            新增地址
          </AddressHeaderAction>
        </>
      }
    >
      <PageBody {...page}>
        <AddressList
          addresses={addresses}
          managing={managing}
          locked={locked}
          onEdit={id => onNavigate(`/address-edit?id=${encodeURIComponent(id)}`)}
          onDefault={setDefault}
          onDelete={address => actions.showDialog(addressRemoval(address, page.onDeleteAddress))}
        />
        {isFull ? <AddressMessage>已达到 20 条地址上限</AddressMessage> : null}
        {state.pageError ? <AddressMessage error>{state.pageError}</AddressMessage> : null}
        {state.busy ? <ActivityIndicator color={palette.violet} accessibilityLabel="正在更新地址" /> : null}
      </PageBody>
    </AccountPage>
  )
}
