import { Pressable, StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { IconButton } from '#/ui/press/Buttons'
import { Press } from '#/ui/press/Press'
import { EmptyState } from '#/ui/state/PageStates'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette, secondaryActionPressedStyle } from '#/ui/theme'

import type { ShippingAddress } from '#/core/commerce/addresses'

export interface AddressListProps {
  addresses: readonly ShippingAddress[]
  /** Shows the choice of the default address and the deletion below each address. */
  managing: boolean
  /** Something runs, or its outcome is open. */
  locked: boolean
  onEdit: (id: string) => void
  onDefault: (id: string) => void
  onDelete: (address: ShippingAddress) => void
}

export const AddressList = ({ addresses, ...controls }: AddressListProps) => {
  if (addresses.length === 0) return <EmptyState title="还没有收货地址" />
  return (
    <View style={styles.list}>
      {addresses.map(address => (
        <AddressRow key={address.id} address={address} {...controls} />
      ))}
    </View>
  )
}

const AddressRow = ({
  address,
  managing,
  locked,
  onEdit,
  onDefault,
  onDelete,
}: Omit<AddressListProps, 'addresses'> & { address: ShippingAddress }) => {
  const { id, name, phone, region, detail, isDefault } = address
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <View style={styles.words}>
          {region ? <Text style={styles.region}>{region}</Text> : null}
          <Text style={styles.detail}>{detail}</Text>
          <View style={styles.contact}>
            <Text style={styles.person}>{`${name}\u3000${phone}`}</Text>
            {isDefault ? <Text style={styles.tag}>默认</Text> : null}
          </View>
        </View>
        <IconButton
          icon="create-outline"
          size={20}
          label={`编辑${name}的收货地址`}
          disabled={locked}
          onPress={() => onEdit(id)}
        />
      </View>
      {managing ? (
        <View style={styles.controls}>
          <Pressable
            accessibilityRole="radio"
            accessibilityLabel={`设为${name}的默认地址`}
            accessibilityState={{ checked: isDefault, selected: isDefault, disabled: isDefault || locked }}
            aria-checked={isDefault}
            disabled={isDefault || locked}
            onPress={() => onDefault(id)}
            style={({ pressed }) => [
              styles.control,
              locked && !isDefault && styles.locked,
              pressed && secondaryActionPressedStyle,
            ]}
          >
            <Glyph
              name={isDefault ? 'checkmark-circle' : 'ellipse-outline'}
              size={20}
              color={isDefault ? palette.violet : glaze.lilac}
            />
            <Text style={[styles.controlText, isDefault && styles.chosen]}>{isDefault ? '默认地址' : '设为默认'}</Text>
          </Pressable>
          <Press
            label={`删除${name}的收货地址`}
            onPress={() => onDelete(address)}
            disabled={locked}
            style={styles.control}
          >
            <Text style={[styles.controlText, styles.delete]}>删除</Text>
          </Press>
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  list: { gap: 10 },
  card: { paddingLeft: 16, paddingRight: 6, borderRadius: 16, backgroundColor: palette.white },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6, paddingVertical: 14 },
  words: { flex: 1, minWidth: 0, gap: 3 },
  region: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  detail: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: palette.ink },
  contact: { flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', columnGap: 8, rowGap: 2, marginTop: 2 },
  person: { ...homeTextStyle, flexShrink: 1, fontSize: 14, lineHeight: 20, color: glaze.indigo },
  tag: {
    ...homeLabelStyle,
    paddingHorizontal: 6,
    borderRadius: 4,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 18,
    color: palette.violet,
    backgroundColor: glaze.lilacPale,
  },
  controls: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: glaze.lilacLine,
  },
  control: { minWidth: 44, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingRight: 10 },
  locked: { opacity: 0.45 },
  controlText: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  chosen: { color: palette.violet },
  delete: { color: glaze.danger },
})
