import { StyleSheet, Text, View } from 'react-native'

import { homeTitleStyle } from '#/ui/theme'

import type { DfjcRound } from '../protocol/round'
import { Action, Back, Plate } from './controls'
import { phaseLabels } from './raceView'

interface RaceFooterProps {
  round: DfjcRound | null
  secondsToNext: number
  bottom: number
  onExit: () => void
  /** There once the race is over. */
  onResult?: () => void
}

/** Stands where the bets are made while none are taken. */
export const RaceFooter = ({ round, secondsToNext, bottom, onExit, onResult }: RaceFooterProps) => (
  <View style={[styles.footer, { bottom }]}>
    <Back onExit={onExit} />
    {round ? (
      <Plate style={styles.status}>
        <Text style={styles.phase}>{phaseLabels[round.phase]}</Text>
        {secondsToNext > 0 ? <Text style={styles.next}>{secondsToNext} 秒后进入下一场</Text> : null}
      </Plate>
    ) : null}
    {onResult ? <Action label="本场结果" onPress={onResult} /> : null}
  </View>
)

const styles = StyleSheet.create({
  footer: { position: 'absolute', left: 0, right: 10, flexDirection: 'row', alignItems: 'center', gap: 8 },
  status: { flex: 1, minHeight: 44, justifyContent: 'center' },
  phase: { ...homeTitleStyle, fontSize: 15, lineHeight: 20, color: '#FFE542' },
  next: { ...homeTitleStyle, fontSize: 12, lineHeight: 17, color: '#FFFFFF' },
})
