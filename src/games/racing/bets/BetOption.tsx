import { Pressable, StyleSheet, Text, View } from 'react-native'

import { formatGameCurrency } from '#/core/backend/walletAmounts'
import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle, typography } from '#/ui/theme'

import { CURRENCY_LABELS, type Selection, selectionName } from '../labels'
import type { RaceAsset } from '../protocol/round'
import { racingCarById } from '../racingAssets'
import { PanelAmount, PanelText } from './panelTexts'

export const iconOf = (currency: RaceAsset) => (currency === 'GOLD' ? 'gold' : 'candy')

export const CarCard = ({ id }: { id: number }) => {
  const car = racingCarById(id)
  return (
    <View style={styles.fill}>
      <Picture source={car?.card} contentFit="cover" style={StyleSheet.absoluteFill} accessible={false} />
      <View style={styles.carWords}>
        <Text allowFontScaling={false} numberOfLines={1} style={styles.carNumber}>
          {id}
        </Text>
        <Text allowFontScaling={false} numberOfLines={1} style={styles.carName}>
          {car?.name}
        </Text>
      </View>
    </View>
  )
}

/** What the user has put on an option already. */
export const BetOptionStake = ({ amount, currency }: { amount: string; currency: RaceAsset }) =>
  amount ? (
    <View style={styles.stake}>
      <PanelText style={styles.stakeLabel}>已投</PanelText>
      <PanelAmount asset={iconOf(currency)} value={amount} size={13} textStyle={styles.stakeAmount} />
    </View>
  ) : null

interface BetOptionProps {
  option: Selection
  staked: string
  currency: RaceAsset
  isOn: boolean
  onPress: () => void
}

export const BetOption = ({ option, staked, currency, isOn, onPress }: BetOptionProps) => {
  const name = selectionName(option)
  const spokenStake = staked && `，已投${formatGameCurrency(staked, currency)}${CURRENCY_LABELS[currency]}`
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={name + spokenStake}
      aria-checked={isOn}
      onPress={onPress}
      style={({ pressed }) => [
        styles.option,
        staked !== '' && styles.tall,
        isOn && styles.chosen,
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.face}>
        {typeof option === 'number' ? (
          <CarCard id={option} />
        ) : (
          <View style={[styles.fill, styles.side, option === 'big' || option === 'even' ? styles.blue : styles.amber]}>
            <PanelText style={styles.sideName}>{name}</PanelText>
          </View>
        )}
      </View>
      <BetOptionStake amount={staked} currency={currency} />
    </Pressable>
  )
}

/** Slanted letters lean out of their box, which would cut them off. */
const SLANT = 4

const styles = StyleSheet.create({
  fill: { flex: 1, overflow: 'hidden', pointerEvents: 'none' },
  option: {
    width: '48.7%',
    height: 47,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: '#1E1838',
    backgroundColor: '#1E1838',
    overflow: 'hidden',
  },
  tall: { height: 66 },
  chosen: { borderColor: '#FFE344', boxShadow: '0 0 8px rgba(255,227,68,0.65)' },
  pressed: { opacity: 0.75 },
  face: { flex: 1 },
  carWords: { width: '64%', height: '100%', flexDirection: 'row', alignItems: 'center', gap: 3, paddingLeft: 10 },
  carNumber: {
    fontFamily: typography.display,
    fontStyle: 'italic',
    fontWeight: '900',
    fontSize: 23,
    lineHeight: 30,
    paddingRight: SLANT,
    color: '#FFFFFF',
  },
  carName: {
    ...homeTitleStyle,
    flexShrink: 1,
    fontStyle: 'italic',
    fontSize: 16,
    lineHeight: 22,
    paddingRight: SLANT,
    color: '#FFFFFF',
  },
  side: { alignItems: 'center', justifyContent: 'center' },
  amber: { backgroundColor: '#A86414' },
  blue: { backgroundColor: '#2F6DA4' },
  sideName: { ...homeTitleStyle, fontSize: 17, lineHeight: 24, color: '#FFFFFF' },
  stake: {
    height: 19,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 6,
  },
  // No line heights: they would grow past the plate with the system's text, and phones then shrink the amount to nothing.
  stakeLabel: { ...homeTitleStyle, fontSize: 11, color: '#FFE89A' },
  stakeAmount: { fontSize: 12, color: '#FFFFFF' },
})
