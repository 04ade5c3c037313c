/*
 * Shows a dialog with the given addresses as pressable rows and a button that leads to managing
 * them. It holds no state and hands each choice straight to its caller, which also has to close
 * it.
 */
import { Pressable, StyleSheet, Text } from 'react-native'

import { DialogCard } from '#/ui/dialog/DialogCard'
import { SecondaryButton } from '#/ui/press/Buttons'
import { glaze, homeLabelStyle, homeTextStyle, palette } from '#/ui/theme'

import type { ShippingAddress } from '../../commerceReaders'

export interface AddressPickerProps {
  /**
   * Shown in the order given, without sorting the default to the top. An empty list gives a short
   * text instead of rows, and the footer button stays.
   */
  addresses: readonly ShippingAddress[]
  /**
   * Receives the whole address and not just its id, so the caller can show its text without
   * looking it up again.
   */
  onChoose: (address: ShippingAddress) => void
  onManage: () => void
  onClose: () => void
}

/**
 * There is no visible prop: the dialog is open for as long as it is mounted, so the caller closes
 * it by no longer rendering it.
 */
export const AddressPicker = ({ addresses, onChoose, onManage, onClose }: AddressPickerProps) => (
  <DialogCard
    visible
    title="选择收货地址"
    closeLabel="关闭地址选择"
    onClose={onClose}
    footer={<SecondaryButton label="管理收货地址" onPress={onManage} />}
  >
    {addresses.length === 0 ? <Text style={styles.empty}>还没有可用收货地址</Text> : null}
    {addresses.map(address => {
      // The id is also the row's key, so it must be unique within the list.
      const { id, name, phone, region, detail, isDefault } = address
      return (
        <Pressable
          key={id}
          accessibilityRole="button"
          onPress={() => onChoose(address)}
          style={({ pressed }) => [styles.row, pressed && styles.pressed]}
        >
          <Text style={styles.person}>{`${name}  ${phone}${isDefault ? ' · 默认' : ''}`}</Text>
          <Text style={styles.place}>{`${region} ${detail}`}</Text>
        </Pressable>
      )
    })}
  </DialogCard>
)

const styles = StyleSheet.create({
  row: {
    gap: 3,
    paddingVertical: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: '#DCD0EE',
  },
  pressed: { opacity: 0.6 },
  person: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  place: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  empty: {
    ...homeTextStyle,
    paddingVertical: 24,
    fontSize: 15,
    lineHeight: 22,
    textAlign: 'center',
    color: glaze.plumMuted,
  },
})
