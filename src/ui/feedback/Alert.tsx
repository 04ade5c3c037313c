import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { glaze, homeTextStyle } from '../theme'

/** What went wrong, read out as soon as it appears. */
export const Alert = ({ children, style }: { children: string; style?: StyleProp<TextStyle> }) => (
  <AssetText role="alert" accessibilityRole="alert" style={[styles.alert, style]}>
    {children}
  </AssetText>
)

const styles = StyleSheet.create({
  alert: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.danger },
})
