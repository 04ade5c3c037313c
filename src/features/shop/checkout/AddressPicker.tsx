/*
 * Shows the addresses in a dialog as a radio group, with the current choice marked, and a footer
 * button for managing them. The choice is not stored here: a press reports the id, and the mark
 * moves only when the caller passes another selected address. Closing is up to the caller too,
 * through visible.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native'

import { DialogCard } from '#/ui/dialog/DialogCard'
import { Glyph } from '#/ui/icons/Glyph'
import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle, homeTitleStyle, palette, secondaryActionPressedStyle } from '#/ui/theme'

import type { ShippingAddress } from '../commerceReaders'

export interface AddressPickerProps {
  /**
   * Handed on to the dialog, so the picker can stay mounted while it is closed.
   */
  visible: boolean
  addresses: readonly ShippingAddress[]
  /**
   * May be missing; then no row is marked and the user starts without a choice.
   */
  selected?: ShippingAddress
  /**
   * Gets only the id, so the caller has to find the address in its own list. Pressing the marked
   * row reports its id again.
   */
  onChoose: (addressId: string) => void
  onManage: () => void
  onClose: () => void
}

/**
 * An empty list gives an empty group without any text, leaving the footer button as the way on.
 */
export const AddressPicker = ({ visible, addresses, selected, onChoose, onManage, onClose }: AddressPickerProps) => (
  <DialogCard
    visible={visible}
    title="选择收货地址"
    closeLabel="关闭地址选择"
    onClose={onClose}
    footer={<TextButton label="管理地址" onPress={onManage} />}
  >
    <View accessibilityRole="radiogroup" style={styles.list}>
      {addresses.map(address => {
        const { id, name, phone, region, detail, isDefault } = address
        // Compared by id and not by object, so the mark survives a new read of the addresses that
        // brings new objects.
        const isSelected = id === selected?.id
        return (
          <Pressable
            key={id}
            accessibilityRole="radio"
            accessibilityState={{ checked: isSelected, selected: isSelected }}
            onPress={() => onChoose(id)}
            style={({ pressed }) => [
              styles.entry,
              isSelected && styles.selected,
              pressed && secondaryActionPressedStyle,
            ]}
          >
            <Glyph
              name={isSelected ? 'radio-button-on' : 'radio-button-off'}
              color={isSelected ? palette.violet : glaze.lilac}
            />
            <View style={styles.words}>
              <Text style={styles.person}>{`${name}  ${phone}`}</Text>
              <Text style={styles.place}>{`${region} ${detail}`}</Text>
              {isDefault ? <Text style={styles.tag}>默认地址</Text> : null}
            </View>
          </Pressable>
        )
      })}
    </View>
  </DialogCard>
)

/**
 * The chosen row changes only its colours; the border is 1 wide in both states, so nothing shifts
 * when the choice moves. The words may shrink below their natural width, which lets a long address
 * wrap beside the radio glyph.
 */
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
  tag: {
    ...homeTextStyle,
    alignSelf: 'flex-start',
    paddingHorizontal: 6,
    borderRadius: 4,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 18,
    color: glaze.action,
    backgroundColor: glaze.lilacPale,
  },
})
