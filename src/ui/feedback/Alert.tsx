import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { glaze, homeTextStyle } from '../theme'

/** What makes a screen reader speak up: phones need the live region, browsers the role. */
export const alertProps = {
  role: 'alert',
  accessibilityRole: 'alert',
  accessibilityLiveRegion: 'assertive',
} as const

/** What went wrong, read out as soon as it appears. */
export const Alert = ({ children, style }: { children: string; style?: StyleProp<TextStyle> }) => (
  <AssetText {...alertProps} style={[styles.alert, style]}>
    {children}
  </AssetText>
)

const styles = StyleSheet.create({
  alert: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.danger },
})
