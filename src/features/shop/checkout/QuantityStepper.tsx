import { StyleSheet, TextInput, View } from 'react-native'

import { IconButton } from '#/ui/press/Buttons'
import { glaze, homeNumberStyle, palette } from '#/ui/theme'

export interface QuantityStepperProps {
  text: string
  quantity: number
  max: number
  locked: boolean
  onChange: (text: string) => void
}

export const QuantityStepper = ({ text, quantity, max, locked, onChange }: QuantityStepperProps) => (
  <View style={styles.stepper}>
    <IconButton
      icon="remove"
      label="减少数量"
      size={20}
      disabled={locked || quantity <= 1}
      onPress={() => onChange(String(quantity - 1))}
    />
    <TextInput
      accessibilityLabel="购买数量"
      value={text}
      onChangeText={onChange}
      editable={!locked}
      keyboardType="number-pad"
      inputMode="numeric"
      maxLength={4}
      selectTextOnFocus
      selectionColor={palette.violet}
      style={styles.field}
    />
    <IconButton
      icon="add"
      label="增加数量"
      size={20}
      disabled={locked || quantity >= max}
      onPress={() => onChange(String(quantity + 1))}
    />
  </View>
)

const styles = StyleSheet.create({
  stepper: {
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 22,
    backgroundColor: glaze.lilacPale,
  },
  field: {
    ...homeNumberStyle,
    width: 56,
    height: 36,
    paddingVertical: 0,
    paddingHorizontal: 4,
    borderRadius: 10,
    fontSize: 17,
    color: palette.ink,
    textAlign: 'center',
    backgroundColor: palette.white,
    outlineWidth: 0,
  },
})
