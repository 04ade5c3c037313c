import { router } from 'expo-router'
import { useEffect } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'

import type { AccountAddress } from '#/core/session/types'
import { useSessionValue } from '#/core/session/useAppSession'
import { openPrototypeScreen } from '#/features/account/screenKeys'
import { AppIcon, icons } from '#/ui/icons/AppIcon'
import { PressArea } from '#/ui/press/PressArea'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { EmptyState } from '#/ui/state/PageStates'
import { asName } from '#/ui/text/ownText'
import { glaze, palette } from '#/ui/theme'
import { maskPhone } from '../formats'
import { useActs } from '../frame/Acts'
import { Card, Line, Words } from '../frame/Card'
import { PageFoot, PlainPage } from '../frame/FormPage'
import { useQuestion } from '../frame/useQuestion'
import { useRetiredSession } from '../operations'

export const AddressesScreen = () => {
  const addresses = useSessionValue(session => session.shippingAddresses)
  const { refreshShippingAddresses, setDefaultShippingAddress, deleteShippingAddress } = useRetiredSession()
  const { run, isRunning } = useActs()
  const { ask, dialog } = useQuestion()
  useEffect(
    () => void run('load', async () => void (await refreshShippingAddresses())),
    [run, refreshShippingAddresses],
  )

  const remove = ({ id, recipientName }: AccountAddress) =>
    ask({
      title: '删除收货地址？',
      message: `${asName(recipientName)} 的地址将被永久删除。`,
      confirmLabel: '删除',
      danger: true,
      onConfirm: () =>
        void run(`delete:${id}`, async () => {
          await deleteShippingAddress(id)
          return '收货地址已删除'
        }),
    })

  return (
    <PlainPage title="收货地址">
      <ScrollView overScrollMode="never" contentContainerStyle={styles.list}>
        {addresses.length === 0 ? (
          <EmptyState title="暂无收货地址" note="添加地址后，可在购买商品时直接选择" />
        ) : (
          addresses.map(address => (
            <AddressCard
              key={address.id}
              address={address}
              deleting={isRunning(`delete:${address.id}`)}
              choosing={isRunning('default')}
              onDelete={() => remove(address)}
              onDefault={() => void run('default', () => setDefaultShippingAddress(address.id))}
            />
          ))
        )}
      </ScrollView>
      <PageFoot>
        <GoldButton flat label="添加新的收货地址" onPress={() => openPrototypeScreen(router, 'address-new')} />
      </PageFoot>
      {dialog}
    </PlainPage>
  )
}

interface AddressCardProps {
  address: AccountAddress
  deleting: boolean
  choosing: boolean
  onDelete: () => void
  onDefault: () => void
}

const AddressCard = ({ address, deleting, choosing, onDelete, onDefault }: AddressCardProps) => {
  const { id, recipientName, recipientPhone, region, detailAddress, isDefault } = address
  const isClosed = isDefault || choosing
  return (
    <Card>
      <Line>
        <Words as="title">{recipientName}</Words>
        <Words style={styles.phone}>{maskPhone(recipientPhone)}</Words>
        {isDefault ? <Words as="tag">默认</Words> : null}
      </Line>
      <Words as="text">{`${region} ${detailAddress}`}</Words>
      <Line>
        <PressArea
          accessibilityRole="radio"
          accessibilityLabel={isDefault ? '当前默认地址' : '设为默认地址'}
          accessibilityState={{ checked: isDefault, busy: choosing, disabled: isClosed }}
          disabled={isClosed}
          onPress={onDefault}
          style={styles.choice}
        >
          <AppIcon
            name={isDefault ? icons.checkCircle : icons.checkCircleOutline}
            color={isDefault ? palette.violet : glaze.lilac}
          />
          <Words>{isDefault ? '默认地址' : '设为默认地址'}</Words>
        </PressArea>
        <View style={styles.actions}>
          <SecondaryButton
            label="编辑"
            disabled={deleting}
            onPress={() => openPrototypeScreen(router, 'address-new', { addressId: String(id) })}
          />
          <SecondaryButton danger label={deleting ? '删除中…' : '删除'} busy={deleting} onPress={onDelete} />
        </View>
      </Line>
    </Card>
  )
}

const styles = StyleSheet.create({
  list: { gap: 10, paddingHorizontal: 16, paddingBottom: 16 },
  phone: { flexShrink: 0 },
  choice: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  actions: { flexDirection: 'row', gap: 8 },
})
