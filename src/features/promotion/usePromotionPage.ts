import { useState } from 'react'

import {
  isQueryBusy,
  type QueryDependency,
  useLifestyleApi,
  useLiveQuery,
  useRetainedData,
} from '#/core/session/lifestyle'

import type { BusinessClock } from './filters'
import { useMidnightRefresh } from './useMidnightRefresh'

/** The page that the user turned to. Every other read begins at the top of the list. */
class AskedPage {
  private asked = { pageKey: '', offset: 0 }

  ask = (pageKey: string, offset: number) => {
    this.asked = { pageKey, offset }
  }

  /** Forgotten only once the page has arrived, so that a read which overtakes this one brings the same page. */
  read = async <Page>(pageKey: string, load: (offset: number) => Promise<Page>) => {
    const { asked } = this
    const page = await load(asked.pageKey === pageKey ? asked.offset : 0)
    if (this.asked === asked) this.asked = { pageKey, offset: 0 }
    return page
  }
}

// Each turn has a number of its own, or the cache would show what an earlier turn brought.
let turns = 0

/** A list by pages. While another page loads, the present one stays; other dependencies start an empty list. */
export const usePromotionPage = <Page extends BusinessClock>(
  load: (offset: number) => Promise<Page>,
  dependencies: readonly QueryDependency[],
  cacheKey: string,
) => {
  const { sessionKey } = useLifestyleApi()
  const pageKey = `${sessionKey}:${JSON.stringify(dependencies)}`
  const [asked] = useState(() => new AskedPage())
  const [turned, setTurned] = useState({ pageKey, turn: 0 })
  const turn = turned.pageKey === pageKey ? turned.turn : 0
  const query = useLiveQuery(() => asked.read(pageKey, load), [...dependencies, turn], { cacheKey })
  useMidnightRefresh(query.data, query.revalidate)

  return {
    page: useRetainedData(query.data, pageKey, query.errorCode),
    loading: isQueryBusy(query),
    error: query.error,
    errorCode: query.errorCode,
    onPage: (offset: number) => {
      asked.ask(pageKey, offset)
      setTurned({ pageKey, turn: ++turns })
    },
    onRefresh: () => {
      asked.ask(pageKey, 0)
      void query.refresh()
    },
  }
}
