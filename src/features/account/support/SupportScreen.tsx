import { useEffect, useState, useSyncExternalStore } from 'react'
import { KeyboardAvoidingView, ScrollView, StyleSheet, Text, View, type ViewStyle } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { useSessionValue } from '#/core/session/useAppSession'
import type { CustomerServiceConversation } from '#/core/session/types'
import { TextButton } from '#/ui/press/Buttons'
import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { glaze, homeLabelStyle, homeTextStyle, palette } from '#/ui/theme'
import { AccountServicePage } from '../frame/AccountServicePage'
import { Composer } from './Composer'
import { ChatBubble, CustomerServiceMessageBubble } from './CustomerServiceMessageBubble'
import { SupportController, type SupportState } from './SupportController'
import { useFollowedEnd } from './useFollowedEnd'

const ignorePush = () => undefined

/** Nothing of one sign-in is shown in the next. */
export const SupportScreen = () => {
  const epoch = useSessionValue(session => session.sessionEpoch)
  return <Support key={epoch} />
}

const Support = () => {
  const insets = useSafeAreaInsets()
  const connected = useSessionValue(session => session.connectionState) === 'ready'
  const conversation = useSessionValue(session => session.customerServiceConversation)
  const openCustomerService = useSessionValue(session => session.openCustomerService)
  const sendCustomerServiceMessage = useSessionValue(session => session.sendCustomerServiceMessage)
  const subscribeCustomerService = useSessionValue(session => session.subscribeCustomerService)
  const [controller] = useState(
    () => new SupportController({ openCustomerService, sendCustomerServiceMessage }, conversation !== null),
  )
  const state = useSyncExternalStore(controller.subscribe, controller.getSnapshot, controller.getSnapshot)

  useEffect(() => controller.follow(connected, conversation), [controller, connected, conversation])
  // Whoever listens has read the message, so none counts as unread while the page is open.
  useEffect(() => subscribeCustomerService(ignorePush), [subscribeCustomerService])

  return (
    <AccountServicePage title="在线客服">
      <KeyboardAvoidingView behavior="padding" style={styles.sheet}>
        {conversation ? (
          <Toolbar controller={controller} state={state} connected={connected} status={conversation.status} />
        ) : null}
        <View style={styles.messages}>
          {conversation ? (
            <Conversation controller={controller} state={state} conversation={conversation} />
          ) : (
            <View accessibilityLiveRegion="polite">
              {state.initialLoading ? (
                <LoadingState label="正在加载客服会话" />
              ) : state.loadError ? (
                <ErrorState message={state.loadError} retryLabel="重新加载" onRetry={() => void controller.load()} />
              ) : null}
            </View>
          )}
        </View>
        <Composer controller={controller} state={state} connected={connected} status={conversation?.status} />
        <View style={{ height: Math.max(insets.bottom, 12) }} />
      </KeyboardAvoidingView>
    </AccountServicePage>
  )
}

interface ToolbarProps {
  controller: SupportController
  state: SupportState
  connected: boolean
  status: CustomerServiceConversation['status']
}

const Toolbar = ({ controller, state, connected, status }: ToolbarProps) => {
  const isOpen = connected && status === 'OPEN'
  return (
    <View style={styles.toolbar}>
      <View style={styles.status}>
        <View style={[styles.lamp, isOpen && styles.lit]} />
        <Text style={styles.statusText}>{!connected ? '网络未连接' : isOpen ? '会话进行中' : '会话已结束'}</Text>
      </View>
      <TextButton
        label="联系人工客服"
        icon="headset-outline"
        disabled={state.sending || state.checking || state.unconfirmed !== null || !connected}
        onPress={() => void controller.askForAgent()}
      />
    </View>
  )
}

interface ConversationProps {
  controller: SupportController
  state: SupportState
  conversation: CustomerServiceConversation
}

const Conversation = ({ controller, state, conversation: { conversationId, messages } }: ConversationProps) => {
  const end = useFollowedEnd(messages.length ? String(messages.at(-1)?.id) : undefined)
  const loadEarlier = () => {
    // At its very top a browser would show the new messages in place of those that are being read.
    end.ref.current?.scrollTo({ y: 1, animated: false })
    void controller.loadEarlier()
  }

  return (
    <ScrollView
      {...end}
      contentContainerStyle={styles.column}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={{ minIndexForVisible: 1 }}
    >
      <View style={[styles.earlier, unanchored]}>
        {state.hasEarlierIn === String(conversationId) ? (
          <TextButton
            label={state.loadingEarlier ? '正在加载…' : '加载更早消息'}
            disabled={state.loadingEarlier}
            onPress={loadEarlier}
          />
        ) : null}
      </View>
      {messages.length === 0 ? <ChatBubble>您好，欢迎来到沐禾。请描述您遇到的问题。</ChatBubble> : null}
      {messages.map((message, place) => (
        <View key={String(message.id)} style={styles.message}>
          <CustomerServiceMessageBubble message={message} previous={messages[place - 1]} />
        </View>
      ))}
      {state.loadError ? (
        <Text accessibilityLiveRegion="polite" style={styles.error}>
          {state.loadError}
        </Text>
      ) : null}
    </ScrollView>
  )
}

// A browser keeps in place what it sees first; that must be a message.
const unanchored = { overflowAnchor: 'none' } as ViewStyle

const styles = StyleSheet.create({
  sheet: {
    flex: 1,
    marginTop: 4,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    overflow: 'hidden',
    backgroundColor: palette.white,
  },
  toolbar: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: 18,
    paddingRight: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: glaze.lilacLine,
  },
  status: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  lamp: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#C4BBD4' },
  lit: { backgroundColor: '#43B883' },
  statusText: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  messages: { flex: 1, justifyContent: 'center' },
  column: { flexGrow: 1, gap: 12, paddingHorizontal: 16, paddingBottom: 18 },
  earlier: { alignItems: 'center', minHeight: 2 },
  message: { gap: 10 },
  error: { ...homeTextStyle, fontSize: 12, lineHeight: 18, textAlign: 'center', color: '#AD473F' },
})
