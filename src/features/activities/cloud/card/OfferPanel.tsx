/*
 * Draws a two-part price panel for one cloud product: what the goods are worth on the left, what
 * one share costs on the right. The worth is split into a figure and a unit so that PriceAmount
 * can fit the figure; a text that doesn't split is shown whole. The same two halves stand side by
 * side over a slanted ground, or one above the other when the window, the font or the figures
 * leave too little room.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle } from '#/ui/theme'

import type { CloudProduct } from '../cloudActivity'
import { orUnknown } from '../cloudTexts'
import { PriceAmount } from './PriceAmount'

/**
 * Digits with an optional fraction, then one of three units: "199.00 购物券" gives "199.00" and
 * "购物券". A sign, a thousands separator or another unit doesn't match.
 */
const VALUE = /^(\d+(?:\.\d+)?)\s*(糖果|购物券|金币)$/
const NARROW = 350
const LARGE_FONT = 1.2
const LONG_PRICE = 6
const LONG_VALUE = 7

/** What the goods are worth, beside what one share of the chance costs. */
export const OfferPanel = ({ product }: { product: CloudProduct }) => {
  const { width, fontScale } = useWindowDimensions()
  const { valueText, participationPrice, participationPriceText } = product
  // Without a match both parts are empty: the figure is left out and the unit's line shows the
  // whole valueText, on up to two lines.
  const [, worth = '', asset = ''] = VALUE.exec(valueText.trim()) ?? []
  const price = participationPrice ? formatCandyAmount(participationPrice) : orUnknown(participationPriceText)
  // One cause is enough. Seven characters, as in "1234.56", already stack the panel as a price but
  // not yet as a worth.
  const isStacked = width < NARROW || fontScale > LARGE_FONT || price.length > LONG_PRICE || worth.length > LONG_VALUE
  return (
    <View style={[styles.panel, !isStacked && styles.beside]}>
      {isStacked ? null : <View style={styles.slant} pointerEvents="none" />}
      <View style={[styles.half, isStacked ? styles.worth : styles.worthBeside]}>
        <Text style={styles.caption}>商品价值</Text>
        {worth ? <PriceAmount value={worth} style={styles.worthFigures} /> : null}
        <Text numberOfLines={worth ? 1 : 2} style={styles.unit}>
          {asset || orUnknown(valueText)}
        </Text>
      </View>
      <View style={[styles.half, !isStacked && styles.priceBeside]}>
        <Text style={styles.caption}>参与价</Text>
        <PriceAmount value={price} style={styles.priceFigures} />
        <Text style={styles.unit}>{participationPrice ? '糖果/份' : '/ 份'}</Text>
      </View>
    </View>
  )
}

/**
 * worthBeside's 48% and slant's right of 52% describe the same dividing line, so they must change
 * together. The slant starts 20 outside the panel so that leaning bares no corner, and the panel's
 * hidden overflow cuts off the excess.
 */
const styles = StyleSheet.create({
  panel: { width: '100%', borderRadius: 12, overflow: 'hidden', backgroundColor: '#FFF3C9' },
  beside: { flexDirection: 'row' },
  half: { minWidth: 0, paddingHorizontal: 10, paddingVertical: 7 },
  worth: { backgroundColor: '#F1EAFC' },
  worthBeside: { width: '48%', paddingRight: 8 },
  priceBeside: { flex: 1, paddingLeft: 12 },
  // The left half's ground, ending in a white line that leans.
  slant: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: -20,
    right: '52%',
    borderRightWidth: 4,
    borderRightColor: '#FFFFFF',
    backgroundColor: '#F1EAFC',
    transform: [{ skewX: '-7deg' }],
  },
  caption: { ...homeTextStyle, fontSize: 11, lineHeight: 16, color: glaze.plumMuted },
  worthFigures: { ...homeNumberStyle, fontSize: 17, lineHeight: 24, color: glaze.plumMuted },
  priceFigures: { ...homeNumberStyle, fontSize: 20, lineHeight: 24, color: '#B4470F' },
  unit: { ...homeLabelStyle, fontSize: 11, lineHeight: 16, color: glaze.plumMuted },
})
