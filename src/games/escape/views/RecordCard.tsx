import { StyleSheet, View } from 'react-native'

import { type AmountText, formatGameAssetAmount, formatGameCurrency } from '#/core/backend/walletAmounts'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'

import type { RecordAsset, VodRoundRecord } from '../model/records'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { ink } from './paper'

interface RecordLineProps {
  assetCode: RecordAsset
  label: string
  value: AmountText | null
  missingLabel?: string
}

const RecordLine = ({ assetCode, label, value, missingLabel = '待同步' }: RecordLineProps) => {
  const shown = value === null ? missingLabel : formatGameCurrency(value, assetCode, formatGameAssetAmount)
  return (
    <View accessible accessibilityLabel={`${label}，${shown}${vodAssetNames[assetCode]}`} style={styles.line}>
      <SceneText size={30} style={styles.label}>
        {label}
      </SceneText>
      <VodAssetIcon assetCode={assetCode} size={36} />
      <SceneText size={34} fits style={styles.value}>
        {shown}
      </SceneText>
    </View>
  )
}

const statusOf = ({ status, ghostRoom, won }: VodRoundRecord) => {
  if (status === 'PLACED') return { text: '待结算', color: ink.pending }
  const color = won ? ink.gain : ink.loss
  if (ghostRoom === null) return { text: '已结算', color }
  return { text: won ? '躲避成功' : '躲避失败', color }
}

export const RecordCard = ({ item }: { item: VodRoundRecord }) => {
  const { period, createdAt, assetCode, bet, payoutAmount, status } = item
  const { text, color } = statusOf(item)
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <SceneText size={34} style={styles.value}>
          {period} 期
        </SceneText>
        <SceneText size={32} style={{ color }}>
          {text}
        </SceneText>
      </View>
      <SceneText size={26} style={styles.time}>
        {createdAt}
      </SceneText>
      <View style={styles.lines}>
        <RecordLine assetCode={assetCode} label="投入" value={bet} />
        <RecordLine
          assetCode={assetCode}
          label="获得"
          value={payoutAmount}
          missingLabel={status === 'PLACED' ? '待结算' : undefined}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    gap: 4,
    paddingHorizontal: 28,
    paddingVertical: 12,
    borderRadius: 24,
    borderWidth: 3,
    borderColor: '#E8D3B0',
    backgroundColor: '#FFFDF7',
  },
  head: { height: 38, flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  time: { color: ink.muted, fontWeight: '400', lineHeight: 30 },
  lines: { flexDirection: 'row', gap: 24 },
  line: { flex: 1, height: 38, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 10 },
  label: { width: 66, color: ink.muted },
  value: { flexShrink: 1, color: ink.text },
})
