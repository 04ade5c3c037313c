/*
 * Draws the boxes of five zones once without a quality and once for each of the qualities 1, 3 and
 * 5, so that they can be compared row by row.
 */
import { StyleSheet, View } from 'react-native'

import { BoxImage } from '#/features/blind-box/BoxImage'
import { Section, Sheet } from './Section'

/** A light sweeps over each every five seconds. */
export const Boxes = () => (
  <Sheet>
    {[undefined, 1, 3, 5].map(quality => (
      <Section key={quality ?? 0} title={quality ? `quality ${quality}` : 'boxes'}>
        <View style={styles.row}>
          {['1', '2', '3', '4', '5'].map(zoneId => (
            <BoxImage key={zoneId} shine zoneId={zoneId} quality={quality} style={styles.box} />
          ))}
        </View>
      </Section>
    ))}
  </Sheet>
)

/**
 * Four boxes need 4 × 92 + 3 × 10 = 398, more than a phone 360 wide, so the five wrap.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  box: { width: 92, height: 88 },
})
