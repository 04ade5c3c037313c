import { TextField } from '#/ui/form/TextField'

const LENGTH = 6

interface PasswordInputProps {
  label: string
  value: string
  onChange: (value: string) => void
  disabled: boolean
}

export const PasswordInput = ({ label, value, onChange, disabled }: PasswordInputProps) => (
  <TextField
    label={label}
    value={value}
    onChangeText={text => onChange(text.replace(/\D/g, '').slice(0, LENGTH))}
    editable={!disabled}
    secureTextEntry
    keyboardType="number-pad"
    maxLength={LENGTH}
    placeholder="6 位数字"
    autoComplete="off"
    importantForAutofill="no"
    autoCorrect={false}
    spellCheck={false}
  />
)
