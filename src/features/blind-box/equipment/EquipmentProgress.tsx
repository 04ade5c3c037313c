import { StyleSheet, View } from 'react-native'

import { SportGradient } from '#/ui/backdrop/SportGradient'
import { glaze } from '#/ui/theme'

import type { BlindBoxEquipment } from '../protocol'

export const statusLabel = ({ status }: BlindBoxEquipment) => (status === 'COMPLETED' ? '已完成' : '产出中')

export const paidText = ({ paidDays, durationDays }: BlindBoxEquipment) => `已到账 ${paidDays} / ${durationDays} 期`

/** How far the payouts have come. */
export const EquipmentProgress = ({ equipment }: { equipment: BlindBoxEquipment }) => {
  const { paidDays, durationDays } = equipment
  return (
    <View
      accessible
      role="progressbar"
      aria-label="产出进度"
      aria-valuemin={0}
      aria-valuemax={durationDays}
      aria-valuenow={paidDays}
      aria-valuetext={paidText(equipment)}
      style={styles.track}
    >
      <View style={[styles.fill, { width: `${(paidDays / durationDays) * 100}%` }]}>
        <SportGradient horizontal colors={['#9B86FF', '#6950E8']} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  track: { height: 5, borderRadius: 3, overflow: 'hidden', backgroundColor: glaze.lilacLine },
  fill: { height: 5, borderRadius: 3, overflow: 'hidden' },
})
