import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useRef, useState } from 'react'
import { ActivityIndicator, KeyboardAvoidingView, ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SkyBackground } from '../backdrop/SkyBackground'
import { SportGradient } from '../backdrop/SportGradient'
import { SwipeTabs, type SwipeTabsProps } from '../list/SwipeTabs'
import { PageBar } from '../page/PageBar'
import { PullRefresh } from '../page/PullRefresh'
import { Press } from '../press/Press'
import { glaze, homeLabelStyle, palette, rowLineStyle } from '../theme'

export interface AccountPageProps {
  title: string
  onBack: () => void
  backDisabled?: boolean
  headerActions?: ReactNode
  /** The look of the address book: the title stands at the left, beside longer actions. */
  addressBook?: boolean
  /** Stand in the header, above the content. */
  filters?: ReactNode
  /** Another key gives another scrolling body, which starts at its top. */
  listKey?: string
  swipeTabs?: Omit<SwipeTabsProps<string>, 'children'>
  /** Stays in a bar below the content. */
  bottomAction?: ReactNode
  /** Behind the content in place of the plain ground. */
  sky?: boolean
  onRefresh?: () => Promise<void>
  /** Offers the refresh in the header too; spoken by its button. */
  refreshLabel?: string
  /** The records are being read already. */
  loading?: boolean
  children?: ReactNode
}

/** One pull at a time; how it ended shows on the page itself. */
const useSingleRefresh = (onRefresh: (() => Promise<void>) | undefined, blocked: boolean) => {
  const [refreshing, setRefreshing] = useState(false)
  const isRunning = useRef(false)
  const refresh = async () => {
    if (!onRefresh || blocked || isRunning.current) return
    isRunning.current = true
    setRefreshing(true)
    await onRefresh().catch(() => undefined)
    isRunning.current = false
    setRefreshing(false)
  }
  return { refreshing, refresh }
}

/** The frame of the account's pages: a header with the way back, a scrolling body, and perhaps one action below. */
export const AccountPage = ({
  title,
  onBack,
  backDisabled = false,
  headerActions,
  addressBook = false,
  filters,
  listKey,
  swipeTabs,
  bottomAction,
  sky = false,
  onRefresh,
  refreshLabel,
  loading = false,
  children,
}: AccountPageProps) => {
  const insets = useSafeAreaInsets()
  const { refreshing, refresh } = useSingleRefresh(onRefresh, loading)
  const body = (
    <ScrollView
      key={listKey}
      style={styles.fill}
      contentContainerStyle={[styles.content, { paddingBottom: bottomAction ? 12 : insets.bottom + 18 }]}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      refreshControl={onRefresh && <PullRefresh refreshing={refreshing} onRefresh={() => void refresh()} />}
    >
      {children}
    </ScrollView>
  )
  return (
    <View style={styles.page}>
      <StatusBar style="dark" />
      {sky ? (
        <View style={styles.sky} pointerEvents="none">
          <SkyBackground />
        </View>
      ) : null}
      <View style={[styles.header, { paddingTop: insets.top }]}>
        {filters || addressBook ? null : <SportGradient horizontal colors={['#F1ECFF', '#F2EFFE', '#EBF4FD']} />}
        <PageBar title={title} titleAtLeft={addressBook} backDisabled={backDisabled} onBack={onBack}>
          {headerActions ??
            (refreshLabel && onRefresh ? (
              <Press
                label={refreshLabel}
                busy={refreshing}
                disabled={loading}
                onPress={() => void refresh()}
                style={styles.refresh}
              >
                {refreshing ? (
                  <ActivityIndicator size="small" color={glaze.action} />
                ) : (
                  <Text maxFontSizeMultiplier={1.4} style={styles.refreshText}>
                    刷新
                  </Text>
                )}
              </Press>
            ) : undefined)}
        </PageBar>
        {filters}
      </View>
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        {swipeTabs ? <SwipeTabs {...swipeTabs}>{body}</SwipeTabs> : body}
        {bottomAction ? (
          <View style={[styles.bottom, { paddingBottom: Math.max(insets.bottom, 8) }]}>{bottomAction}</View>
        ) : null}
      </KeyboardAvoidingView>
    </View>
  )
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { flex: 1, width: '100%', maxWidth: 560, alignSelf: 'center', backgroundColor: glaze.lilacPale },
  // Its deep top, made for white titles, stays above the screen.
  sky: { ...StyleSheet.absoluteFill, top: '-32%' },
  header: { backgroundColor: palette.white, ...rowLineStyle },
  refresh: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  refreshText: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.action },
  content: { flexGrow: 1, gap: 10, paddingHorizontal: 12, paddingTop: 12 },
  bottom: {
    paddingHorizontal: 16,
    paddingTop: 8,
    backgroundColor: palette.white,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#DCD0EE',
  },
})
