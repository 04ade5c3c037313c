import { useEffect, useState } from 'react'

import type { LiveQueryResult } from '#/core/session/lifestyle'

const NOTICED_MS = 400

/** True once something has been under way long enough to be told. */
const useNoticed = (isUnderWay: boolean) => {
  const [isLong, setLong] = useState(false)
  useEffect(() => {
    if (!isUnderWay) return
    const timer = setTimeout(() => setLong(true), NOTICED_MS)
    return () => {
      clearTimeout(timer)
      setLong(false)
    }
  }, [isUnderWay])
  return isUnderWay && isLong
}

/** Whether to show that a query is reading: buttons must not blink with every quiet read. */
export const useNoticedLoading = ({ data, loading }: Pick<LiveQueryResult<unknown>, 'data' | 'loading'>) => {
  const isNoticed = useNoticed(loading)
  return loading && (data === undefined || isNoticed)
}
