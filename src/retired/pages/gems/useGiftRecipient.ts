import { useEffect, useState } from 'react'

import { BackendError, displayMessage } from '#/core/backend/errors'
import { device } from '#/platform/device'
import { useAppActive } from '#/platform/useAppActive'
import { reading } from '../frame/reading'
import { useConnection } from '../frame/useConnection'
import { useRetiredSession } from '../operations'

const RETRY_MS = 2000

const readRecipient = (reply: unknown) => {
  const { text } = reading(reply)
  return { userNo: text('userNo'), nickname: text('nickname'), avatarUrl: text('avatarUrl') }
}

export type GiftRecipient = ReturnType<typeof readRecipient>

const isNetworkError = (failure: unknown) => failure instanceof BackendError && failure.code === 'NETWORK_ERROR'

/** Who stands behind a whole user number, looked up as soon as it is typed. */
export const useGiftRecipient = (userNo: string) => {
  const { findGiftRecipient } = useRetiredSession()
  const isActive = useAppActive()
  const { ready } = useConnection()
  const [attempt, setAttempt] = useState(0)
  const [answer, setAnswer] = useState<{ question: string; recipient?: GiftRecipient; error?: string }>()

  const asked = isActive && ready && /^[0-9]{7}$/.test(userNo) ? userNo : null
  const question = `${asked}/${attempt}`

  useEffect(() => {
    if (!asked) return
    let isOver = false
    const find = () => findGiftRecipient(asked).then(readRecipient)
    const findAgain = async (failure: unknown) => {
      if (!isNetworkError(failure)) throw failure
      await new Promise(resolve => device.clock.setTimeout(() => resolve(null), RETRY_MS))
      if (isOver) throw failure
      return find()
    }
    find()
      .catch(findAgain)
      .then(
        recipient => ({ question, recipient }),
        (failure: unknown) => ({
          question,
          error: isNetworkError(failure) ? '暂时无法核实接收人，请稍后重试' : displayMessage(failure),
        }),
      )
      .then(found => {
        if (!isOver) setAnswer(found)
      })
    return () => {
      isOver = true
      // The same number typed again is asked for again.
      setAnswer(undefined)
    }
  }, [asked, question, findGiftRecipient])

  const found = asked && answer?.question === question ? answer : null
  return {
    recipient: found?.recipient,
    error: found?.error,
    loading: asked !== null && !found,
    retry: () => setAttempt(attempt + 1),
  }
}
