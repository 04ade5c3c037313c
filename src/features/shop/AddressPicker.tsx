import { StyleSheet, Text, View } from 'react-native'

import { DialogCard } from '#/ui/dialog/DialogCard'
import { Glyph } from '#/ui/icons/Glyph'
import { TextButton } from '#/ui/press/Buttons'
import { Press } from '#/ui/press/Press'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { ShippingAddress } from './commerceReaders'
import { Tag } from './Tag'

export interface AddressPickerProps {
  visible: boolean
  addresses: readonly ShippingAddress[]
  /** The one in use; without it a press is the choice itself. */
  selected?: ShippingAddress
  manageLabel: string
  onChoose: (address: ShippingAddress) => void
  onManage: () => void
  onClose: () => void
}

const Entry = ({ address, isSelected }: { address: ShippingAddress; isSelected?: boolean }) => {
  const { name, phone, region, detail, isDefault } = address
  const isRadio = isSelected !== undefined
  return (
    <>
      {isRadio ? (
        <Glyph
          name={isSelected ? 'radio-button-on' : 'radio-button-off'}
          color={isSelected ? palette.violet : glaze.lilac}
        />
      ) : null}
      <View style={styles.words}>
        <Text style={styles.person}>{`${name}  ${phone}${isDefault && !isRadio ? ' · 默认' : ''}`}</Text>
        <Text style={styles.place}>{`${region} ${detail}`}</Text>
        {isDefault && isRadio ? <Tag>默认地址</Tag> : null}
      </View>
    </>
  )
}

/** The saved addresses, to send something to one of them. */
export const AddressPicker = ({
  visible,
  addresses,
  selected,
  manageLabel,
  onChoose,
  onManage,
  onClose,
}: AddressPickerProps) => (
  <DialogCard
    visible={visible}
    title="选择收货地址"
    closeLabel="关闭地址选择"
    onClose={onClose}
    footer={<TextButton label={manageLabel} onPress={onManage} />}
  >
    {addresses.length === 0 ? <Text style={styles.empty}>还没有可用收货地址</Text> : null}
    <View accessibilityRole={selected && 'radiogroup'} style={styles.list}>
      {addresses.map(address => {
        const isSelected = selected && address.id === selected.id
        return (
          <Press
            key={address.id}
            {...(selected && {
              accessibilityRole: 'radio',
              accessibilityState: { checked: isSelected, selected: isSelected },
            })}
            onPress={() => onChoose(address)}
            style={[styles.entry, isSelected && styles.selected]}
          >
            <Entry address={address} isSelected={isSelected} />
          </Press>
        )
      })}
    </View>
  </DialogCard>
)

const styles = StyleSheet.create({
  list: { gap: 10 },
  entry: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: glaze.lilacLine,
  },
  selected: { borderColor: palette.violet, backgroundColor: glaze.porcelain },
  words: { flex: 1, minWidth: 0, gap: 3 },
  person: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  place: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  empty: {
    ...homeTextStyle,
    paddingVertical: 24,
    fontSize: 15,
    lineHeight: 22,
    textAlign: 'center',
    color: glaze.plumMuted,
  },
})
