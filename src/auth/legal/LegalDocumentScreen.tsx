/*
 * Shows a legal text that is handed in as plain data: a header with a back button and the title,
 * then the intro and the sections in one scrolling panel. Section numbers come from the position
 * in the array, so moving a section renumbers the ones after it without touching the text. History
 * and session matter only to the back button, which must lead somewhere even when this is the
 * first screen.
 */
import { router } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import { ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { useSessionValue } from '#/core/session/useAppSession'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { AppIcon, icons } from '#/ui/icons/AppIcon'
import { PressArea } from '#/ui/press/PressArea'
import {
  contentMaxWidth,
  glaze,
  homeDisplayStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestylePanelStyle,
  palette,
  spacing,
} from '#/ui/theme'

import type { LegalDocument, LegalSection } from './legalDocument'

/**
 * A section may have paragraphs, items or both, since a missing list counts as empty. Item numbers
 * start again at 1 in each section. The text itself is the React key, so the same text must not
 * occur twice within one list.
 */
const Section = ({ number, title, paragraphs = [], items = [] }: LegalSection & { number: number }) => (
  <View style={styles.section}>
    <Text role="heading" accessibilityRole="header" style={styles.sectionTitle}>
      {number}. {title}
    </Text>
    {paragraphs.map(text => (
      <Text key={text} style={styles.text}>
        {text}
      </Text>
    ))}
    {items.map((text, index) => (
      <View key={text} style={styles.item}>
        <Text style={styles.number} aria-hidden importantForAccessibility="no">
          {index + 1}.
        </Text>
        <Text style={[styles.text, styles.itemText]}>{text}</Text>
      </View>
    ))}
  </View>
)

export const LegalDocumentScreen = ({ title, intro, sections }: LegalDocument) => {
  const insets = useSafeAreaInsets()
  const hasSession = useSessionValue(session => session.hasSession)

  // Without history, as when the screen is opened directly, there is nothing to go back to. It is
  // then replaced rather than pushed over, so that it does not stay behind the new screen: with a
  // session by '/', without one by '/login'.
  const goBack = () => {
    if (router.canGoBack()) router.back()
    else router.replace(hasSession ? '/' : '/login')
  }

  // The empty box to the right of the title is as wide as the back button, which keeps the title
  // centred. The padding below the text grows with the bottom inset, so the last lines can be
  // scrolled clear of the system bar. Section titles serve as keys and must differ.
  return (
    <View style={styles.page}>
      <StatusBar style="light" />
      <SkyBackground />
      <View style={[styles.header, { paddingTop: insets.top + spacing.sm }]}>
        <PressArea reach={8} accessibilityLabel="返回" onPress={goBack}>
          <View style={styles.side}>
            <AppIcon name={icons.back} color={palette.white} size={24} />
          </View>
        </PressArea>
        <Text role="heading" accessibilityRole="header" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <View style={styles.side} />
      </View>
      <View style={styles.paper}>
        <ScrollView
          showsVerticalScrollIndicator={false}
          bounces={false}
          overScrollMode="never"
          contentContainerStyle={[styles.content, { paddingBottom: Math.max(insets.bottom, spacing.lg) + spacing.xl }]}
        >
          {intro.map(text => (
            <Text key={text} style={styles.text}>
              {text}
            </Text>
          ))}
          {sections.map((section, index) => (
            <Section key={section.title} number={index + 1} {...section} />
          ))}
        </ScrollView>
      </View>
    </View>
  )
}

/**
 * The panel reaches the bottom edge, hence its square lower corners, and its hidden overflow clips
 * the scrolling text to its shape. `itemText` takes the rest of the row, so wrapped lines stay
 * beside the number and do not run under it.
 */
const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center' },
  header: {
    width: '100%',
    maxWidth: 440,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.md,
  },
  side: { width: 32, height: 40, alignItems: 'center', justifyContent: 'center' },
  title: { ...homeDisplayStyle, flex: 1, fontSize: 24, lineHeight: 34, textAlign: 'center', color: palette.white },
  paper: {
    ...lifestylePanelStyle,
    flex: 1,
    width: '100%',
    maxWidth: contentMaxWidth,
    borderBottomLeftRadius: 0,
    borderBottomRightRadius: 0,
    overflow: 'hidden',
  },
  content: { paddingHorizontal: 20, paddingTop: spacing.xl, gap: spacing.md },
  section: { gap: spacing.sm, marginTop: spacing.sm },
  sectionTitle: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 15, lineHeight: 25, color: palette.ink },
  item: { flexDirection: 'row', gap: spacing.sm },
  number: { ...homeTextStyle, minWidth: 22, fontSize: 15, lineHeight: 25, color: glaze.plumMuted },
  itemText: { flex: 1 },
})
