/*
 * Plays the reveal: a strip of prizes slides under a marker and stops at the equipment won, the
 * lights come up, and the name appears. `RevealRun` decides which phase it is; the hook turns
 * phases into two animated values from 0 to 1, and the component derives its movement and
 * brightness from those. Nothing flows back from the animations, so the run's own clock sets the
 * pace. The run waits to be told the stage's width, since the strip is placed by it.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { Animated, Easing, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { device } from '#/platform/device'
import { useInFront } from '#/platform/useInFront'
import { homeTitleStyle } from '#/ui/theme'

import type { BlindBoxEquipment, BlindBoxPrize } from '../protocol'
import { useMotionSetting } from '../stage/useMotionSetting'
import { Lamp, LampRing, Spotlight } from './RevealLights'
import { RevealRun, SPIN_MS } from './RevealRun'
import {
  BLIND_BOX_REVEAL_LANDING_INDEX,
  BLIND_BOX_REVEAL_TILE_WIDTH,
  blindBoxRevealOffset,
  createBlindBoxRevealStrip,
} from './revealStrip'
import { RevealTile } from './RevealTile'

const STAGE_HEIGHT = 360
const LIGHT_MS = 150
/** The tile under the marker as the strip sets off. */
const FIRST_INDEX = 2

/**
 * Maps the progress in a straight line: `between(light, 1, 1.06)` is 1.03 halfway. The results go
 * into opacity and transforms, which the native driver can animate; `left` it can't.
 */
const between = (value: Animated.Value, from: number, to: number) =>
  value.interpolate({ inputRange: [0, 1], outputRange: [from, to] })

const useReveal = (isLaidOut: boolean, onComplete: () => void) => {
  const isSeen = useInFront()
  const reduced = useMotionSetting()
  const [run] = useState(() => new RevealRun(device.clock))
  const state = useSyncExternalStore(run.subscribe, run.getSnapshot, run.getSnapshot)
  // Has no dependency list on purpose: the run gets the latest values and `onComplete` after each
  // render, so callers may pass an inline function. `update` must come to rest on unchanged
  // values, since a state change that it makes renders again and calls it again.
  useEffect(() => run.update({ isSeen, isLaidOut, reduced, onComplete }))
  // `run` stays the same for the component's life, so this closes it on unmount and not between
  // phases.
  useEffect(() => run.close, [run])

  const [spin] = useState(() => new Animated.Value(0))
  const [light] = useState(() => new Animated.Value(0))
  const { phase, still } = state
  useEffect(() => {
    // A new spin starts with the light out, whatever an earlier phase left behind.
    if (phase === 'spinning') light.setValue(0)
    // Without motion the values jump to their ends: the strip stands at the landing tile, and the
    // light is full once the phase is 'lit'.
    if (still) {
      spin.setValue(1)
      if (phase === 'lit') light.setValue(1)
      return
    }
    const timing = { toValue: 1, useNativeDriver: nativeAnimations }
    // `SPIN_MS` comes from the run's own module, which keeps the strip's movement and the phases
    // on one measure. Phases other than these two move nothing.
    const motion =
      phase === 'spinning'
        ? Animated.timing(spin, { ...timing, duration: SPIN_MS, easing: Easing.out(Easing.cubic) })
        : phase === 'lit'
          ? Animated.timing(light, { ...timing, duration: LIGHT_MS, easing: Easing.out(Easing.quad) })
          : null
    motion?.start()
    // A change of phase or of `still` stops the old movement before the next one sets the values.
    return () => motion?.stop()
  }, [light, phase, spin, still])
  return { ...state, spin, light, finish: run.finish }
}

export interface BlindBoxRevealProps {
  equipment: BlindBoxEquipment
  /** The pool that runs past; may be empty. */
  prizes: readonly BlindBoxPrize[]
  onComplete: () => void
}

/** The pool runs past under a lamp and stops at what the user has won. */
export const BlindBoxReveal = ({ equipment, prizes, onComplete }: BlindBoxRevealProps) => {
  const window = useWindowDimensions()
  const insets = useSafeAreaInsets()
  // Zero until the first layout, which holds the run back: centred positions worked out from 0
  // would be wrong.
  const [width, setWidth] = useState(0)
  const { phase, named, spin, light, finish } = useReveal(width > 0, onComplete)
  // Shrinks the stage on low screens, after 120 points are set aside for the rest. A usable height
  // of 400 gives 280 / 360, about 0.78; from 480 up it is 1, and from 282 down it stays at 0.45.
  const scale = Math.min(1, Math.max(0.45, (window.height - insets.top - insets.bottom - 120) / STAGE_HEIGHT))
  const middle = width / 2
  // The strip's `left` already places tile 0 for the real width, so the transform adds just the
  // distance from there to `index`. The width can be 0 here as long as width and index enter the
  // offset as separate terms.
  const travel = (index: number) => blindBoxRevealOffset(0, index) - blindBoxRevealOffset(0, 0)

  // Scaling works around the centre and leaves the layout height at 360, so the negative `top`
  // closes the gap above: at 0.5 it is -90. Screen readers skip the stage and hear the name from
  // the live region, which holds a space until then so that it is already there when the text
  // changes.
  return (
    <View
      style={[styles.veil, { paddingTop: insets.top + 16, paddingBottom: insets.bottom + 16 }]}
      role="dialog"
      aria-modal
      accessibilityViewIsModal
      accessibilityLabel="盲盒开盒动画"
      onAccessibilityEscape={finish}
    >
      <View style={styles.column}>
        <View style={{ height: STAGE_HEIGHT * scale }}>
          <View
            style={[styles.stage, { top: (STAGE_HEIGHT * (scale - 1)) / 2, transform: [{ scale }] }]}
            pointerEvents="none"
            aria-hidden
            importantForAccessibility="no-hide-descendants"
            onLayout={({ nativeEvent: { layout } }) => setWidth(layout.width)}
          >
            <View style={styles.rail} />
            <View style={styles.viewport}>
              <Animated.View
                style={[
                  styles.strip,
                  {
                    left: blindBoxRevealOffset(width, 0),
                    opacity: phase === 'waiting' ? 0 : 1,
                    transform: [
                      { translateX: between(spin, travel(FIRST_INDEX), travel(BLIND_BOX_REVEAL_LANDING_INDEX)) },
                    ],
                  },
                ]}
              >
                {createBlindBoxRevealStrip(equipment, prizes).map((item, index) => (
                  <RevealTile key={index} item={item} zoneId={equipment.zoneId} />
                ))}
              </Animated.View>
            </View>
            <Animated.View style={[styles.spotlight, { left: middle - 104, opacity: between(light, 0.4, 1) }]}>
              <Spotlight />
            </Animated.View>
            <Animated.View
              style={[
                styles.lamp,
                {
                  left: middle - 60,
                  opacity: between(spin, 0.82, 1),
                  transform: [{ scale: between(light, 1, 1.06) }],
                },
              ]}
            >
              <Lamp />
            </Animated.View>
            <Animated.View
              style={[
                styles.ring,
                {
                  left: middle - 66,
                  transform: [{ rotate: spin.interpolate({ inputRange: [0, 1], outputRange: ['-18deg', '132deg'] }) }],
                },
              ]}
            >
              <LampRing />
            </Animated.View>
            <Animated.View
              style={[styles.rim, { left: middle - BLIND_BOX_REVEAL_TILE_WIDTH / 2 - 4, opacity: light }]}
            />
            <View style={[styles.marker, { left: middle - 8 }]} />
          </View>
        </View>
        <Text accessibilityLiveRegion="polite" aria-live="polite" style={[styles.name, named && styles.namedGround]}>
          {named ? equipment.name : ' '}
        </Text>
      </View>
    </View>
  )
}

/**
 * Tops and heights are measured in the unscaled stage. The widths of spotlight, lamp and ring are
 * tied to the offsets from `middle` above, half of 208, 120 and 132; change them together. The
 * marker has no size of its own: its borders form a triangle 16 wide, hence `middle - 8`.
 */
const styles = StyleSheet.create({
  veil: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(38, 22, 66, 0.88)' },
  column: { width: '100%', maxWidth: 640 },
  stage: { position: 'absolute', left: 0, right: 0, height: STAGE_HEIGHT },
  rail: {
    position: 'absolute',
    top: 160,
    left: 0,
    right: 0,
    height: 198,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: 'rgba(233, 218, 255, 0.45)',
    backgroundColor: 'rgba(201, 176, 245, 0.14)',
  },
  viewport: { position: 'absolute', top: 170, left: 0, right: 0, height: 178, overflow: 'hidden' },
  strip: { position: 'absolute', top: 0, flexDirection: 'row' },
  spotlight: { position: 'absolute', top: 74, width: 208, height: 282 },
  lamp: { position: 'absolute', top: 0, width: 120, height: 120 },
  ring: { position: 'absolute', top: 0, width: 132, height: 120 },
  rim: {
    position: 'absolute',
    top: 166,
    width: BLIND_BOX_REVEAL_TILE_WIDTH + 8,
    height: 184,
    borderRadius: 24,
    borderWidth: 2,
    borderColor: '#FFE08A',
    boxShadow: '0 0 18px rgba(255, 214, 102, 0.75)',
  },
  marker: {
    position: 'absolute',
    top: 150,
    borderLeftWidth: 8,
    borderRightWidth: 8,
    borderTopWidth: 11,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
    borderTopColor: '#FFE08A',
  },
  name: {
    ...homeTitleStyle,
    minHeight: 30,
    alignSelf: 'center',
    marginHorizontal: 24,
    paddingHorizontal: 16,
    borderRadius: 15,
    overflow: 'hidden',
    fontSize: 20,
    lineHeight: 28,
    color: '#FFF1C4',
    textAlign: 'center',
  },
  // The page shines through the veil, and its words through the name.
  namedGround: { backgroundColor: '#2B1A49' },
})
