import { StyleSheet, Text, View } from 'react-native'

import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

export const RuleSections = ({ sections }: { sections: readonly { title: string; text: string }[] }) => (
  <View style={styles.sections}>
    {sections.map(({ title, text }) => (
      <View key={title}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <Text style={styles.text}>{text}</Text>
      </View>
    ))}
  </View>
)

const styles = StyleSheet.create({
  sections: { gap: 14 },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 23, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: palette.ink },
})
