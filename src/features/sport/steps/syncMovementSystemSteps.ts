import { CODES } from '#/core/backend/commands/codes'
import type { LifestyleApi } from '#/core/session/lifestyle'
import { isRecord, isWhole } from '#/core/read/fields'
import { beijingDate } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'
import type { SystemStepsSample } from '#/platform/steps/StepSource'

import { readSystemSteps } from './systemSteps'

const MAX_CLOCK_DIFFERENCE_MS = 600_000
const MAX_STEPS = 200_000

interface StepSyncOptions {
  allowPrompt?: boolean
  /** Asked after every wait: whether anybody still wants the steps. */
  visible?: () => boolean
  counterOnly?: boolean
  onSample?: (sample: SystemStepsSample) => void
}

const asRecord = (reply: unknown) => (isRecord(reply) ? reply : {})

/**
 * Reads the steps between two reads of the movement home, so that what was counted around midnight is never booked on
 * the wrong day, and uploads them when they add to the server's count.
 */
export const syncMovementSystemSteps = async (
  request: LifestyleApi['request'],
  { allowPrompt = true, visible = () => true, counterOnly = false, onSample }: StepSyncOptions = {},
): Promise<Record<string, unknown>> => {
  const whileVisible = async <T>(step: Promise<T>) => {
    const result = await step
    if (!visible()) throw new Error('运动页面已关闭')
    return result
  }

  const before = asRecord(await whileVisible(request(CODES.movementHome)))
  const sample = await whileVisible(readSystemSteps(String(before.businessDate), allowPrompt, counterOnly))
  const home = asRecord(await request(CODES.movementHome))

  const sampledAt = parseInstant(sample.sampledAt)
  // Written so that a time which is none fails too.
  if (!(Math.abs(sampledAt - parseInstant(home.serverTime, '+08:00')) <= MAX_CLOCK_DIFFERENCE_MS)) {
    throw new Error('系统采样时间与服务端时间不一致或已过期，请开启手机自动日期与时间后重新同步。')
  }
  const days = [home.businessDate, sample.date, beijingDate(sampledAt)]
  if (days.some(day => day !== before.businessDate)) throw new Error('业务日期已变化，请重新同步今日步数。')
  const { date, steps, source } = sample
  if (!isWhole(steps, 0, MAX_STEPS)) throw new Error('系统返回的步数数据暂时无法使用，请稍后重试。')
  onSample?.(sample)

  if (!allowPrompt && steps <= Number(home.steps)) return home
  if (!visible()) throw new Error('运动页面已关闭')
  return asRecord(await request(CODES.reportSteps, { date, steps, source, sampledAt: sample.sampledAt }))
}
