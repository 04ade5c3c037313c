import { useState } from 'react'

/** Shows the pull's own spinner for a pull only; every other load is shown where its data will stand. */
export const usePull = (loading: boolean, onRefresh: () => void) => {
  const [pulled, setPulled] = useState(false)
  if (pulled && !loading) setPulled(false)
  return {
    refreshing: pulled && loading,
    onRefresh: () => {
      setPulled(true)
      onRefresh()
    },
  }
}
