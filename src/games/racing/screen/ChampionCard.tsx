import { StyleSheet, Text } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import { racingCarById } from '../racingAssets'
import { Plate } from './controls'

/** The winner of a race whose way is not known any more. */
export const ChampionCard = ({ id }: { id: number }) => {
  const car = racingCarById(id)
  if (!car) return null
  return (
    <Plate style={styles.card}>
      <Picture source={car.result} contentFit="contain" style={styles.car} accessibilityLabel={car.name} />
      <Text style={styles.name}>{`冠军\u3000${car.id} 号 ${car.name}`}</Text>
    </Plate>
  )
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', paddingVertical: 18, gap: 8 },
  car: { width: '90%', aspectRatio: 720 / 450 },
  name: { ...homeTitleStyle, fontSize: 20, lineHeight: 27, color: '#FFE542' },
})
