/*
 * Reads the data of the race panels and publishes it through the link, together with a loading
 * flag and an error text per panel. Every public loader ends in `load`, which starts a run for its
 * panel and publishes the outcome only while the link's mark is alive and the run is not stale.
 * Records grow page by page; the other panels are replaced as a whole.
 */
import { Runs } from '#/core/async/Runs'
import { maintenanceMessage } from '#/core/backend/errors'

import type { RecordsMode } from '../protocol/history'
import type { PanelData, PanelKey } from './DfjcSessionState'
import type { RaceLink } from './RaceLink'

const FAILED = '暂时无法获取数据，请重试'

/** Loads what the live panel shows; of several loads of one panel only the last counts. */
export class RacePanels {
  private readonly loads = { records: new Runs(), recent: new Runs(), trends: new Runs(), history: new Runs() }

  constructor(private readonly link: RaceLink) {}

  private async load<Key extends PanelKey>(key: Key, read: () => Promise<PanelData[Key]>) {
    const { link } = this
    const run = this.loads[key].start()
    const isAlive = link.mark()
    if (!isAlive()) return
    // The flags are read anew at each call, so what other panels changed during the read is kept.
    const tell = (loading: boolean, error: string, data?: Partial<PanelData>) => {
      const { panelLoading, panelError } = link.getSnapshot()
      link.publish({
        ...data,
        panelLoading: { ...panelLoading, [key]: loading },
        panelError: { ...panelError, [key]: error },
      })
    }
    tell(true, '')
    try {
      const data = await read()
      if (isAlive() && !run.stale) tell(false, '', { [key]: data })
    } catch (failure) {
      if (isAlive() && !run.stale) tell(false, maintenanceMessage(failure) ?? FAILED)
    }
  }

  loadRecords = async (mode: RecordsMode = 'all', cursor?: string | null) => {
    const { recordMode, records, panelLoading } = this.link.getSnapshot()
    // A cursor counts only if it ends the held list of the same mode and no records are loading.
    // Asking twice for the next page therefore can't append it twice.
    if (cursor && (cursor !== records?.nextCursor || mode !== recordMode || panelLoading.records)) return
    if (mode !== recordMode) this.link.publish({ recordMode: mode, records: null })
    // With ten entries held, a further page of ten gives twenty; without a cursor the page
    // replaces the list.
    const before = cursor ? records : null
    await this.load('records', async () => {
      const page = await this.link.options.api.getDfjcRecords({ mode, cursor, pageSize: 10 })
      return before ? { ...page, entries: [...before.entries, ...page.entries] } : page
    })
  }

  loadRecent = () => this.load('recent', this.link.options.api.getDfjcRecent)
  loadTrends = () => this.load('trends', this.link.options.api.getDfjcTrend)

  loadHistory = async (roundId: string) => {
    // The same race stays in view while it is read again.
    if (this.link.getSnapshot().history?.round?.roundId !== roundId) this.link.publish({ history: null })
    await this.load('history', () => this.link.options.api.getDfjcState(roundId))
  }

  /**
   * No cursor is passed, so a list grown over several pages shrinks to its first page again.
   */
  reloadRecords = () => this.loadRecords(this.link.getSnapshot().recordMode)

  /** Whatever has been shown before. */
  reloadHeld() {
    const { trends, recent, records } = this.link.getSnapshot()
    if (trends) void this.loadTrends()
    if (recent) void this.loadRecent()
    if (records) void this.reloadRecords()
  }
}
