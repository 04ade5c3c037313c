import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { FigureStage } from '#/games/kit/stage/FigureStage'

import { EscapeScene, type EscapeStageInputs } from './EscapeScene'

/**
 * All figures of the scene. They move by themselves; a change of the inputs only tells them where to. The stage stays on
 * its level: a phone would take it out of the window for another one, and its surface would lose everything.
 */
export const SpineRuntimeStage = (inputs: EscapeStageInputs) => {
  const [scene] = useState(() => new EscapeScene())
  useEffect(() => scene.update(inputs))
  return (
    <View style={[StyleSheet.absoluteFill, styles.stage]}>
      <FigureStage build={scene.build} tag="RiDedAziriSpine" isPaused={inputs.time.pausedAt !== null} retryTop={1820} />
    </View>
  )
}

const styles = StyleSheet.create({ stage: { zIndex: 20, pointerEvents: 'box-none' } })
