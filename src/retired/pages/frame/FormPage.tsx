import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Header, type HeaderProps, Page } from '#/features/account/frame/Page'

export interface PlainPageProps extends HeaderProps {
  background?: string
  children?: ReactNode
}

/** A page under its title. */
export const PlainPage = ({ background = '#F7F5FC', children, ...header }: PlainPageProps) => (
  <Page background={background}>
    <StatusBar style={header.light ? 'light' : 'dark'} />
    <Header {...header} />
    {children}
  </Page>
)

/** The scrolling body of a page with fields. */
export const FormBody = ({ children }: { children: ReactNode }) => {
  const insets = useSafeAreaInsets()
  return (
    <KeyboardAvoidingView style={styles.fill}>
      <ScrollView
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        overScrollMode="never"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: Math.max(insets.bottom, 18) }]}
      >
        {children}
      </ScrollView>
    </KeyboardAvoidingView>
  )
}

export const FormPage = ({ children, ...page }: PlainPageProps) => (
  <PlainPage {...page}>
    <FormBody>{children}</FormBody>
  </PlainPage>
)

/** What stays at the lower edge of a page. */
export const PageFoot = ({ children }: { children: ReactNode }) => {
  const insets = useSafeAreaInsets()
  return <View style={[styles.foot, { paddingBottom: Math.max(insets.bottom, 12) }]}>{children}</View>
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { gap: 14, paddingHorizontal: 16, paddingTop: 4 },
  foot: { paddingHorizontal: 16, paddingTop: 10 },
})
