import { Animated, StyleSheet, View } from 'react-native'

import { SceneText } from '#/games/kit/widgets/SceneText'
import type { VodCrowdMember, VodSpectatorMember } from '../model/figures'
import { JOIN_TRAVEL_DURATION_MS, type PhaseTime } from '../model/timeline'
import { useHitFade } from './useHitFade'
import { useNextMoment } from './useNextMoment'

const NAMELESS = ['小星', '青柠', '永夜', '月兔', '团子', '阿柒', '寒*', '用*', '圆仔', '白羽']

const arrivalOf = ({ entranceStartedAtMs }: VodCrowdMember) =>
  entranceStartedAtMs === undefined ? -Infinity : entranceStartedAtMs + JOIN_TRAVEL_DURATION_MS

/** A component of its own, so that a newcomer draws one name and not all. */
const CrowdName = ({ name, x, y }: { name: string | undefined; x: number; y: number }) => (
  <View style={[styles.crowd, { left: x - 36, top: y - 112 }]}>
    <SceneText size={14} shadowed numberOfLines={1} style={styles.name}>
      {name}
    </SceneText>
  </View>
)

const CrowdNames = ({ members }: { members: readonly VodCrowdMember[] }) =>
  members.map(({ id, name, globalIndex, target: [x, y] }) => (
    <CrowdName key={id} name={name || NAMELESS[globalIndex % NAMELESS.length]} x={x} y={y} />
  ))

/** Names over those who stand; whoever still walks has none. Those in the hunted room go with their figures. */
export const CrowdLayer = ({
  members,
  ghostRoom,
  time,
}: {
  members: readonly VodCrowdMember[]
  ghostRoom: number
  time: PhaseTime
}) => {
  const opacity = useHitFade(time)
  const now = useNextMoment(members.map(arrivalOf))
  const standing = members.filter(member => !member.transientOnly && arrivalOf(member) <= now)
  return (
    <View
      // They would lie over the warning's banner.
      style={[StyleSheet.absoluteFill, styles.layer, time.phase === 'warning' && styles.unseen]}
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    >
      <CrowdNames members={standing.filter(({ roomIndex }) => roomIndex !== ghostRoom)} />
      <Animated.View style={{ opacity }}>
        <CrowdNames members={standing.filter(({ roomIndex }) => roomIndex === ghostRoom)} />
      </Animated.View>
    </View>
  )
}

export const SpectatorNameLayer = ({ spectators }: { spectators: readonly VodSpectatorMember[] }) => (
  <View style={[StyleSheet.absoluteFill, styles.layer]} aria-hidden importantForAccessibility="no-hide-descendants">
    {spectators.map(({ id, name, position: [x, y] }) => (
      <View key={id} style={[styles.spectator, { left: x - 48, top: y - 119 }]}>
        <SceneText size={17} fits minimumFontScale={0.75} shadowed style={styles.spectatorName}>
          {name}
        </SceneText>
      </View>
    ))}
  </View>
)

const styles = StyleSheet.create({
  layer: { zIndex: 22, pointerEvents: 'none' },
  unseen: { opacity: 0 },
  crowd: { position: 'absolute', width: 72, height: 24, alignItems: 'center' },
  name: { width: 72, textAlign: 'center' },
  spectator: { position: 'absolute', width: 96, height: 30, alignItems: 'center' },
  spectatorName: { width: 96, lineHeight: 24, textAlign: 'center' },
})
