import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import type { CustomerServiceMessage } from '#/core/session/types'
import { AssetText } from '#/ui/amount/AssetText'
import { glaze, homeTextStyle } from '#/ui/theme'
import { formatDisplayDateTime } from '../frame/displayFormats'
import { messageLines } from './messageLines'

export const ChatBubble = ({ sender = 'service', children }: { sender?: 'user' | 'service'; children: ReactNode }) => {
  const isUser = sender === 'user'
  return (
    <View style={[styles.bubble, isUser ? styles.userBubble : styles.serviceBubble]}>
      <AssetText selectable style={[styles.text, isUser && styles.userText]}>
        {children}
      </AssetText>
    </View>
  )
}

export interface CustomerServiceMessageBubbleProps {
  message: CustomerServiceMessage
  previous?: CustomerServiceMessage
}

export const CustomerServiceMessageBubble = ({ message, previous }: CustomerServiceMessageBubbleProps) => {
  const { showsTime, senderName } = messageLines(message, previous)
  return (
    <>
      {showsTime ? <Text style={styles.time}>{formatDisplayDateTime(message.createdAt)}</Text> : null}
      <ChatBubble sender={message.senderType === 'USER' ? 'user' : 'service'}>
        {senderName ? <Text style={styles.sender}>{`${senderName}\n`}</Text> : null}
        {message.content}
      </ChatBubble>
    </>
  )
}

const styles = StyleSheet.create({
  bubble: { maxWidth: '85%', paddingHorizontal: 14, paddingVertical: 10, borderRadius: 16 },
  serviceBubble: { alignSelf: 'flex-start', borderTopStartRadius: 4, backgroundColor: '#F4F1FA' },
  userBubble: { alignSelf: 'flex-end', borderTopEndRadius: 4, backgroundColor: '#E8DDFB' },
  text: { ...homeTextStyle, fontSize: 15, lineHeight: 23, color: '#44365E' },
  userText: { color: '#4D3F69' },
  time: { ...homeTextStyle, marginTop: 6, fontSize: 12, lineHeight: 18, textAlign: 'center', color: glaze.plumMuted },
  sender: { ...homeTextStyle, fontSize: 12, lineHeight: 20, color: '#7553B7' },
})
