import type { Animated } from 'react-native'

import type { Point } from '../model/rooms'
import { routeProgressStops, type VodRoute } from '../model/routes'

/** Moves a view along the points while the progress runs from 0 to 1; `place` tells where the view lies at a point. */
export const alongRoute = (
  progress: Animated.Value,
  route: VodRoute,
  place: (point: Point) => Point,
  stops = routeProgressStops(route),
) => {
  const places = route.map(place)
  const axis = (at: 0 | 1) =>
    progress.interpolate({ inputRange: stops, outputRange: places.map(point => point[at]), extrapolate: 'clamp' })
  return [{ translateX: axis(0) }, { translateY: axis(1) }]
}
