import { useEffect, useState } from 'react'

const NOTICED_MS = 400

/** True once something has been under way long enough to be told: buttons must not blink with every quiet read. */
export const useNoticed = (isUnderWay: boolean) => {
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
