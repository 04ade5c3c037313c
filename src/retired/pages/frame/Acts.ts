import { useEffect, useState, useSyncExternalStore } from 'react'

import { Store } from '#/core/async/Store'
import { displayMessage } from '#/core/backend/errors'
import { leavePage } from '#/features/account/frame/leavePage'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'

/** What the user has started on a page. The same act never runs twice at a time, however fast the second press comes. */
class Acts extends Store<{ running: readonly string[] }> {
  isOpen = false

  constructor(private readonly tell: (message: string) => void) {
    super({ running: [] })
  }

  open = () => {
    this.isOpen = true
    return () => {
      this.isOpen = false
    }
  }

  /** One screen back, unless the user went there before the act was done. */
  leave = () => {
    if (this.isOpen) leavePage()
  }

  isRunning = (name: string) => this.state.running.includes(name)

  /** Tells the text that the act ends with, or why it failed. */
  run = async (name: string, act: () => Promise<string | void>) => {
    if (this.isRunning(name)) return
    this.set({ running: [...this.state.running, name] })
    const message = await act().catch(displayMessage)
    this.set({ running: this.state.running.filter(other => other !== name) })
    if (message) this.tell(message)
  }
}

export const useActs = () => {
  const { showToast } = useAppFeedback()
  const [acts] = useState(() => new Acts(showToast))
  const { running } = useSyncExternalStore(acts.subscribe, acts.getSnapshot, acts.getSnapshot)
  useEffect(() => acts.open(), [acts])
  return { acts, running, run: acts.run, isRunning: (name: string) => running.includes(name) }
}
