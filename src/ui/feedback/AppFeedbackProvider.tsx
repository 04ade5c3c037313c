import { type ReactNode, useContext, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { ToastBox, ToastsContext } from './ToastLayer'
import { Toasts } from './Toasts'
import { useReducedMotion } from './useReducedMotion'

export interface AppFeedback {
  /** Names of things and people go in through `asName`. */
  showToast: (message: string, durationMs?: number) => void
}

export const AppFeedbackProvider = ({ children }: { children: ReactNode }) => {
  const [toasts] = useState(() => new Toasts())
  const reducedMotion = useReducedMotion()
  useEffect(() => toasts.reduceMotion(reducedMotion), [toasts, reducedMotion])
  useEffect(() => toasts.stop, [toasts])
  return (
    <ToastsContext value={toasts}>
      <View style={styles.fill}>
        {children}
        <ToastBox toasts={toasts} />
      </View>
    </ToastsContext>
  )
}

export const useAppFeedback = (): AppFeedback => {
  const toasts = useContext(ToastsContext)
  if (!toasts) throw new Error('useAppFeedback must be used inside AppFeedbackProvider')
  return toasts
}

const styles = StyleSheet.create({ fill: { flex: 1 } })
