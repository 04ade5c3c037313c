import { isTribeAction, type TribeAction, type TribeActionField } from './actions'
import { normalizeMarketUnitPrice, normalizeTribeAmount } from './amounts'
import type { TribeFailure } from './failures'

type Field = TribeActionField | 'configVersion'

/** What a screen asks for. */
export interface TribeOperationInput extends Partial<Record<TribeActionField, string>> {
  action: TribeAction
  configVersion?: number
  /** A purchase names its amount in fire crystals; older clients named gems. */
  fireTradeAmountUnit?: 'FIRE_CRYSTAL'
  /** A claim takes the workshop's hides only; older clients took the camp's too. */
  claimMode?: 'SEPARATE'
}

type Checked = Pick<TribeOperationInput, 'action' | TribeActionField>

/** What is sent. The request id makes it safe to send again. */
export interface TribeOperation extends Checked {
  requestId: string
  configVersion?: number
}

export class TribeOperationError extends Error {
  override readonly name = 'TribeOperationError'

  constructor(
    readonly code: string,
    message: string,
    readonly failure: TribeFailure | null = null,
  ) {
    super(message)
  }
}

const invalid = (message: string): never => {
  throw new TribeOperationError('INVALID_INPUT', message)
}

export const UNIT_OUTDATED = '购买方式待更新，请刷新'
export const MODE_OUTDATED = '领取方式待更新，请刷新'

export const isListingId = (value: unknown) =>
  typeof value === 'string' && /^\d{1,128}$/.test(value) && /[1-9]/.test(value)

/** The amount as it is sent; a failure keeps the text that tells the user what to change. */
const normalized = (normalize: (typed: unknown) => string, typed: unknown) => {
  try {
    return normalize(typed)
  } catch (failure) {
    return invalid(failure instanceof Error ? failure.message : '交易参数无效')
  }
}

export const validateTribeOperationInput = (input: TribeOperationInput): Checked => {
  const { action, fireTradeAmountUnit: unit, claimMode, listingId, cardId, amount } = input
  if (!isTribeAction(action)) return invalid('不支持的部落操作')
  /** A field that is null is present. */
  const refuse = (message: string, ...names: Field[]) => {
    if (names.some(name => input[name] !== undefined)) invalid(message)
  }
  if (unit !== undefined && (action !== 'BUY_FIRE' || unit !== 'FIRE_CRYSTAL')) invalid(UNIT_OUTDATED)
  if (claimMode !== undefined && (action !== 'CLAIM_HIDE' || claimMode !== 'SEPARATE')) invalid(MODE_OUTDATED)
  const isTrade = action === 'LIST' || action === 'BUY'
  if ((action === 'BUY' || action === 'CANCEL') && !isListingId(listingId)) invalid('挂单编号无效，请刷新列表')

  if (action === 'CANCEL') {
    refuse('撤单参数无效，请重新确认', 'quantity', 'unitPrice', 'configVersion', 'amount', 'cardId')
    return { action, listingId }
  }
  if (isTrade) {
    refuse('交易参数无效，请重新确认', 'amount', 'cardId')
    if (action === 'LIST') refuse('交易参数无效，请重新确认', 'listingId')
    const quantity = normalized(normalizeTribeAmount, input.quantity)
    const unitPrice = normalized(normalizeMarketUnitPrice, input.unitPrice)
    return { action, ...(action === 'BUY' && { listingId }), quantity, unitPrice }
  }
  refuse('操作参数无效，请重新确认', 'listingId', 'quantity', 'unitPrice')
  switch (action) {
    case 'ACTIVATE': {
      const isCard = typeof cardId === 'string' && cardId.trim() !== '' && cardId.length <= 128
      if (!isCard || amount !== undefined) invalid('卡片信息无效，请刷新卡片列表')
      return { action, cardId }
    }
    case 'BUY_FIRE':
    case 'SELL_FIRE':
    case 'BUY_HIDE':
    case 'SELL_HIDE':
      if (cardId !== undefined || typeof amount !== 'string') invalid('兑换数量无效')
      return { action, amount: normalized(normalizeTribeAmount, amount) }
    default:
      refuse('操作参数无效，请重新确认', 'amount', 'cardId')
      return { action }
  }
}
