/*
 * Shows the battle canvas with a health bar for each side, or two still pictures once the canvas
 * has failed. The runner supplies the moving health, and combatFrameOf, called here directly,
 * supplies the final health when the fight isn't animated. Health from the runner is used only if
 * its key matches the current inputs, because the runner publishes it a frame later than React
 * gets a new round.
 */
import { StyleSheet, View } from 'react-native'

import { OutlinedText } from '#/games/kit/widgets/OutlinedText'
import { Picture } from '#/ui/picture/Picture'
import { typography } from '#/ui/theme'

import { DESIGN_HEIGHT, DESIGN_WIDTH, shipNames, ships, type TransportShip } from '../model/sides'
import { winners } from '../pictures/combatImages'
import { CombatCanvas, useCombatRunner } from './CombatCanvas'
import { momentKey, type RunnerInputs } from './CombatRunner'
import { combatFrameOf } from './combatScenes'

const colours = { holy: '#3F8CF2', night: '#FF6A2B' }
/**
 * In a fight the bars move by 55 towards each other, from 235 to 290 and from 655 to 600. That is
 * the distance the fighters cover in the scene at a full approach.
 */
const BAR_LEFT = { holy: 235, night: 655 }
/** Along with their fighters, the bars move together. */
const BAR_STEP = { holy: 55, night: -55 }

interface HealthBarProps {
  ship: TransportShip
  health: number
  isFighting: boolean
}

const HealthBar = ({ ship, health, isFighting }: HealthBarProps) => (
  <View
    accessible
    accessibilityRole="progressbar"
    accessibilityLabel={`${shipNames[ship]}动画生命值`}
    accessibilityValue={{ min: 0, max: 100, now: health }}
    style={[styles.bar, { left: BAR_LEFT[ship] + (isFighting ? BAR_STEP[ship] : 0) }]}
  >
    <View style={[styles.fill, { width: `${health}%`, backgroundColor: colours[ship] }]} />
    <OutlinedText
      aria-hidden
      accessible={false}
      size={46}
      width={230}
      rim={6}
      rimColour="#2A1F4D"
      fontFamily={typography.brandDisplay}
      style={styles.name}
    >
      {shipNames[ship]}
    </OutlinedText>
  </View>
)

/** The ring: crowd, fighters and what they have left. */
export const CombatSpineStage = (inputs: RunnerInputs) => {
  const canvas = useCombatRunner('battle', inputs)
  const { hasFailed, health, healthOf } = canvas
  // A fight that can't be seen is over at once.
  const isAtEnd = hasFailed || inputs.reduceMotion || inputs.phase === 'result'
  // Outside a fight this is null, which also keeps the bars at their outer places. The time 0
  // matters only for a running fight, where the health of this frame isn't used.
  const end = combatFrameOf({ ...inputs, reduceMotion: isAtEnd }, 0)
  // If the runner still holds "flight:12" while the inputs are at "flight:13", this is null and
  // both bars show 100 instead of the last round's remains.
  const shown = isAtEnd ? end?.health : end && healthOf === momentKey(inputs) ? health : null
  return (
    <View style={styles.stage}>
      {hasFailed ? (
        ships.map(ship => (
          <Picture
            key={ship}
            source={winners[ship]}
            contentFit="contain"
            aria-hidden
            accessible={false}
            style={[styles.still, styles[ship]]}
          />
        ))
      ) : (
        <CombatCanvas {...canvas} />
      )}
      {ships.map(ship => (
        <HealthBar key={ship} ship={ship} health={shown?.[ship] ?? 100} isFighting={end !== null} />
      ))}
    </View>
  )
}

/**
 * The stills stand where the scene puts its fighters: 190 + 150 = 340 and 590 + 150 = 740 across,
 * with their lower edge at 890 + 375 = 1265.
 */
const styles = StyleSheet.create({
  stage: { position: 'absolute', width: DESIGN_WIDTH, height: DESIGN_HEIGHT, pointerEvents: 'none' },
  still: { position: 'absolute', top: 890, width: 300, height: 375 },
  holy: { left: 190 },
  night: { left: 590, transform: [{ scaleX: -1 }] },
  bar: {
    position: 'absolute',
    top: 842,
    width: 190,
    height: 30,
    borderWidth: 4,
    borderRadius: 15,
    borderColor: '#2A1F4D',
    backgroundColor: 'rgba(20,16,40,0.72)',
  },
  fill: { height: '100%', borderRadius: 11 },
  name: { position: 'absolute', left: -24, top: -64 },
})
