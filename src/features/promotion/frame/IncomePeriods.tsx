import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { promotionPeriodOptions } from '../labels'
import type { PromotionIncome } from '../protocol'
import { Amounts } from './Amounts'
import { Tabs } from './Tabs'

/** One income by the period that the user picks. */
export const IncomePeriods = ({ data }: { data: PromotionIncome }) => {
  const [period, setPeriod] = useState<keyof PromotionIncome>('today')
  return (
    <View style={styles.block}>
      <Tabs options={promotionPeriodOptions} value={period} onChange={setPeriod} />
      <Amounts compact values={data[period].assets} />
    </View>
  )
}

const styles = StyleSheet.create({ block: { gap: 6 } })
