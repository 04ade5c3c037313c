/*
 * Shows every button kind side by side in its states. GoldButton is repeated for each entry of the
 * variants table, with a short label, a long one, busy and disabled, while the simpler buttons
 * share one closing section. Presses do nothing, so a state on show stays as it is.
 */
import { StyleSheet, View } from 'react-native'

import { Avatar } from '#/ui/picture/Avatar'
import { IconButton, SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton, type GoldButtonProps } from '#/ui/press/GoldButton'
import { PressArea } from '#/ui/press/PressArea'
import { Section, Sheet } from './Section'

const press = () => undefined
/**
 * The empty entry shows the defaults. The entries must differ from each other, as their JSON text
 * serves as the React key.
 */
const variants: Partial<GoldButtonProps>[] = [
  {},
  { compact: true },
  { flat: true },
  { compact: true, flat: true },
  { refined: false },
  { refined: false, compact: true },
  { refined: false, flat: true },
]

/**
 * A section title lists only the names of the props, not their values: { refined: false, compact:
 * true } reads "GoldButton refined compact". The variant is spread after busy and disabled, so one
 * that set either would override the state shown.
 */
export const Buttons = () => (
  <Sheet>
    {variants.map(variant => (
      <Section key={JSON.stringify(variant)} title={`GoldButton ${Object.keys(variant).join(' ')}`}>
        <GoldButton label="立即领取" onPress={press} {...variant} />
        <GoldButton label="支付 1,234.5678 糖果 + 20 抵扣券并立即确认" onPress={press} {...variant} />
        <View style={styles.row}>
          <View style={styles.half}>
            <GoldButton label="领取" onPress={press} busy {...variant} />
          </View>
          <View style={styles.half}>
            <GoldButton label="已领取" onPress={press} disabled {...variant} />
          </View>
        </View>
      </Section>
    ))}
    <Section title="SecondaryButton, TextButton, IconButton">
      <View style={styles.row}>
        <SecondaryButton label="取消" onPress={press} />
        <SecondaryButton label="刷新" icon="refresh-outline" onPress={press} />
        <SecondaryButton label="删除" onPress={press} danger />
        <SecondaryButton label="等待" onPress={press} busy />
      </View>
      <View style={styles.row}>
        <TextButton label="查看全部" onPress={press} />
        <TextButton label="刷新" icon="refresh-outline" onPress={press} />
        <TextButton label="提交中" onPress={press} busy />
        <TextButton label="停用" onPress={press} disabled />
      </View>
      <View style={styles.row}>
        <IconButton icon="arrow-back" label="返回" onPress={press} />
        <IconButton icon="settings-outline" label="设置" onPress={press} />
        <PressArea accessibilityLabel="头像" onPress={press}>
          <Avatar size={32} />
        </PressArea>
      </View>
    </Section>
  </Sheet>
)

/**
 * half gives the busy and the disabled button equal shares of the row, whatever their labels.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  half: { flex: 1 },
})
