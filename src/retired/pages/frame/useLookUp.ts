import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { displayMessage } from '#/core/backend/errors'
import { useConnection } from './useConnection'

interface State<Row> {
  busy: boolean
  /** None before the first search and after a change of what is looked for. */
  found: readonly Row[] | null
  error: string | null
}

class LookUp<Row> extends Store<State<Row>> {
  private readonly runs = new Runs()

  constructor() {
    super({ busy: false, found: null, error: null })
  }

  /** What was typed has changed: an answer on its way belongs to the old text. */
  forget = () => {
    this.runs.cancel()
    this.set({ busy: false, found: null, error: null })
  }

  refuse = (error: string) => this.set({ error })

  run = async (find: () => Promise<readonly Row[]>) => {
    if (this.state.busy) return
    const run = this.runs.start()
    this.set({ busy: true, found: null, error: null })
    try {
      const found = await find()
      if (!run.stale) this.set({ busy: false, found })
    } catch (failure) {
      if (!run.stale) this.set({ busy: false, error: displayMessage(failure) })
    }
  }
}

/** A search that the user starts. */
export const useLookUp = <Row>(find: (asked: string) => Promise<readonly Row[]>) => {
  const [search] = useState(() => new LookUp<Row>())
  const state = useSyncExternalStore(search.subscribe, search.getSnapshot, search.getSnapshot)
  useEffect(() => search.forget, [search])
  const { forget, refuse } = search
  return { ...state, forget, refuse, lookUp: (asked: string) => search.run(() => find(asked)) }
}

/** Reads what a page shows, once for every time that the connection comes back; `retry` is for the user. */
export const useSync = (read: () => Promise<unknown>) => {
  const { ready, lost, reconnect } = useConnection()
  const { busy, error, lookUp } = useLookUp(async () => {
    await read()
    return []
  })
  const start = useEffectEvent(() => void lookUp(''))
  useEffect(() => {
    if (ready) start()
  }, [ready])
  return { ready, lost, busy, error, retry: ready ? () => void lookUp('') : reconnect }
}
