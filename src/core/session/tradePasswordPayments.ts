const CANCELLED = 'TRADE_PASSWORD_CANCELLED'

/** The user closed the confirmation, or another session began; screens show nothing for it. */
export const tradePasswordCancelled = (): Error & { code: string } =>
  Object.assign(new Error('已取消交易验证'), { code: CANCELLED })

export const isTradePasswordCancelled = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && 'code' in value && value.code === CANCELLED
