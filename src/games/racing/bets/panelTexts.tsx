import { Text, type TextProps } from 'react-native'

import { AssetAmount, type AssetAmountProps } from '#/ui/amount/AssetAmount'

/** The panel has one height, so its lines grow only so far with the system's text. */
const LARGEST = 1.3

export const PanelText = (props: TextProps) => <Text maxFontSizeMultiplier={LARGEST} {...props} />
export const PanelAmount = (props: AssetAmountProps) => <AssetAmount maxFontSizeMultiplier={LARGEST} {...props} />
