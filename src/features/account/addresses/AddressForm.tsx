/*
 * Draws the address fields and the default switch from a draft that the parent owns. Each edit
 * goes up through onChange and comes back as a new draft; the only state kept here is which field
 * has the focus. The field table drives both the inputs here and the edit page's check for blank
 * fields.
 */
import { useState } from 'react'
import { StyleSheet, Switch, Text, TextInput, type TextInputProps, useWindowDimensions, View } from 'react-native'

import { glaze, homeLabelStyle, homeTextStyle, palette } from '#/ui/theme'

import type { ShippingAddress } from '#/core/commerce/addresses'
import { AddressMessage } from './AddressMessage'

/**
 * A new address has no id yet, so the draft leaves it out and the edit page keeps it apart.
 */
export type AddressDraft = Omit<ShippingAddress, 'id'>

/**
 * Without the flag, draft[key] is a string for every key left, as the text inputs and the blank
 * check need.
 */
type TextKey = Exclude<keyof AddressDraft, 'isDefault'>

/**
 * The order is the order on screen. A field added here also becomes required, since the edit page
 * won't save while one is blank. Keep phone last, or change the style rule that hides the bottom
 * line by that key.
 */
export const addressFields: readonly ({ key: TextKey; label: string } & TextInputProps)[] = [
  { key: 'region', label: '所在地区', placeholder: '省、市、区 / 县', maxLength: 255, autoComplete: 'off' },
  {
    key: 'detail',
    label: '详细地址',
    placeholder: '街道、小区、楼栋和门牌号',
    maxLength: 500,
    autoComplete: 'off',
    multiline: true,
  },
  { key: 'name', label: '收货人', placeholder: '收货人姓名', maxLength: 64, autoComplete: 'name' },
  {
    key: 'phone',
    label: '联系电话',
    placeholder: '手机或联系电话',
    maxLength: 32,
    autoComplete: 'tel',
    keyboardType: 'phone-pad',
  },
]

/** A browser's switch asks for the colour once more when it is on. */
const webThumb = { activeThumbColor: palette.white }

/** The longest label, with normal letters. */
const FOUR_CHARACTERS = 64

export interface AddressFormProps {
  draft: AddressDraft
  /**
   * The key fixes the type of the value: isDefault takes a boolean, the other keys take text.
   */
  onChange: <Key extends keyof AddressDraft>(key: Key, value: AddressDraft[Key]) => void
  locked: boolean
  /** The book must keep a default address, and this is the one. */
  defaultLocked: boolean
  /**
   * Only adds the note about the first address. It doesn't lock the switch, so the parent must set
   * defaultLocked as well.
   */
  firstAddress: boolean
  editing: boolean
  error?: string
}

export const AddressForm = ({
  draft,
  onChange,
  locked,
  defaultLocked,
  firstAddress,
  editing,
  error,
}: AddressFormProps) => {
  // A blur clears this only if it still names the same field. When focus on the next field is
  // reported before the blur of the old one, the new highlight stays.
  const [focusedField, setFocusedField] = useState<TextKey | null>(null)
  // Labels grow with the user's font size, so their column does too: 64 wide at scale 1 and 83.2
  // at 1.3, which keeps the inputs aligned.
  const { fontScale } = useWindowDimensions()
  return (
    <View style={styles.form}>
      <View style={styles.card}>
        {addressFields.map(({ key, label, ...input }) => (
          <View
            key={key}
            style={[styles.field, key === 'phone' && styles.last, focusedField === key && styles.focused]}
          >
            <Text style={[styles.label, { width: FOUR_CHARACTERS * fontScale }]}>{label}</Text>
            <TextInput
              {...input}
              accessibilityLabel={label}
              accessibilityState={{ disabled: locked }}
              value={draft[key]}
              editable={!locked}
              autoCorrect={false}
              placeholderTextColor={glaze.placeholder}
              selectionColor={palette.violet}
              onChangeText={text => onChange(key, text)}
              onFocus={() => setFocusedField(key)}
              onBlur={() => setFocusedField(current => (current === key ? null : current))}
              style={[styles.input, input.multiline && styles.tall]}
            />
          </View>
        ))}
      </View>
      <View style={[styles.card, styles.preference]}>
        <View style={styles.words}>
          <Text style={styles.choice}>设为默认地址</Text>
          {firstAddress ? <Text style={styles.note}>首条收货地址自动设为默认</Text> : null}
        </View>
        <Switch
          accessibilityLabel="设为默认地址"
          value={draft.isDefault}
          disabled={locked || defaultLocked}
          onValueChange={value => onChange('isDefault', value)}
          trackColor={{ false: '#D9CFEA', true: '#9B86FF' }}
          thumbColor={palette.white}
          {...webThumb}
        />
      </View>
      {editing ? <AddressMessage>修改地址簿不会更改已有订单的收货地址</AddressMessage> : null}
      {error ? <AddressMessage error>{error}</AddressMessage> : null}
    </View>
  )
}

/**
 * Each field always has a bottom border 1 wide, and only its colour changes, so focus never shifts
 * the rows. The input's 51 and that border make up the row's 52. The last row's line is
 * transparent rather than absent, and since focused is applied after last, the phone field still
 * shows its violet line.
 */
const styles = StyleSheet.create({
  form: { gap: 10 },
  card: { paddingHorizontal: 16, borderRadius: 16, backgroundColor: palette.white },
  field: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    borderBottomWidth: 1,
    borderBottomColor: glaze.lilacLine,
  },
  last: { borderBottomColor: 'transparent' },
  focused: { borderBottomColor: palette.violet },
  label: { ...homeLabelStyle, paddingTop: 15, fontSize: 15, lineHeight: 22, color: glaze.plum },
  input: {
    ...homeTextStyle,
    flex: 1,
    minWidth: 0,
    minHeight: 51,
    paddingVertical: 14,
    paddingHorizontal: 0,
    fontSize: 15,
    lineHeight: 22,
    color: palette.ink,
    outlineWidth: 0,
  },
  tall: { minHeight: 78, maxHeight: 160, textAlignVertical: 'top' },
  preference: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  words: { flex: 1, gap: 2 },
  choice: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
})
