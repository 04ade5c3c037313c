/** What a tribe action names besides itself. */
export type TribeActionField = 'cardId' | 'amount' | 'quantity' | 'unitPrice' | 'listingId'

const command = (code: string, ...fields: TribeActionField[]) => ({ code, fields })

/** The command of each action, and the fields that it sends in this order. */
export const TRIBE_ACTION_COMMANDS = {
  ACTIVATE: command('100067', 'cardId'),
  TOTEM_UPGRADE: command('100068'),
  WORKSHOP_UPGRADE: command('100069'),
  CLAIM_HIDE: command('100070'),
  CLAIM_CAMP: command('100083'),
  BUY_FIRE: command('100071', 'amount'),
  SELL_FIRE: command('100072', 'amount'),
  BUY_HIDE: command('100073', 'amount'),
  SELL_HIDE: command('100074', 'amount'),
  LIST: command('100080', 'quantity', 'unitPrice'),
  BUY: command('100081', 'quantity', 'unitPrice', 'listingId'),
  CANCEL: command('100082', 'listingId'),
} as const satisfies Record<string, ReturnType<typeof command>>

export type TribeAction = keyof typeof TRIBE_ACTION_COMMANDS

export const isTribeAction = (value: unknown): value is TribeAction =>
  typeof value === 'string' && Object.hasOwn(TRIBE_ACTION_COMMANDS, value)
