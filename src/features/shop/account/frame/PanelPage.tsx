/*
 * Wraps LifestylePage with a back button and keeps the content 24 above the bottom safe area
 * inset.
 */
import type { ReactNode } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { LifestylePage } from '#/ui/page/LifestylePage'
import { IconButton } from '#/ui/press/Buttons'

import type { AccountActionsState } from '../AccountActions'

export interface PanelPageProps {
  title: string
  onBack: () => void
  /**
   * Only busy is read here: it disables the back button while an action runs, so the user cannot
   * leave by that button before it settles.
   */
  state: AccountActionsState
  children: ReactNode
}

/** A page on the house's raised panel, with the way back at its head. */
export const PanelPage = ({ title, onBack, state, children }: PanelPageProps) => {
  const insets = useSafeAreaInsets()
  return (
    <LifestylePage
      title={title}
      bottomInset={insets.bottom + 24}
      action={<IconButton icon="arrow-back" label="返回" disabled={state.busy} onPress={onBack} />}
    >
      {children}
    </LifestylePage>
  )
}
