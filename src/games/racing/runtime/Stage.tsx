/*
 * Checks once whether the runtime can draw skeletal figures, then either shows the scene or
 * reports a message through `onFailure` and draws nothing.
 */
import { useEffect, useEffectEvent, useState } from 'react'

import { halvaneGameGl } from './gameGlView'
import { NativeGameRuntimeStage, type NativeGameRuntimeStageProps } from './NativeGameRuntimeStage'

const NEEDS_SPINE = 2
const TOO_OLD = '当前安装包尚未支持运动会动画，请安装 Rirazav edod8 或更新的沐禾安装包。'

const drawsFigures = () => {
  try {
    // A missing module or version counts as 0 and so as unsupported.
    return Number(halvaneGameGl?.getCapabilities().supportsRuntimeSpineVersion ?? 0) >= NEEDS_SPINE
  } catch {
    return false
  }
}

/** Shows a scene with skeletal figures where the installed runtime can draw them. */
export const Stage = (props: NativeGameRuntimeStageProps) => {
  const [isSupported] = useState(drawsFigures)
  // Reads the newest `onFailure` without making the effect run again when that callback changes.
  const tellTooOld = useEffectEvent(() => props.onFailure?.(TOO_OLD))
  useEffect(() => {
    if (!isSupported) tellTooOld()
  }, [isSupported])
  // These two settings follow the spread, so they override the caller's.
  return isSupported ? <NativeGameRuntimeStage {...props} deferSourceUntilReady maxRecoveryAttempts={2} /> : null
}
