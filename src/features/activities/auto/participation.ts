import { codedError } from '#/core/journal/codedError'
import type { AppPath } from '#/ui/appPaths'
import { displayDate } from '#/ui/text/displayDate'

import type { AutoProduct, AutoStatus, StartInput } from './protocol'

interface StateText {
  readonly title: string
  readonly description: string
  /** What the user can do about it; absent when there is nothing. */
  readonly action?: string
}

const RESUME = '恢复自动参与'

const stateTexts: Record<AutoStatus, StateText> = {
  NOT_STARTED: { title: '尚未启动', description: '确认规则后，可启动本款自动参与。', action: '开启自动参与' },
  RUNNING: {
    title: '自动参与中',
    description: '系统正在逐次扣款和结算，离开页面后仍继续。',
    action: '暂停自动参与',
  },
  STOPPED: {
    title: '已暂停',
    description: '恢复后接着累计次数参与，不会重新获得首次必中。',
    action: RESUME,
  },
  INSUFFICIENT_BALANCE: {
    title: '糖果不足，已暂停',
    description: '本次未消耗次数。补足糖果后请手动恢复，购物券不能抵扣。',
    action: RESUME,
  },
  PRODUCT_DISABLED: { title: '商品暂未开放', description: '等待重新开放后查看规则并确认恢复。' },
  CONFIG_CHANGED: {
    title: '规则已更新，已暂停',
    description: '请查看本页最新规则，再重新确认持续自动扣费。',
    action: '确认新规则并恢复',
  },
  ACCOUNT_UNAVAILABLE: { title: '账号暂不可参与', description: '账号恢复可用后，请手动恢复。', action: RESUME },
}

const reopened: StateText = {
  title: '商品已重新开放',
  description: '请查看最新规则并确认恢复，累计次数保持不变。',
  action: '确认规则并恢复',
}
const doneForToday: StateText = {
  title: '自动参与中 · 今日已完成',
  description: '次日 00:00 后继续，离线也会自动参与。',
  action: '暂停自动参与',
}

export const isRunning = ({ myProgress }: AutoProduct) => myProgress.status === 'RUNNING'

export const stateText = (product: AutoProduct): StateText => {
  const { status, todayRemaining } = product.myProgress
  if (status === 'RUNNING' && todayRemaining === 0) return doneForToday
  if (status === 'PRODUCT_DISABLED' && product.enabled) return reopened
  return stateTexts[status]
}

export const nextParticipation = ({ myProgress: { status, nextRunAt } }: AutoProduct) => {
  if (status === 'RUNNING') return nextRunAt ? `${displayDate(nextRunAt)} 后` : '等待系统安排'
  return status === 'NOT_STARTED' ? '开启后开始参与' : '恢复后继续参与'
}

/** Refuses to start by rules that are no longer those which the user has read. */
export const startInput = (current: AutoProduct, confirmed: AutoProduct): StartInput => {
  if (current.id !== confirmed.id || current.version !== confirmed.version) {
    throw codedError('CONFLICT', '规则已更新，请查看最新规则后重新确认。')
  }
  if (!current.enabled) throw codedError('INVALID_ARGUMENT', '商品暂未开放，请稍后再试。')
  if (isRunning(current)) throw codedError('ALREADY_RUNNING', '当前已在自动参与，请刷新进度。')
  return { productId: confirmed.id, expectedVersion: confirmed.version }
}

export const autoDetailPath = (productId: string): AppPath =>
  `/ai-auto-detail?productId=${encodeURIComponent(productId)}`

export const AUTO_TASKS_PATH = '/ai-auto-tasks'

export const autoRecordsPath = (productId?: string): AppPath =>
  productId ? `/ai-auto-records?productId=${encodeURIComponent(productId)}` : '/ai-auto-records'
