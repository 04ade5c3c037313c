import { StatusBar } from 'expo-status-bar'
import { useEffect, useEffectEvent, useState } from 'react'
import { Animated, Easing, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { nativeAnimations } from '#/platform/nativeAnimations'
import { appState } from '#/platform/appState'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Picture } from '#/ui/picture/Picture'
import { homeDisplayStyle, homeTextStyle } from '#/ui/theme'

const HOLD_MS = 650
const LIFT = 12
const SLOGAN_RISE = 8
/** Width at which the native splash shows the same picture; the animation starts there. */
const SPLASH_WIDTH = 144

interface Motion {
  opacity: Animated.Value
  lift: Animated.Value
  growth: Animated.Value
  slogan: Animated.Value
}

const ease = (value: Animated.Value, toValue: number, duration: number, delay = 0) =>
  Animated.timing(value, {
    toValue,
    duration,
    delay,
    easing: Easing.out(Easing.cubic),
    useNativeDriver: nativeAnimations,
  })

const launchAnimation = ({ opacity, lift, growth, slogan }: Motion, reduced: boolean) =>
  reduced
    ? Animated.sequence([ease(slogan, 1, 120), Animated.delay(HOLD_MS), ease(opacity, 0, 140)])
    : Animated.sequence([
        Animated.parallel([
          ease(growth, 1, 500),
          Animated.sequence([ease(lift, 1, 320), ease(lift, 0, 380)]),
          ease(slogan, 1, 320, 180),
        ]),
        Animated.delay(HOLD_MS),
        ease(opacity, 0, 220),
      ])

interface Props {
  /** The fonts have loaded, or never will. */
  ready: boolean
  onPresented: () => void
  onComplete: () => void
}

/** Takes over from the native splash without a seam, and never delays a start in the background. */
export const AppLaunchScreen = ({ ready, onPresented, onComplete }: Props) => {
  const { width, height } = useWindowDimensions()
  const insets = useSafeAreaInsets()
  const reduced = useReducedMotion()
  const [laidOut, setLaidOut] = useState(false)
  const [pictureLoaded, setPictureLoaded] = useState(false)
  const [motion] = useState<Motion>(() => ({
    opacity: new Animated.Value(1),
    lift: new Animated.Value(0),
    growth: new Animated.Value(0),
    slogan: new Animated.Value(0),
  }))
  const present = useEffectEvent(onPresented)
  const complete = useEffectEvent(onComplete)
  const canPlay = ready && laidOut && pictureLoaded

  useEffect(() => {
    if (!canPlay) return
    let done = false
    const finish = () => {
      if (done) return
      done = true
      performance.mark('launch animation ends')
      complete()
    }
    performance.mark('launch animation begins')
    present()
    if (appState.current !== 'active') return finish()

    const animation = launchAnimation(motion, reduced)
    const leave = appState.subscribe(state => {
      if (state === 'active') return
      animation.stop()
      finish()
    })
    animation.start(({ finished }) => finished && finish())
    return () => {
      done = true
      animation.stop()
      leave()
    }
  }, [canPlay, reduced, motion])

  const compact = width < 350 || height < 650
  const size = compact ? 200 : 240
  const startScale = SPLASH_WIDTH / size
  const sloganFont = [
    ready ? homeDisplayStyle : homeTextStyle,
    compact ? { fontSize: 25, lineHeight: 34 } : { fontSize: 29, lineHeight: 39 },
  ]

  return (
    <Animated.View style={[styles.overlay, { opacity: motion.opacity }]} onLayout={() => setLaidOut(true)}>
      <StatusBar style="dark" />
      <SportGradient colors={['#C5F3E4', '#DDF2F4', '#EAE6FF']} />
      <View style={[styles.block, { top: height / 2 - size / 2 }]}>
        <Animated.View
          style={{
            width: size,
            height: size,
            transform: [
              { translateY: motion.lift.interpolate({ inputRange: [0, 1], outputRange: [0, -LIFT] }) },
              { scale: motion.growth.interpolate({ inputRange: [0, 1], outputRange: [startScale, 1] }) },
            ],
          }}
        >
          <Picture
            source={require('@assets/sport-home/character-active.webp')}
            style={StyleSheet.absoluteFill}
            contentFit="contain"
            transition={0}
            accessibilityLabel="沐禾运动伙伴"
            onLoad={() => setPictureLoaded(true)}
            onError={() => setPictureLoaded(true)}
          />
        </Animated.View>
        <Animated.View
          accessible
          accessibilityLabel="运动有记录，生活有温度"
          style={{
            marginTop: 24,
            opacity: motion.slogan,
            transform: [
              {
                translateY: reduced
                  ? 0
                  : motion.slogan.interpolate({ inputRange: [0, 1], outputRange: [SLOGAN_RISE, 0] }),
              },
            ],
          }}
        >
          <Text style={[sloganFont, styles.slogan, { color: '#283D55' }]}>运动有记录，</Text>
          <Text style={[sloganFont, styles.slogan, { color: '#7050A6' }]}>生活有温度</Text>
        </Animated.View>
      </View>
      <Text style={[styles.product, { bottom: Math.max(28, insets.bottom + 22) }]}>沐禾</Text>
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, zIndex: 1000, elevation: 1000, backgroundColor: '#DDF2F4' },
  block: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  slogan: { textAlign: 'center' },
  product: {
    ...homeTextStyle,
    position: 'absolute',
    left: 0,
    right: 0,
    textAlign: 'center',
    fontSize: 13,
    color: '#5B697D',
    letterSpacing: 3,
  },
})
