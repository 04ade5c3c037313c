import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { FigureStage } from '#/games/kit/stage/FigureStage'

import { EscapeScene, type EscapeStageInputs } from './EscapeScene'

/** Above everything but the dialogs while the warning is up, else under the names. */
const LEVEL = 20
const WARNING_LEVEL = 81

/** All figures of the scene. They move by themselves; a change of the inputs only tells them where to. */
export const SpineRuntimeStage = (inputs: EscapeStageInputs) => {
  const [scene] = useState(() => new EscapeScene())
  useEffect(() => scene.update(inputs))
  const { phase, pausedAt } = inputs.time
  return (
    <View style={[StyleSheet.absoluteFill, styles.stage, { zIndex: phase === 'warning' ? WARNING_LEVEL : LEVEL }]}>
      <FigureStage build={scene.build} tag="RiDedAziriSpine" isPaused={pausedAt !== null} retryTop={1820} />
    </View>
  )
}

const styles = StyleSheet.create({ stage: { pointerEvents: 'box-none' } })
