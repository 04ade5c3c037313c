import { StyleSheet, Text, View } from 'react-native'

import { glaze, homeTextStyle, palette } from '#/ui/theme'

import { CandyAmount } from '../CandyAmount'
import { type BlindBoxZone, formatBlindBoxAmount } from '../protocol'
import { unavailableStyle } from '../unavailableStyle'
import { OpenBoxButton } from './OpenBoxButton'

const LONGEST_BESIDE = 10

const openLabel = ({ stock, canOpen }: BlindBoxZone, candyShort: boolean) => {
  if (stock === 0) return '已售罄'
  if (!canOpen) return '暂未开放'
  return candyShort ? '糖果不足' : '开启盲盒'
}

export interface OfferProps {
  zone: BlindBoxZone
  candyShort: boolean
  /** No box can be opened now, whatever the zone says. */
  blocked: boolean
  busy: boolean
  onOpen: () => void
}

/** What a box of the zone costs, and the way to open one. */
export const Offer = ({ zone, candyShort, blocked, busy, onOpen }: OfferProps) => {
  const stacked = formatBlindBoxAmount(zone.price).length > LONGEST_BESIDE
  return (
    <View>
      <View style={[styles.terms, stacked && styles.stacked]}>
        <View style={styles.price}>
          <CandyAmount value={zone.price} />
          <Text style={styles.note}>/ 次</Text>
        </View>
        <Text style={[styles.stock, zone.stock === 0 && styles.unavailable]}>
          {zone.stock > 0 ? `剩余 ${zone.stock} 个` : '已售罄'}
        </Text>
      </View>
      <Text style={styles.note}>每日 1 期，共 {zone.durationDays} 期</Text>
      {zone.canOpen ? null : (
        <Text style={[styles.stock, styles.unavailable]}>{zone.unavailableReason || '暂未开放'}</Text>
      )}
      <View style={styles.button}>
        <OpenBoxButton
          label={openLabel(zone, candyShort)}
          disabled={blocked || candyShort || !zone.canOpen || zone.stock === 0}
          busy={busy}
          onPress={onOpen}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  terms: { marginTop: 10, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  stacked: { flexDirection: 'column', alignItems: 'flex-start', gap: 2 },
  price: { maxWidth: '100%', flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  stock: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: palette.ink },
  unavailable: unavailableStyle,
  button: { marginTop: 14 },
})
