import { type TradePasswordStatus, validTradePassword } from '#/core/session/tradePasswordProtocol'

export type PanelMode = 'pay' | 'menu' | 'setup' | 'change' | 'reset'

export interface PanelFields {
  password: string
  confirmation: string
  currentPassword: string
  smsCode: string
}

export const emptyFields: PanelFields = { password: '', confirmation: '', currentPassword: '', smsCode: '' }

export interface PanelState extends PanelFields {
  status: TradePasswordStatus | null
  mode: PanelMode
  loading: boolean
  busy: boolean
  error: string
  notice: string
  /** How long until another SMS code may be asked for. */
  resendSeconds: number
}

export const isLocked = ({ status }: PanelState) => status?.lockedUntil != null

export const needsConfirmation = ({ mode }: PanelState) => mode === 'setup' || mode === 'change' || mode === 'reset'

export const canSubmit = (state: PanelState) =>
  state.status !== null &&
  !state.busy &&
  !state.loading &&
  validTradePassword(state.password) &&
  (!needsConfirmation(state) || validTradePassword(state.confirmation)) &&
  (state.mode !== 'change' || validTradePassword(state.currentPassword)) &&
  // A reset lifts the lock, so it is the one thing that a locked password allows.
  (state.mode === 'reset' ? /^[0-9]{4,8}$/.test(state.smsCode) : !isLocked(state))
