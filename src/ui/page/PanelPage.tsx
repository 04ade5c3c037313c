import type { ReactNode } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { IconButton } from '../press/Buttons'
import { LifestylePage } from './LifestylePage'

export interface PanelPageProps {
  title: string
  onBack: () => void
  backDisabled?: boolean
  children: ReactNode
}

/** A page on the house's raised panel, with the way back at its head. */
export const PanelPage = ({ title, onBack, backDisabled, children }: PanelPageProps) => {
  const insets = useSafeAreaInsets()
  return (
    <LifestylePage
      title={title}
      bottomInset={insets.bottom + 24}
      action={<IconButton icon="arrow-back" label="返回" disabled={backDisabled} onPress={onBack} />}
    >
      {children}
    </LifestylePage>
  )
}
