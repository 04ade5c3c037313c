/*
 * Shows the equipment that an opening brought, with its picture, rewards and first payout date, in
 * a dialog whose button leads on to the equipment. The amounts and the date are printed as they
 * were read, with no arithmetic here. The picture grows a little as it appears, unless the motion
 * setting holds it still.
 */
import { useEffect, useState } from 'react'
import { Animated, StyleSheet, Text } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { DialogPanel } from '#/ui/dialog/DialogCard'
import { DetailRow } from '#/ui/list/DetailRow'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { BoxImage } from '../BoxImage'
import type { BlindBoxEquipment } from '../protocol'
import { useMotionSetting } from '../stage/useMotionSetting'

const GROW_MS = 350

const ResultImage = ({ equipment }: { equipment: BlindBoxEquipment }) => {
  const reduced = useMotionSetting()
  const [scale] = useState(() => new Animated.Value(1))
  // Growth needs a plain `false`: under any other value the picture stands at full size from the
  // start.
  useEffect(() => {
    if (reduced !== false) return
    scale.setValue(0.88)
    const growth = Animated.timing(scale, { toValue: 1, duration: GROW_MS, useNativeDriver: nativeAnimations })
    growth.start()
    // Stopping leaves the value where it was, perhaps at 0.93, so the cleanup also puts it back to
    // 1. Otherwise a setting that changes midway would leave the picture small.
    return () => {
      growth.stop()
      scale.setValue(1)
    }
  }, [reduced, scale])
  return (
    <Animated.View style={{ transform: [{ scale }] }}>
      <BoxImage uri={equipment.imageUrl} zoneId={equipment.zoneId} quality={equipment.quality} style={styles.picture} />
    </Animated.View>
  )
}

export interface ResultPanelProps {
  equipment: BlindBoxEquipment
  onClose: () => void
  onView: () => void
}

/**
 * Closing and viewing are separate callbacks; the panel doesn't close itself when the button is
 * pressed.
 */
export const ResultPanel = ({ equipment, onClose, onView }: ResultPanelProps) => (
  <DialogPanel
    title="获得装备"
    scrimCloses={false}
    onClose={onClose}
    footer={<GoldButton compact flat label="查看装备" onPress={onView} />}
  >
    <ResultImage equipment={equipment} />
    <Text style={styles.name}>{equipment.name}</Text>
    <DetailRow asset="candy" label="20 期总产出（含成本）" value={equipment.totalReward} />
    <DetailRow asset="candy" label="每日基准" value={equipment.dailyReward} />
    <Text style={styles.note}>首次应发 · {equipment.firstRewardDate}</Text>
  </DialogPanel>
)

const styles = StyleSheet.create({
  picture: { width: '100%', height: 156 },
  name: {
    ...homeTitleStyle,
    marginTop: 8,
    marginBottom: 6,
    fontSize: 20,
    lineHeight: 28,
    color: glaze.plum,
    textAlign: 'center',
  },
  note: { ...homeTextStyle, marginTop: 4, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
})
