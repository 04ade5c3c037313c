import type { ReactNode } from 'react'
import { KeyboardAvoidingView, Modal, Platform, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SportGradient } from '../backdrop/SportGradient'
import { ToastLayer } from '../feedback/ToastLayer'
import { AppIcon, icons } from '../icons/AppIcon'
import { PressPause } from '../press/PressPause'
import {
  glaze,
  headerActionPressedStyle,
  homeTitleStyle,
  lifestyleDialogStyle,
  lifestyleOverlayColor,
  palette,
} from '../theme'

// In the browser the modal window itself is the dialog, and one in another would be announced twice.
const cardRole = Platform.OS === 'web' ? undefined : 'dialog'

export interface DialogPanelProps {
  title: string
  /** Asked by the close button, the scrim, the hardware back button and Escape. The caller clears `visible`. */
  onClose: () => void
  children?: ReactNode
  footer?: ReactNode
  /** While something runs that must not lose its dialog, no way out works. */
  busy?: boolean
  /** Spoken by the close button; the title's own when left out. */
  closeLabel?: string
  /** A pale glaze behind the title, for what the house itself has to say. */
  glazed?: boolean
  /** A touch beside the card closes it too; off where a slip of the thumb would lose something. */
  scrimCloses?: boolean
  /** Another one shows the content from its top again. */
  contentKey?: string
}

export interface DialogCardProps extends DialogPanelProps {
  visible: boolean
}

/** The card on its scrim, for a modal window that shows more than one thing in turn. */
export const DialogPanel = ({
  title,
  onClose,
  children,
  footer,
  busy = false,
  closeLabel,
  glazed,
  scrimCloses = true,
  contentKey,
}: DialogPanelProps) => {
  const insets = useSafeAreaInsets()
  const close = () => {
    if (!busy) onClose()
  }
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.window}>
      <View style={[styles.room, { paddingTop: insets.top + 20, paddingBottom: insets.bottom + 20 }]}>
        <Pressable
          style={[StyleSheet.absoluteFill, styles.scrim]}
          onPress={scrimCloses ? close : undefined}
          accessible={false}
          tabIndex={-1}
          testID="scrim"
        />
        <View style={styles.card} role={cardRole} aria-modal aria-label={title} accessibilityViewIsModal>
          <View style={styles.header}>
            {glazed && <SportGradient horizontal colors={['#F3EAFF', '#FFF6DA']} />}
            <Text accessibilityRole="header" style={styles.title}>
              {title}
            </Text>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={closeLabel ?? `关闭${title}`}
              accessibilityState={{ disabled: busy }}
              disabled={busy}
              onPress={close}
              style={({ pressed }) => [styles.close, busy && styles.blocked, pressed && headerActionPressedStyle]}
            >
              <AppIcon name={icons.close} color={glaze.plum} />
            </Pressable>
          </View>
          <View style={styles.line} />
          <ScrollView
            key={contentKey}
            style={styles.body}
            contentContainerStyle={styles.content}
            bounces={false}
            overScrollMode="never"
            keyboardShouldPersistTaps="handled"
          >
            {children}
          </ScrollView>
          {footer ? (
            <>
              <View style={styles.line} />
              <View style={styles.footer}>{footer}</View>
            </>
          ) : null}
        </View>
        {/* The card may go on to another question. */}
        <PressPause key={`${title} ${contentKey}`} />
      </View>
    </KeyboardAvoidingView>
  )
}

export const DialogCard = ({ visible, ...panel }: DialogCardProps) => (
  <Modal
    visible={visible}
    aria-label={panel.title}
    transparent
    animationType="fade"
    statusBarTranslucent
    navigationBarTranslucent
    onRequestClose={() => {
      if (!panel.busy) panel.onClose()
    }}
  >
    <DialogPanel {...panel} />
    <ToastLayer />
  </Modal>
)

const styles = StyleSheet.create({
  window: { flex: 1, backgroundColor: lifestyleOverlayColor },
  // A browser gives it the focus first and would draw a frame around the screen.
  scrim: { outlineWidth: 0 },
  room: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 20 },
  card: { ...lifestyleDialogStyle, width: '100%', maxWidth: 440, maxHeight: '90%', overflow: 'hidden' },
  header: { minHeight: 56, flexDirection: 'row', alignItems: 'center', paddingLeft: 18, paddingRight: 6 },
  title: { ...homeTitleStyle, flex: 1, fontSize: 19, lineHeight: 26, color: palette.ink, paddingVertical: 8 },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  blocked: { opacity: 0.3 },
  line: { height: 1, backgroundColor: glaze.lilacLine },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: 18, paddingVertical: 16 },
  footer: { paddingHorizontal: 18, paddingVertical: 12 },
})
