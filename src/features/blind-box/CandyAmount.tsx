import type { AmountText } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'

/** The figure that a panel is about. */
export const CandyAmount = ({ value }: { value?: AmountText }) => (
  <AssetAmount
    selectable
    asset="candy"
    value={value}
    size={26}
    style={{ flexShrink: 1 }}
    textStyle={{ fontSize: 23 }}
  />
)
