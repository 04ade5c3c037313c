import type { DfjcRecent, DfjcRecordsPage, DfjcTrend, RecordsMode } from '../protocol/history'
import type { DfjcBetInput } from '../protocol/orders'
import type { RaceAsset } from '../protocol/round'
import type { DfjcSettlement, DfjcSnapshot } from '../protocol/state'

/** What the live panel loads by itself. */
export interface PanelData {
  records: DfjcRecordsPage | null
  recent: DfjcRecent | null
  trends: DfjcTrend | null
  /** A race of the past, as it is looked at. */
  history: DfjcSnapshot | null
}
export type PanelKey = keyof PanelData

export interface DfjcSessionState extends PanelData {
  snapshot: DfjcSnapshot | null
  status: 'offline' | 'connecting' | 'ready' | 'error'
  /** Server time minus the phone's. */
  clockOffset: number
  /** Some bet's fate is not known yet. */
  pending: boolean
  /** The asset of a round's unconfirmed bets: it holds for the round before the server says so. */
  pendingAssets: Readonly<Record<string, RaceAsset>>
  /** A bet that the server never saw and that can still be made. */
  retryOrder: DfjcBetInput | null
  notice: string
  /** Tells a notice from the one before, also when it says the same. */
  noticeNo: number
  error: string
  /** How the round that is shown ended. */
  settlement: DfjcSettlement | null
  recordMode: RecordsMode
  panelError: Readonly<Record<PanelKey, string>>
  panelLoading: Readonly<Record<PanelKey, boolean>>
}

export const nothingLoading = { records: false, recent: false, trends: false, history: false }

export const initialState: DfjcSessionState = {
  snapshot: null,
  status: 'offline',
  clockOffset: 0,
  pending: false,
  pendingAssets: {},
  retryOrder: null,
  notice: '',
  noticeNo: 0,
  error: '',
  settlement: null,
  records: null,
  recordMode: 'all',
  recent: null,
  trends: null,
  history: null,
  panelError: { records: '', recent: '', trends: '', history: '' },
  panelLoading: nothingLoading,
}
