/*
 * Turns modes, bet choices and finishing orders into short Chinese text for display.
 */
import { MODE_LABELS } from '../labels'
import type { RecordsMode } from '../protocol/history'
import type { DfjcSelection } from '../protocol/options'

const sides = { small: '小', big: '大', odd: '单', even: '双' }

/**
 * `all` and `not-champion` get their text here; other modes are looked up in `MODE_LABELS`.
 */
export const modeLabel = (mode: RecordsMode) =>
  mode === 'all' ? '全部' : mode === 'not-champion' ? '历史 · 猜非冠军' : MODE_LABELS[mode]

/** A car or a side in few characters. */
export const choiceLabel = ({ runnerId, side }: DfjcSelection) =>
  runnerId !== null ? `${runnerId} 号` : side ? sides[side] : ''

export const orderText = (ranking: readonly number[]) => `完赛顺序\u3000${ranking.join(' › ')}`
