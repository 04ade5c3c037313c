import type { ReactNode } from 'react'
import { ActivityIndicator, type ImageRequireSource, StyleSheet, Text, View } from 'react-native'

import { alertProps } from '../feedback/Alert'
import { Picture } from '../picture/Picture'
import { mascotPicture, sleepingMascotPicture } from '../pictures'
import { SecondaryButton } from '../press/Buttons'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '../theme'

const Frame = ({
  picture,
  title,
  note,
  urgent = false,
  children,
}: {
  picture?: ImageRequireSource
  title: string
  note?: string
  /** Its words are read out as soon as they appear. */
  urgent?: boolean
  children?: ReactNode
}) => (
  <View style={styles.frame}>
    {picture ? <Picture source={picture} style={styles.picture} contentFit="contain" aria-hidden /> : null}
    <View {...(urgent && alertProps)} accessible={urgent} style={styles.words}>
      <Text style={styles.title}>{title}</Text>
      {note ? <Text style={styles.note}>{note}</Text> : null}
    </View>
    {children}
  </View>
)

export interface EmptyStateProps {
  title: string
  /** How something gets here. */
  note?: string
  picture?: ImageRequireSource
  action?: { label: string; onPress: () => void }
}

export const EmptyState = ({ title, note, picture = mascotPicture, action }: EmptyStateProps) => (
  <Frame picture={picture} title={title} note={note}>
    {action ? <SecondaryButton {...action} /> : null}
  </Frame>
)

/** Says what is being waited for. */
export const LoadingState = ({ label = '正在加载', note }: { label?: string; note?: string }) => (
  <View
    style={styles.frame}
    accessible
    accessibilityRole="progressbar"
    accessibilityLabel={note ? `${label}，${note}` : label}
    accessibilityState={{ busy: true }}
  >
    <ActivityIndicator size="large" color={palette.violet} />
    <Text style={note ? styles.title : styles.note}>{label}</Text>
    {note ? <Text style={styles.note}>{note}</Text> : null}
  </View>
)

export interface ErrorStateProps {
  /** The error's own text for the user. */
  message: string
  title?: string
  onRetry: () => void
  retryLabel?: string
  busy?: boolean
}

export const ErrorState = ({ message, title = '加载失败', onRetry, retryLabel = '重试', busy }: ErrorStateProps) => (
  <Frame urgent picture={sleepingMascotPicture} title={title} note={message}>
    <SecondaryButton label={retryLabel} icon="refresh-outline" onPress={onRetry} busy={busy} />
  </Frame>
)

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', gap: 10, paddingHorizontal: 24, paddingVertical: 32 },
  picture: { width: 132, height: 132 },
  words: { gap: 10 },
  title: { ...homeTitleStyle, fontSize: 17, lineHeight: 24, color: glaze.plum, textAlign: 'center' },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted, textAlign: 'center' },
})
