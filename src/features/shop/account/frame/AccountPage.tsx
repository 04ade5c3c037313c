/*
 * Lays out a page as a header, a scrolling body and an optional bottom bar, in a column at most
 * 560 wide. The pull on the body and the button in the header both go through one
 * useSingleRefresh, so they share its running flag and cannot start two reads together. The body
 * is built once as an element and then placed either inside SwipeTabs or directly. The header
 * takes the top safe area inset; the bottom one goes to the bar or, without a bar, to the end of
 * the body.
 */
import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useRef, useState } from 'react'
import { ActivityIndicator, KeyboardAvoidingView, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { SwipeTabs, type SwipeTabsProps } from '#/ui/list/SwipeTabs'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { IconButton } from '#/ui/press/Buttons'
import { glaze, homeLabelStyle, homeTitleStyle, palette, secondaryActionPressedStyle } from '#/ui/theme'

/**
 * The refresh button and the empty balance view share this width, so the title keeps the same room
 * whichever of them stands at its right.
 */
const BACK_WIDTH = 44

export interface AccountPageProps {
  title: string
  onBack: () => void
  backDisabled?: boolean
  /**
   * Takes the place of the refresh button. Null or undefined falls back to that button, or to the
   * empty balance view when there is no refresh to offer.
   */
  headerActions?: ReactNode
  /** The look of the address book: the title stands at the left, beside longer actions. */
  addressBook?: boolean
  /** Stand in the header, above the content. */
  filters?: ReactNode
  /** Another key gives another scrolling body, which starts at its top. */
  listKey?: string
  /**
   * The children are left out because the page puts its own scrolling body inside the tabs.
   */
  swipeTabs?: Omit<SwipeTabsProps<string>, 'children'>
  /** Stays in a bar below the content. */
  bottomAction?: ReactNode
  /** Behind the content in place of the plain ground. */
  sky?: boolean
  /**
   * Without it there is neither a pull nor a header button, even if refreshLabel is given.
   */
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
  // A ref changes at once, while the state shows its new value only after the next render. Two
  // calls before that render would both see refreshing as false.
  const isRunning = useRef(false)
  const refresh = async () => {
    // A call that comes too early ends quietly, without an error and without being queued. Here
    // blocked is the page's loading flag, so a pull during the first read starts nothing.
    if (!onRefresh || blocked || isRunning.current) return
    isRunning.current = true
    setRefreshing(true)
    // A rejection is swallowed so that the two resets below still run. Without them the spinner
    // would stay and the ref would turn away every later refresh.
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
  // With a bottom inset of 34 and no bar, the body ends with 34 + 18 = 52 of padding. With a bar
  // it needs only 12, since the bar below adds the larger of the inset and 8 itself. A changed
  // listKey remounts the ScrollView, which also drops any state kept inside the children.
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
  // The sky comes first, so the later views are drawn over it, and it takes no touches. The header
  // stands outside the KeyboardAvoidingView, so an open keyboard pushes up the body and the bottom
  // bar but leaves the way back in its place.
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
        <View style={styles.bar}>
          <IconButton icon="chevron-back" label="返回" disabled={backDisabled} onPress={onBack} />
          <Text
            accessibilityRole="header"
            numberOfLines={1}
            style={[styles.title, addressBook && styles.leftTitle]}
            maxFontSizeMultiplier={1.4}
          >
            {title}
          </Text>
          {headerActions ??
            (refreshLabel && onRefresh ? (
              <Pressable
                accessibilityRole="button"
                accessibilityLabel={refreshLabel}
                accessibilityState={{ disabled: refreshing || loading, busy: refreshing }}
                disabled={refreshing || loading}
                onPress={() => void refresh()}
                style={({ pressed }) => [
                  styles.refresh,
                  (refreshing || loading) && styles.dimmed,
                  pressed && secondaryActionPressedStyle,
                ]}
              >
                {refreshing ? (
                  <ActivityIndicator size="small" color={glaze.action} />
                ) : (
                  <Text style={styles.refreshText}>刷新</Text>
                )}
              </Pressable>
            ) : (
              <View style={styles.balance} />
            ))}
        </View>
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
  header: { backgroundColor: palette.white, borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: '#DCD0EE' },
  bar: { minHeight: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 6 },
  title: {
    ...homeTitleStyle,
    flex: 1,
    minWidth: 0,
    fontSize: 18,
    lineHeight: 26,
    textAlign: 'center',
    color: palette.ink,
  },
  leftTitle: { textAlign: 'left' },
  balance: { width: BACK_WIDTH },
  refresh: { width: BACK_WIDTH, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  refreshText: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.action },
  dimmed: { opacity: 0.45 },
  content: { flexGrow: 1, gap: 10, paddingHorizontal: 12, paddingTop: 12 },
  bottom: {
    paddingHorizontal: 16,
    paddingTop: 8,
    backgroundColor: palette.white,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#DCD0EE',
  },
})
