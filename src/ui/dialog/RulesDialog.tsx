import type { ReactNode } from 'react'

import { GoldButton } from '../press/GoldButton'
import { DialogCard } from './DialogCard'

export interface RulesDialogProps {
  visible: boolean
  title: string
  onClose: () => void
  children?: ReactNode
}

export const RulesDialog = ({ children, ...dialog }: RulesDialogProps) => (
  <DialogCard {...dialog} footer={<GoldButton label="我知道了" onPress={dialog.onClose} compact flat />}>
    {children}
  </DialogCard>
)
