/*
 * Draws a rounded search row: an icon, the input, a clear button while there is text, and whatever
 * the caller puts at the end. It keeps no state of its own: the text comes in as a prop, and edits
 * go out through the input's own callbacks.
 */
import type { ReactNode } from 'react'
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native'

import { Glyph } from '../icons/Glyph'
import { IconButton } from '../press/Buttons'
import { glaze, homeTextStyle, palette } from '../theme'

export interface SearchFieldProps extends Omit<TextInputProps, 'style'> {
  /** Spoken. */
  label: string
  /**
   * An empty string hides the clear button.
   */
  value: string
  clearLabel: string
  /**
   * The field does not empty itself; the owner has to set the value to an empty string here.
   */
  onClear: () => void
  /** Behind the text: a button that begins the search. */
  children?: ReactNode
}

/**
 * The value stays among the rest props, which are spread after the defaults: a caller can replace
 * returnKeyType or autoCorrect, but not the style, which comes later.
 */
export const SearchField = ({ label, clearLabel, onClear, children, ...input }: SearchFieldProps) => (
  <View style={styles.field}>
    <Glyph name="search-outline" size={18} color={glaze.plumMuted} />
    <TextInput
      accessibilityLabel={label}
      placeholderTextColor={glaze.placeholder}
      selectionColor={palette.violet}
      autoCorrect={false}
      autoCapitalize="none"
      returnKeyType="search"
      {...input}
      style={styles.input}
    />
    {input.value ? (
      <IconButton icon="close-circle" label={clearLabel} size={18} color="#A99BC4" onPress={onClear} />
    ) : null}
    {children}
  </View>
)

const styles = StyleSheet.create({
  field: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: 14,
    paddingRight: 4,
    borderRadius: 23,
    borderWidth: 1,
    borderColor: '#D5C8EA',
    backgroundColor: palette.white,
  },
  input: {
    ...homeTextStyle,
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 8,
    fontSize: 15,
    color: palette.ink,
    outlineWidth: 0,
  },
})
