import type { ReactNode } from 'react'

import { GoldButton } from '../press/GoldButton'
import { DialogCard } from './DialogCard'
import { type Rule, RuleText } from './RuleText'

export interface RulesDialogProps {
  visible: boolean
  title: string
  onClose: () => void
  rules?: readonly Rule[]
  /** Below the rules, or all there is. */
  children?: ReactNode
}

export const RulesDialog = ({ rules = [], children, ...dialog }: RulesDialogProps) => (
  <DialogCard {...dialog} footer={<GoldButton label="我知道了" onPress={dialog.onClose} compact flat />}>
    {rules.map(rule => (
      <RuleText key={rule.text} {...rule} />
    ))}
    {children}
  </DialogCard>
)
