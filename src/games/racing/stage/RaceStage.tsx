/*
 * Loads the race's art once, builds a presentation from it and the current props, and mounts that
 * in a Stage inside a labelled box. A new size or inset builds a new presentation, while a change
 * in the race itself goes to the existing one through setState. Readiness is told as false on
 * mount, unmount and failure, and as true once the runtime is ready for the round now shown.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { appState } from '#/platform/appState'

import { Stage } from '../runtime/Stage'
import type { RacingResources } from './raceNodes'
import { createRacingPresentation, epochOf, type RacingPresentation } from './racingPresentation'
import { loadRacingResources } from './racingResources'
import { DESIGN_WIDTH, type RacingStageState } from './raceTrack'

const FAILURE = '赛场画面加载失败，请重试。若持续失败，请更新安装包后再试。'
const STATES = { BETTING: '正在等待发车', RACING: '正在比赛', SETTLED: '已完成比赛' }

export interface RaceStageProps extends RacingStageState {
  width: number
  height: number
  /** Server time minus the phone's. */
  clockOffset: number
  active: boolean
  /** What the screen covers above and below. */
  topInset?: number
  bottomInset?: number
  onFailure: (message: string) => void
  onReadyChange?: (isReady: boolean) => void
}

/** The race as it is to be seen now. It does not try again by itself: a new stage does. */
export const RaceStage = (props: RaceStageProps) => {
  const { width, height, active, clockOffset, topInset = 0, bottomInset = 0 } = props
  const { phase, roundId, raceStartAt, raceDurationMs, reducedMotion, serverPlan, finishOrder } = props
  const [resources, setResources] = useState<RacingResources | null>(null)
  const [presentation, setPresentation] = useState<RacingPresentation | null>(null)
  // A ref, so that the clock handed to the presentation reads the newest offset without the
  // presentation being built again.
  const offset = useRef(clockOffset)

  const tellReady = useEffectEvent((isReady: boolean) => props.onReadyChange?.(isReady))
  const fail = () => {
    props.onReadyChange?.(false)
    props.onFailure(FAILURE)
  }
  const tellFailure = useEffectEvent(fail)

  useEffect(() => {
    // Keeps a load that ends after unmount from setting state or reporting a failure.
    let isMounted = true
    tellReady(false)
    loadRacingResources().then(
      loaded => void (isMounted && setResources(loaded)),
      () => void (isMounted && tellFailure()),
    )
    return () => {
      isMounted = false
    }
  }, [])
  useEffect(() => () => tellReady(false), [])

  // Design units per unit of screen width: a width of 360 gives 3, so a height of 800 becomes
  // 2400. The lower bound of 1 avoids dividing by zero.
  const units = DESIGN_WIDTH / Math.max(1, width)
  const designHeight = Math.max(1, height) * units
  const top = Math.max(0, topInset) * units
  const bottom = Math.max(0, bottomInset) * units

  const present = useEffectEvent((loaded: RacingResources) => {
    try {
      const now = () => Date.now() + offset.current
      setPresentation(createRacingPresentation(loaded, designHeight, props, now, { top, bottom }))
    } catch {
      setPresentation(null)
      fail()
    }
  })
  useEffect(() => {
    if (resources) present(resources)
  }, [resources, designHeight, top, bottom])

  // Joined to a string so that a new array with the same order does not run the effect below
  // again.
  const order = finishOrder.join(',')
  const follow = useEffectEvent((shown: RacingPresentation) => {
    // Must come before setState, which sends a packet stamped with the time this offset gives.
    offset.current = clockOffset
    try {
      shown.setState(props)
    } catch {
      fail()
    }
  })
  useEffect(() => {
    if (presentation) follow(presentation)
  }, [presentation, phase, roundId, raceStartAt, raceDurationMs, reducedMotion, serverPlan, clockOffset, order])

  // On becoming active, and on each return of the app to the foreground, the runtime gets the
  // present time again.
  useEffect(() => {
    if (!active || !presentation) return
    presentation.synchronize()
    return appState.subscribe(state => void (state === 'active' && presentation.synchronize()))
  }, [active, presentation])

  // A ready report counts only when its epoch is that of the current round, so a late one for the
  // round before is ignored.
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`十辆赛车${STATES[phase]}`}
      style={[styles.box, { width, height }]}
    >
      {presentation ? (
        <Stage
          scene={presentation.scene}
          source={presentation.source}
          active={active}
          paused={!active}
          onFailure={fail}
          onReadyChange={isReady => void (!isReady && props.onReadyChange?.(false))}
          onRuntimeReady={({ ready, epoch }) =>
            void (ready && epoch === epochOf(roundId) && props.onReadyChange?.(true))
          }
        />
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({ box: { overflow: 'hidden', backgroundColor: '#344E73', pointerEvents: 'none' } })
