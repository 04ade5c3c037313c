import { createContext, use } from 'react'

export interface TradePasswordCredentials {
  tradePassword: string
}

export interface TradePassword {
  /**
   * Asks for the trade password and runs the operation with it, again for each new try after a wrong one. Fails with
   * code "TRADE_PASSWORD_CANCELLED" when the user closes the panel or the account changes.
   */
  confirmPayment<T>(summary: string, operation: (credentials: TradePasswordCredentials) => Promise<T>): Promise<T>
  openSettings(): void
}

export const TradePasswordContext = createContext<TradePassword | null>(null)

/** The trade password's panel; null outside its provider. */
export const useTradePassword = () => use(TradePasswordContext)
