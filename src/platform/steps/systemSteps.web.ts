import { deviceClock } from '../clock'
import type { StepSource, SystemStepsSample, SystemStepsStatus } from './StepSource'

/** Where whoever plays the walker leaves the day's steps: `{ date, steps, status? }`. */
const WALK = 'muhe.steps'

interface Walk {
  date: string
  steps: number
  status?: SystemStepsStatus
}

const readWalk = (): Walk | null => {
  try {
    return JSON.parse(window.localStorage.getItem(WALK) ?? 'null') as Walk | null
  } catch {
    // A browser that keeps nothing, or a text that is no walk: nobody is walking here.
    return null
  }
}

const status = async (): Promise<SystemStepsStatus> => {
  const walk = readWalk()
  return walk ? (walk.status ?? 'ready') : 'unavailable'
}

const readFrom = (source: SystemStepsSample['source']) => async (date: string) => {
  const walk = readWalk()
  const steps = walk?.date === date ? walk.steps : 0
  return { date, steps, source, sampledAt: new Date(deviceClock.now()).toISOString() }
}

// A page that shows the app in a frame may play the walker; after each walk it is as if the user came back to the app.
window.addEventListener?.('message', ({ source, data }: MessageEvent<{ muheSteps?: Walk } | null>) => {
  if (source !== window.parent || source === window || !data?.muheSteps) return
  window.localStorage.setItem(WALK, JSON.stringify(data.muheSteps))
  document.dispatchEvent(new Event('visibilitychange'))
})

/** A browser counts no steps: it reads those that were left for it. */
export const systemSteps: StepSource | null = {
  getStatus: status,
  requestAccess: async () => {
    const walk = readWalk()
    if (walk?.status?.endsWith('permission-required')) {
      window.localStorage.setItem(WALK, JSON.stringify({ ...walk, status: 'ready' }))
    }
    return status()
  },
  readTodayIfAuthorized: readFrom('ANDROID_HEALTH'),
  readCounterIfAuthorized: readFrom('ANDROID_SENSOR'),
}
