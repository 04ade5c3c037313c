import { useState } from 'react'
import { Pressable, StyleSheet, Text, TextInput, type TextStyle, View } from 'react-native'

import { SportGradient } from '#/ui/backdrop/SportGradient'
import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'
import type { SupportController, SupportState } from './SupportController'

interface Props {
  controller: SupportController
  state: SupportState
  connected: boolean
  /** None while there is no conversation to write to. */
  status?: 'OPEN' | 'CLOSED'
}

const Unconfirmed = ({ controller, state, connected }: Props) => {
  const { unconfirmed, checking } = state
  if (!unconfirmed) return null
  const disabled = checking || !connected
  return (
    <View style={styles.unconfirmed}>
      <Text accessibilityLiveRegion="polite" style={styles.notice}>
        {unconfirmed.checked
          ? '会话已更新，请核对上方消息。重新发送可能产生重复消息。'
          : '发送结果待确认，请先刷新会话核对，避免重复发送。'}
      </Text>
      <View style={styles.choices}>
        <TextButton
          label={checking ? '正在更新…' : '刷新会话核对'}
          disabled={disabled}
          onPress={() => void controller.check()}
        />
        {unconfirmed.checked ? (
          <>
            <TextButton label="不再重发" disabled={checking} onPress={controller.drop} />
            <TextButton label="确认未发送，重发" disabled={disabled} onPress={() => void controller.resend()} />
          </>
        ) : null}
      </View>
    </View>
  )
}

export const Composer = (props: Props) => {
  const { controller, state, connected, status } = props
  const { input, sending, checking, unconfirmed, composerError } = state
  const [focused, setFocused] = useState(false)
  const canSend = input.trim() !== '' && !sending && !checking && !unconfirmed && connected && status !== undefined
  const send = () => {
    if (canSend) void controller.send()
  }
  return (
    <View style={styles.composer}>
      <Unconfirmed {...props} />
      {composerError ? (
        <Text accessibilityLiveRegion="polite" style={styles.error}>
          {composerError}
        </Text>
      ) : null}
      <View style={styles.line}>
        <TextInput
          accessibilityLabel="输入客服消息"
          placeholder={status === 'CLOSED' ? '发送消息开启新会话' : '输入消息…'}
          placeholderTextColor={glaze.placeholder}
          selectionColor={palette.violet}
          value={input}
          onChangeText={controller.edit}
          // Not closed while sending, which would close the keyboard too: the controller takes no text then.
          editable={!unconfirmed}
          multiline
          submitBehavior="submit"
          returnKeyType="send"
          onSubmitEditing={send}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          style={[styles.input, growing, focused && styles.focused, (sending || unconfirmed) && styles.locked]}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={sending ? '发送中' : '发送'}
          accessibilityState={{ disabled: !canSend, busy: sending }}
          disabled={!canSend}
          onPress={send}
          style={({ pressed }) => [styles.send, !canSend && styles.disabled, pressed && styles.pressed]}
        >
          <SportGradient vertical colors={['#FFF58D', '#FFE95B', '#FFCE31']} middleStop={0.26} />
          <Text style={styles.sendLabel}>{sending ? '发送中' : '发送'}</Text>
        </Pressable>
      </View>
    </View>
  )
}

// Phones let the field grow with its text; a browser must be told.
const growing = { fieldSizing: 'content' } as TextStyle

const styles = StyleSheet.create({
  composer: {
    gap: 8,
    paddingHorizontal: 12,
    paddingTop: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: glaze.lilacLine,
    backgroundColor: palette.white,
  },
  unconfirmed: { paddingTop: 10, paddingHorizontal: 12, borderRadius: 12, backgroundColor: '#FFF7DC' },
  notice: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: '#6A5312' },
  choices: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -12 },
  error: { ...homeTextStyle, paddingHorizontal: 4, fontSize: 12, lineHeight: 18, color: '#AD473F' },
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  input: {
    ...homeTextStyle,
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    maxHeight: 118,
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: glaze.lilacLine,
    outlineStyle: 'solid',
    outlineWidth: 0,
    fontSize: 15,
    lineHeight: 22,
    textAlignVertical: 'center',
    color: palette.ink,
    backgroundColor: glaze.porcelain,
  },
  focused: { borderColor: glaze.lilac },
  locked: { color: glaze.plumMuted },
  send: {
    width: 64,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: '#FFE242',
  },
  disabled: { opacity: 0.5 },
  pressed: { opacity: 0.72, transform: [{ scale: 0.99 }] },
  sendLabel: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
})
