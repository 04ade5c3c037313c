/*
 * Wraps the phone's step module, which may be absent or lack some of its methods, behind four
 * functions. Calls go through `translated`, which turns a failure into one with the same code and
 * a text for the user. Status and sample reads also pass through `answered`, which gives up after
 * 20 seconds.
 */
import { Linking } from 'react-native'

import { codedError, errorCode } from '#/core/journal/codedError'
import { deviceClock, type Timer } from '#/platform/clock'
import type { StepSource, SystemStepsSample, SystemStepsStatus } from '#/platform/steps/StepSource'
import { systemSteps } from '#/platform/steps/systemSteps'

const UNREADABLE = '系统步数暂时无法读取，请检查健康权限并稍后重试。'

const failureTexts = new Map([
  ['ERR_STEPS_PERMISSION', '未获得健康连接步数权限。可在系统设置中允许沐禾读取步数，返回运动页后会自动同步。'],
  [
    'ERR_STEPS_PROVIDER',
    '请先安装或更新 Health Connect（健康连接），连接手机健康应用并允许写入步数，再返回同步。Android 14 及以上可在系统设置中搜索 Health Connect。',
  ],
  ['ERR_STEPS_SENSOR_PERMISSION', '手机计步需要“身体活动”或“运动健身”权限，授权后会自动同步。'],
  [
    'ERR_STEPS_COUNTER_OPTION',
    '健康连接未能提供今日步数。可在运动页点“用手机计步”，或在系统设置中检查健康连接的步数授权与数据来源。',
  ],
  ['ERR_STEPS_SENSOR_BASELINE', '已开启手机计步。从本次记录起累计，携带手机走一段路后，步数会在运动页自动更新。'],
  ['ERR_STEPS_SENSOR_NO_DATA', '计步器暂未返回读数。请携带手机走一段路，步数会在运动页自动更新。'],
  ['ERR_STEPS_UNAVAILABLE', '此设备暂不支持读取系统步数，请使用支持运动计步的手机。已同步的记录仍会保留。'],
  ['ERR_STEPS_DATE', '手机日期与服务端业务日期不一致，或已跨过零点。请开启手机自动日期与时间，再重试同步。'],
  ['ERR_STEPS_NO_DATA', '系统暂未提供今日步数。请确认健康应用已向 Health Connect 同步步数，然后稍后重试。'],
  ['ERR_STEPS_BUSY', '系统授权或步数同步正在进行，请完成后再试。'],
  ['ERR_STEPS_READ', UNREADABLE],
])

// The module itself gives up sooner, and its answer says more.
const ANSWER_LIMIT_MS = 20_000

/** Every failure has a text for the user and the module's code; its own words are for programmers. */
const translated = async <T>(call: () => Promise<T>): Promise<T> => {
  try {
    // The `await` matters: a promise returned as it is would reject outside this `try` and keep
    // its native text.
    return await call()
  } catch (failure) {
    const code = errorCode(failure)
    throw codedError(code, failureTexts.get(code) ?? UNREADABLE)
  }
}

/**
 * The loser of the race is ignored, not cancelled. An absent module or method gives undefined,
 * which wins at once and is left to the caller.
 */
const answered = async <T>(answer: Promise<T> | undefined) => {
  let timer: Timer | undefined
  const silence = new Promise<never>((_, reject) => {
    timer = deviceClock.setTimeout(() => reject(codedError('ERR_STEPS_READ', UNREADABLE)), ANSWER_LIMIT_MS)
  })
  return Promise.race([answer, silence]).finally(() => deviceClock.clear(timer))
}

export const getSystemStepsStatus = (): Promise<SystemStepsStatus> =>
  translated(async () => (await answered(systemSteps?.getStatus())) ?? 'unavailable')

/**
 * The question itself has no time limit, so the user may take longer than 20 seconds over it.
 * Without a module or this method the plain status is the answer.
 */
export const requestSystemStepsAccess = (automatic: boolean, counter = false): Promise<SystemStepsStatus> =>
  translated(async () => systemSteps?.requestAccess?.(automatic, counter) ?? getSystemStepsStatus())

export const openSystemStepsSettings = (counter = false): Promise<void> =>
  translated(async () => systemSteps?.openPermissionSettings?.(counter) ?? Linking.openSettings())

/**
 * Prompting and source choose one of four optional methods; a missing one yields undefined, which
 * `readSystemSteps` treats as no sample.
 */
const read = (source: StepSource, date: string, allowPrompt: boolean, counterOnly: boolean) => {
  if (counterOnly) return allowPrompt ? source.readTodayFromCounter?.(date) : source.readCounterIfAuthorized?.(date)
  return allowPrompt ? source.readToday?.(date) : source.readTodayIfAuthorized?.(date)
}

/** The steps of the business day. */
export const readSystemSteps = async (
  date: string,
  allowPrompt = true,
  counterOnly = false,
): Promise<SystemStepsSample> => {
  const source = systemSteps
  if (!source) throw new Error('当前安装包未包含系统计步组件，请安装支持计步的新版本后重试。')
  // Checks the form only. A home without a business day arrives here as the word "undefined" and
  // stops before the phone is asked.
  if (!/^\d{4}-\d{2}-\d{2}$/.test(date)) throw new Error('暂未取得有效的业务日期，请刷新后重试。')
  return translated(async () => {
    const sample = await answered(read(source, date, allowPrompt, counterOnly))
    const isFromCounter = sample?.source === 'ANDROID_SENSOR'
    // The counter's sample is always accepted, the health source's only if `counterOnly` is false.
    // Any other source fails.
    if (!sample || !(isFromCounter || (!counterOnly && sample.source === 'ANDROID_HEALTH'))) {
      // These words don't reach the user: `translated` replaces them with the general text.
      throw new Error('No sample from the wanted source')
    }
    return sample
  })
}
