import { StyleSheet, View } from 'react-native'

import { formatGameAssetAmount, formatGameCurrency } from '#/core/backend/walletAmounts'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'

import type { TransportRecord } from '../model/results'
import { type RecordAsset, transportAssetNames } from '../model/sides'
import { ink } from './ink'
import { formatRecordDate } from './recordTotals'

const RecordLine = ({ asset, label, value }: { asset: RecordAsset; label: string; value: string }) => (
  <View accessible accessibilityLabel={`${label}，${value}${transportAssetNames[asset]}`} style={styles.line}>
    <SceneText size={30} style={styles.muted}>
      {label}
    </SceneText>
    <VodAssetIcon assetCode={asset} size={36} />
    <SceneText size={34} fits style={styles.text}>
      {value}
    </SceneText>
  </View>
)

export const RecordCard = ({ record }: { record: TransportRecord }) => {
  const { period, createdAt, assetCode, stake, payoutAmount, status, won } = record
  const isOpen = status === 'PLACED'
  const shown = (amount: string) => formatGameCurrency(amount, assetCode, formatGameAssetAmount)
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <SceneText size={34} style={styles.text}>
          {period} 期
        </SceneText>
        <SceneText size={32} style={won ? styles.gain : styles.loss}>
          {isOpen ? '待结算' : won ? '格斗获胜' : '格斗落败'}
        </SceneText>
      </View>
      <SceneText size={26} style={styles.muted}>
        {formatRecordDate(createdAt)}
      </SceneText>
      <View style={styles.lines}>
        <RecordLine asset={assetCode} label="投入" value={shown(stake)} />
        <RecordLine
          asset={assetCode}
          label="获得"
          value={isOpen ? '待结算' : payoutAmount === null ? '待同步' : shown(payoutAmount)}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    gap: 10,
    paddingHorizontal: 28,
    paddingVertical: 20,
    borderRadius: 24,
    borderWidth: 3,
    borderColor: '#E8D3B0',
    backgroundColor: '#FFFDF7',
  },
  head: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  lines: { flexDirection: 'row', gap: 24 },
  line: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 10 },
  text: { flexShrink: 1, color: ink.text },
  muted: { color: ink.muted },
  gain: { color: ink.gain },
  loss: { color: ink.loss },
})
