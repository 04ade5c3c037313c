import { useState } from 'react'
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { failureText } from '#/core/journal/codedError'
import { Alert } from '#/ui/feedback/Alert'
import { TextField } from '#/ui/form/TextField'
import { SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { DisclosureTitle } from '#/ui/press/Disclosure'
import { glaze, homeLabelStyle, homeTextStyle } from '#/ui/theme'

import { emptyPromotionFilters, promotionDateRange, type PromotionFilters, promotionAssets } from '../filters'
import { Tabs, type TabsProps } from '../frame/Tabs'
import { datePeriodOptions, promotionAssetLabels, promotionSourceOptions, rewardKindOptions } from '../labels'

const assetOptions = [
  { value: '', label: '全部' },
  ...promotionAssets.map(asset => ({ value: asset, label: promotionAssetLabels[asset] })),
] as const

const periodText = ({ period, startDate, endDate }: PromotionFilters) => {
  if (period === 'ALL') return '全部日期'
  if (period === 'CUSTOM') return `${startDate} 至 ${endDate}`
  return datePeriodOptions.find(({ value }) => value === period)?.label
}

/** What the closed panel says of the filters in it. */
const summaryOf = (filters: PromotionFilters) => {
  const kind = filters.kind && rewardKindOptions.find(({ value }) => value === filters.kind)?.label
  const asset = filters.assetCode && promotionAssetLabels[filters.assetCode]
  return [periodText(filters), kind, asset].filter(Boolean).join(' · ')
}

const Choice = <Value extends string>({ title, ...tabs }: TabsProps<Value> & { title: string }) => (
  <View>
    <Text style={styles.label}>{title}</Text>
    <Tabs small {...tabs} />
  </View>
)

/** A whole date fits, with normal letters. */
const DATE_FIELD = 120

export interface PromotionFilterControlsProps {
  filters: PromotionFilters
  onChange: (filters: PromotionFilters) => void
  /** Fills the date fields when nothing was chosen yet. */
  businessDate?: string
}

export const PromotionFilterControls = ({ filters, onChange, businessDate = '' }: PromotionFilterControlsProps) => {
  const [isOpen, setOpen] = useState(false)
  /** The dates being typed; none while their fields are closed. */
  const [entry, setEntry] = useState<{ start: string; end: string } | null>(null)
  const [dateError, setDateError] = useState('')
  const { fontScale } = useWindowDimensions()
  const fieldStyle = [styles.field, { flexBasis: DATE_FIELD * fontScale }]

  const choosePeriod = (period: PromotionFilters['period']) => {
    if (period !== 'CUSTOM') return onChange({ ...filters, period })
    setEntry({ start: filters.startDate || businessDate, end: filters.endDate || businessDate })
    setDateError('')
  }

  const edit = (change: Partial<NonNullable<typeof entry>>) => {
    setEntry(held => held && { ...held, ...change })
    setDateError('')
  }

  const applyDates = () => {
    if (!entry) return
    const dates = { period: 'CUSTOM', startDate: entry.start.trim(), endDate: entry.end.trim() } as const
    try {
      promotionDateRange(dates, businessDate)
    } catch (failure) {
      return setDateError(failureText(failure, '请检查日期。'))
    }
    onChange({ ...filters, ...dates })
    setEntry(null)
    setDateError('')
  }

  const reset = () => {
    onChange({ ...emptyPromotionFilters })
    setEntry(null)
    setDateError('')
  }

  return (
    <View>
      <Tabs
        options={promotionSourceOptions}
        value={filters.sourceType}
        onChange={sourceType => onChange({ ...filters, sourceType })}
      />
      <View style={styles.bar}>
        <Text style={styles.summary}>{summaryOf(filters)}</Text>
        <DisclosureTitle title={isOpen ? '收起筛选' : '筛选'} expanded={isOpen} onPress={() => setOpen(!isOpen)} />
      </View>
      {isOpen ? (
        <View style={styles.panel}>
          <Choice title="日期" options={datePeriodOptions} value={filters.period} onChange={choosePeriod} />
          {entry ? (
            <View style={styles.dates}>
              <Text style={styles.summary}>日期格式：YYYY-MM-DD</Text>
              <View style={styles.fields}>
                <View style={fieldStyle}>
                  <TextField
                    label="开始日期"
                    value={entry.start}
                    onChangeText={start => edit({ start })}
                    placeholder="2026-11-01"
                    maxLength={10}
                    autoCapitalize="none"
                  />
                </View>
                <View style={fieldStyle}>
                  <TextField
                    label="结束日期"
                    value={entry.end}
                    onChangeText={end => edit({ end })}
                    placeholder="2026-11-10"
                    maxLength={10}
                    autoCapitalize="none"
                  />
                </View>
              </View>
              {dateError ? <Alert>{dateError}</Alert> : null}
              <SecondaryButton label="应用日期" onPress={applyDates} />
            </View>
          ) : null}
          <Choice
            title="奖励类型"
            options={rewardKindOptions}
            value={filters.kind}
            onChange={kind => onChange({ ...filters, kind })}
          />
          <Choice
            title="资产"
            options={assetOptions}
            value={filters.assetCode}
            onChange={assetCode => onChange({ ...filters, assetCode })}
          />
          <TextButton label="重置筛选" onPress={reset} />
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  summary: { ...homeTextStyle, flexShrink: 1, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  panel: { gap: 6, padding: 12, borderRadius: 14, borderWidth: 1, borderColor: glaze.lilacLine },
  label: { ...homeLabelStyle, fontSize: 13, lineHeight: 19, color: glaze.plum },
  dates: { gap: 8, paddingBottom: 8 },
  fields: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  field: { flexGrow: 1, minWidth: 0 },
})
