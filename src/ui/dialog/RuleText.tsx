import { StyleSheet, Text, View } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { glaze, homeTextStyle, homeTitleStyle } from '../theme'

export interface Rule {
  title?: string
  text: string
}

/** One part of some rules, as a dialog tells them. */
export const RuleText = ({ title, text }: Rule) => (
  <View style={styles.rule}>
    {title ? (
      <Text role="heading" accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
    ) : null}
    <AssetText style={styles.text}>{text}</AssetText>
  </View>
)

const styles = StyleSheet.create({
  rule: { gap: 2, marginBottom: 12 },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 23, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 23, color: glaze.indigo },
})
