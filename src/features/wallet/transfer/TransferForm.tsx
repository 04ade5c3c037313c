import { Pressable, StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetIcon } from '#/ui/amount/AssetIcon'
import { AssetText } from '#/ui/amount/AssetText'
import { TextField } from '#/ui/form/TextField'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette } from '#/ui/theme'

import { type TransferAsset, transferAssets } from './transferAssets'
import type { AssetTransferState } from './AssetTransferController'
import type { TransferAccount } from './movementTransfer'

const choices = Object.keys(transferAssets) as TransferAsset[]

export interface TransferFormProps extends Pick<AssetTransferState, 'receiver' | 'amount' | 'asset'> {
  account: TransferAccount
  locked: boolean
  onEdit: (change: Partial<Pick<AssetTransferState, 'receiver' | 'amount' | 'asset'>>) => void
}

export const TransferForm = ({ account, receiver, amount, asset, locked, onEdit }: TransferFormProps) => {
  const { label } = transferAssets[asset]
  return (
    <View style={styles.form}>
      <View style={styles.choices} role="radiogroup">
        {choices.map(code => {
          const isSelected = code === asset
          return (
            <Pressable
              key={code}
              accessibilityRole="radio"
              accessibilityLabel={`转赠${transferAssets[code].label}`}
              aria-checked={isSelected}
              accessibilityState={{ disabled: locked }}
              disabled={locked}
              onPress={() => onEdit({ asset: code })}
              style={({ pressed }) => [
                styles.choice,
                isSelected && styles.selected,
                locked && styles.locked,
                pressed && styles.pressed,
              ]}
            >
              <AssetIcon asset={transferAssets[code].asset} size={24} />
              <Text style={[styles.choiceLabel, isSelected && styles.selectedLabel]}>{transferAssets[code].label}</Text>
            </Pressable>
          )
        })}
      </View>
      <View style={styles.balance}>
        <Text style={styles.note}>{`可用${label}`}</Text>
        <AssetAmount
          selectable
          asset={transferAssets[asset].asset}
          value={account.balances[asset]}
          size={30}
          textStyle={styles.balanceText}
        />
      </View>
      <TextField
        label="收款人用户编号"
        value={receiver}
        onChangeText={text => onEdit({ receiver: text })}
        editable={!locked}
        keyboardType="number-pad"
        autoCorrect={false}
        maxLength={30}
        placeholder="填写对方用户编号"
      />
      <TextField
        label={`转赠${label}数量`}
        value={amount}
        onChangeText={text => onEdit({ amount: text })}
        editable={!locked}
        keyboardType="number-pad"
        autoCorrect={false}
        maxLength={20}
        placeholder="不少于 1 的整数"
      />
      <AssetText style={styles.note}>{`手续费 0 ${label}`}</AssetText>
      {account.transferDisabled ? <Text style={styles.error}>当前账户暂不支持新的转赠。</Text> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  form: { gap: 14 },
  choices: { flexDirection: 'row', gap: 10 },
  choice: {
    flex: 1,
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 14,
    borderWidth: 1.5,
    borderColor: glaze.lilacLine,
    backgroundColor: palette.white,
  },
  selected: { borderColor: palette.violet, backgroundColor: glaze.lilacPale },
  locked: { opacity: 0.5 },
  pressed: { opacity: 0.7 },
  choiceLabel: { ...homeLabelStyle, fontSize: 16, lineHeight: 22, color: glaze.plumMuted },
  selectedLabel: { color: glaze.plum },
  balance: { gap: 2 },
  balanceText: { ...homeNumberStyle, fontSize: 28, lineHeight: 38, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  error: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.danger },
})
