import { useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { type AmountText, formatGameCurrency } from '#/core/backend/walletAmounts'
import { vodOwnMarkerLeft } from '#/games/kit/canvas/canvasFit'
import { formatAmount, vodAssetNames } from '#/games/kit/gameAssets'
import { deviceClock } from '#/platform/clock'

import { SceneText } from '#/games/kit/widgets/SceneText'
import type { BetAsset } from '../model/readers'
import type { Point } from '../model/rooms'
import { routeProgressStops } from '../model/routes'
import { isRevealing, type PhaseTime } from '../model/timeline'
import type { OwnFigure } from '../stage/EscapeScene'
import { alongRoute } from './alongRoute'
import { useHitFade } from './useHitFade'
import { useNextMoment } from './useNextMoment'

/** The share of a walk that ends at the door, as the figure walks. */
const TO_DOOR = 0.85

const below = ([x, y]: Point): Point => [vodOwnMarkerLeft(x), y + 8]

export interface OwnMarkerProps {
  own: OwnFigure
  amount: AmountText
  asset: BetAsset
  ghostRoom: number
  time: PhaseTime
}

/** The user's stake, at the feet of their figure. */
export const OwnMarker = ({ own, amount, asset, ghostRoom, time }: OwnMarkerProps) => {
  const fade = useHitFade(time)
  const [progress] = useState(() => new Animated.Value(1))
  const travel = isRevealing(time.phase) ? null : own.travel
  const isWalking = useNextMoment(travel ? [travel.startMs + travel.durationMs] : []) < endOf(travel)
  const isPaused = time.pausedAt !== null
  useEffect(() => {
    const walked = travel ? (deviceClock.monotonic() - travel.startMs) / travel.durationMs : 1
    progress.setValue(Math.min(1, walked))
    if (!travel || isPaused || walked >= 1) return
    const duration = (1 - walked) * travel.durationMs
    const walk = Animated.timing(progress, {
      toValue: 1,
      duration,
      easing: Easing.linear,
      useNativeDriver: nativeAnimations,
    })
    walk.start()
    return () => walk.stop()
  }, [isPaused, progress, travel])

  const route = travel?.route ?? [own.target, own.target]
  const toDoor = routeProgressStops(route.slice(0, -1)).map(stop => stop * TO_DOOR)
  const transform = alongRoute(progress, route, below, [...toDoor, 1])
  const shown = formatGameCurrency(formatAmount(amount, 6), asset)
  return (
    <Animated.View
      accessible
      accessibilityLabel={`我的投入 ${shown} ${vodAssetNames[asset]}`}
      style={[styles.marker, { transform, opacity: own.roomIndex === ghostRoom ? fade : 1 }]}
    >
      <SceneText size={25} shadowed style={[styles.me, isWalking && styles.hidden]}>
        我
      </SceneText>
      <SceneText size={23} fits shadowed style={styles.amount}>
        {shown}
      </SceneText>
    </Animated.View>
  )
}

const endOf = (travel: OwnFigure['travel']) => (travel ? travel.startMs + travel.durationMs : -Infinity)

const styles = StyleSheet.create({
  marker: {
    position: 'absolute',
    left: 0,
    top: 0,
    width: 130,
    height: 40,
    zIndex: 38,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  me: { width: 34, height: 36, lineHeight: 36, textAlign: 'center', color: '#FFE344' },
  hidden: { opacity: 0 },
  amount: { flex: 1, height: 36, lineHeight: 36 },
})
