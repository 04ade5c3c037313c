/*
 * Draws the form that gives activation codes from the user's stock to another user. It keeps no
 * state of its own: the three form values come in as props, each change goes to controller.edit as
 * a patch of one field, and the new value returns with the next render. The button hands the owner
 * and the stock count to controller.prepare. The fields and choices follow locked, while the
 * button follows canAct, the owner's transfer flag and the stock.
 */
import { Keyboard, Pressable, StyleSheet, Text, View } from 'react-native'

import { TextField } from '#/ui/form/TextField'
import { Glyph } from '#/ui/icons/Glyph'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette } from '#/ui/theme'

import type { ActivationController } from './ActivationController'
import { codeDeliveries, codeDeliveryLabel, type CodePageData, type TransferForm } from './activationCodes'

/**
 * Keyed by the values of codeDeliveries, because each choice looks up its note with notes[value].
 * A way added there needs an entry here too.
 */
const notes = { INVENTORY: '对方可自用，也可继续转出', PERSONAL: '仅供对方本人激活，不能继续转出' }

export interface TransferBodyProps extends TransferForm {
  data?: CodePageData
  controller: ActivationController
  /**
   * Affects the button alone; the fields stay editable while this is false, unless locked is set.
   */
  canAct: boolean
  /** An operation runs, or its outcome is open: the form shows it and takes no other. */
  locked: boolean
  /**
   * Passed to the button only, so it doesn't freeze the fields; that takes locked.
   */
  busy: boolean
}

/**
 * The input limits match validateCodeTransfer: 30 characters for the user number, and 4 for the
 * quantity, just enough for 1000. A typed 9999 still fits the field and is refused only by that
 * check.
 */
export const TransferBody = ({
  data,
  controller,
  receiver,
  quantity,
  delivery,
  canAct,
  locked,
  busy,
}: TransferBodyProps) => {
  // Both parts are needed, since prepare takes the owner and the stock count. An empty stock is
  // still an object, so the form then shows 0 and a disabled button instead of vanishing.
  if (!data?.stock || !data.owner) return null
  const { stock, owner } = data
  const next = () => {
    // The keyboard closes only when prepare returns a truthy result; otherwise it stays up for
    // further typing.
    if (controller.prepare(owner, stock.stockCount)) Keyboard.dismiss()
  }
  return (
    <View style={styles.form}>
      <View style={styles.stock}>
        <Text style={styles.label}>可转出库存</Text>
        <Text style={styles.count}>{`${stock.stockCount} 个`}</Text>
      </View>
      <TextField
        label="接收方用户编号"
        value={receiver}
        onChangeText={text => controller.edit({ receiver: text })}
        placeholder="填写对方用户编号"
        keyboardType="number-pad"
        autoCorrect={false}
        maxLength={30}
        editable={!locked}
      />
      <TextField
        label="转出数量"
        accessibilityLabel="转出激活码数量"
        value={quantity}
        onChangeText={text => controller.edit({ quantity: text })}
        placeholder="1～1000 个"
        keyboardType="number-pad"
        autoCorrect={false}
        maxLength={4}
        editable={!locked}
      />
      <View style={styles.choices} accessibilityRole="radiogroup" accessibilityLabel="转出方式">
        <Text style={styles.label}>转出方式</Text>
        {codeDeliveries.map(value => {
          // The delivery is an empty string until the user picks one, so at first neither choice
          // is checked.
          const checked = value === delivery
          return (
            <Pressable
              key={value}
              accessibilityRole="radio"
              accessibilityLabel={codeDeliveryLabel(value)}
              aria-checked={checked}
              accessibilityState={{ disabled: locked }}
              disabled={locked}
              onPress={() => controller.edit({ delivery: value })}
              style={({ pressed }) => [
                styles.choice,
                checked && styles.checked,
                locked && styles.locked,
                pressed && styles.pressed,
              ]}
            >
              <Glyph
                name={checked ? 'radio-button-on' : 'radio-button-off'}
                size={20}
                color={checked ? palette.violet : glaze.plumMuted}
              />
              <View style={styles.words}>
                <Text style={styles.choiceLabel}>{codeDeliveryLabel(value)}</Text>
                <Text style={styles.note}>{notes[value]}</Text>
              </View>
            </Pressable>
          )
        })}
      </View>
      {owner.transferDisabled ? <Text style={styles.error}>当前账户暂不支持转出激活码。</Text> : null}
      <GoldButton
        compact
        flat
        label="下一步"
        busy={busy}
        disabled={!canAct || owner.transferDisabled || !stock.stockCount}
        onPress={next}
      />
    </View>
  )
}

/**
 * In the style list of a choice later entries win: checked replaces the border and background of
 * choice, and pressed replaces the opacity of locked.
 */
const styles = StyleSheet.create({
  form: { gap: 16 },
  stock: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 14,
    backgroundColor: glaze.lilacPale,
  },
  label: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  count: { ...homeNumberStyle, fontSize: 20, lineHeight: 28, color: glaze.plum },
  choices: { gap: 8 },
  choice: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 14,
    borderWidth: 1.5,
    borderColor: glaze.lilacLine,
    backgroundColor: palette.white,
  },
  checked: { borderColor: palette.violet, backgroundColor: glaze.lilacPale },
  locked: { opacity: 0.5 },
  pressed: { opacity: 0.7 },
  words: { flex: 1, minWidth: 0 },
  choiceLabel: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  error: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.danger },
})
