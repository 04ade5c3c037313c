/*
 * Draws a labelled text input in a frame, with one line of text below it for an error or a hint.
 * The only state it keeps is whether the input has focus, for the colour of the frame; the value
 * belongs to the caller and passes straight through to the input. An error changes the frame, the
 * note's colour and role, and the input's invalid mark together.
 */
import { type ReactNode, type Ref, useState } from 'react'
import { StyleSheet, Text, TextInput, type TextInputProps, View } from 'react-native'

import { glaze, homeLabelStyle, homeTextStyle, palette } from '../theme'

export interface TextFieldProps extends Omit<TextInputProps, 'style'> {
  /**
   * Not taken out by the component, so it reaches the TextInput with the other props and gives the
   * caller the input itself, for focusing.
   */
  ref?: Ref<TextInput>
  label: string
  /** What is wrong with the value; shown in place of the hint. */
  error?: string | null
  hint?: string
  /** At the right end inside the frame: a unit, a button. */
  trailing?: ReactNode
}

/**
 * Props written after the spread win over the caller's, such as the placeholder colour. The
 * accessibility label is an exception: the caller's is used if given, otherwise the visible label.
 */
export const TextField = ({
  label,
  error,
  hint,
  trailing,
  editable = true,
  multiline = false,
  onFocus,
  onBlur,
  ...input
}: TextFieldProps) => {
  const [focused, setFocused] = useState(false)
  // An empty error counts as none and falls through to the hint; ?? would let the empty string
  // hide it.
  const note = error || hint
  return (
    <View style={styles.field}>
      <Text style={styles.label}>{label}</Text>
      <View style={[styles.frame, focused && styles.focused, !!error && styles.wrong, !editable && styles.closed]}>
        <TextInput
          {...input}
          editable={editable}
          multiline={multiline}
          accessibilityLabel={input.accessibilityLabel ?? label}
          accessibilityState={{ disabled: !editable }}
          aria-invalid={!!error}
          placeholderTextColor={glaze.placeholder}
          selectionColor={palette.violet}
          onFocus={event => {
            // The field's handler takes the place of the caller's on the input, so it has to pass
            // the event on, or the caller would never hear of the focus.
            setFocused(true)
            onFocus?.(event)
          }}
          onBlur={event => {
            setFocused(false)
            onBlur?.(event)
          }}
          style={[styles.input, multiline && styles.tall]}
        />
        {trailing}
      </View>
      {note ? (
        <Text
          role={error ? 'alert' : undefined}
          accessibilityLiveRegion="polite"
          style={[styles.note, !!error && styles.error]}
        >
          {note}
        </Text>
      ) : null}
    </View>
  )
}

/**
 * The order in the frame's style list matters: wrong comes after focused, so a focused field with
 * an error has the coral border. closed sets only the background and combines with either.
 */
const styles = StyleSheet.create({
  field: { gap: 6 },
  label: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  frame: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: '#D5C8EA',
    backgroundColor: palette.white,
  },
  focused: { borderColor: palette.violet },
  wrong: { borderColor: palette.coral },
  closed: { backgroundColor: glaze.lilacPale },
  input: {
    ...homeTextStyle,
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 10,
    fontSize: 16,
    color: palette.ink,
    // A width alone does not silence a browser's own focus ring.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  tall: { minHeight: 104, textAlignVertical: 'top' },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
  error: { color: glaze.danger },
})
