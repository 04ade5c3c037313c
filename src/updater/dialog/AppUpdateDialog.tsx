/*
 * Shows the updater's current message as a card in a modal: picture, title, version, notes or
 * detail, and below them progress, a wait or the buttons. It keeps no state; what is visible
 * follows from the props, and presses go back through the callbacks. The modal lies above the rest
 * of the app, so it carries its own toast layer and its own press pause. The text scrolls while
 * the footer stays in place, which keeps the buttons in reach on a low screen.
 */
import { ActivityIndicator, Modal, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SportGradient } from '#/ui/backdrop/SportGradient'
import { ToastLayer } from '#/ui/feedback/ToastLayer'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { PressPause } from '#/ui/press/PressPause'
import {
  glaze,
  homeLabelStyle,
  homeNumberStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestyleOverlayColor,
  palette,
  systemTypography,
  typography,
} from '#/ui/theme'
import { AppUpdateArt } from './AppUpdateArt'
import { NEW_VERSION } from './dialogContent'

export interface PrimaryAction {
  label: string
  /**
   * The result is dropped, so the action has to report its own failures.
   */
  action: () => unknown
}

export interface AppUpdateDialogProps {
  visible: boolean
  title: string
  detail: string
  /**
   * An empty version or empty release notes leave out their part of the card.
   */
  version: string
  releaseNotes: string
  /** How much has been downloaded, 0 to 1; absent when nothing downloads. */
  progress?: number
  /** What is being waited for, beside a spinner. */
  waitLabel?: string
  isError: boolean
  /**
   * Decides both on the button for later and on the system's request to close.
   */
  canDismiss: boolean
  onDismiss: () => void
  primaryAction?: PrimaryAction
}

/**
 * Has the proportions of the drawing's canvas, so at full height nothing of it is cut off.
 */
const ART = { width: 700, height: 360 }

const Progress = ({ progress }: { progress: number }) => {
  // Bar, label and screen reader value all use this one rounded number: 0.254 gives 25 in each.
  // Rounding also shows 100 from 0.995 on, before the download is over.
  const percent = Math.round(progress * 100)
  return (
    <View style={styles.waiting}>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel="更新下载进度"
        accessibilityValue={{ min: 0, max: 100, now: percent }}
        style={styles.track}
      >
        <View style={[styles.fill, { width: `${percent}%` }]}>
          <SportGradient horizontal colors={['#5FA8FF', '#8B6DF2']} />
        </View>
      </View>
      <Text style={styles.percent}>{`已下载 ${percent}%`}</Text>
    </View>
  )
}

/** One card over everything, as long as the updater has something to say. */
export const AppUpdateDialog = ({ visible, canDismiss, onDismiss, ...content }: AppUpdateDialogProps) => (
  <Modal
    visible={visible}
    aria-label={content.title}
    transparent
    animationType="fade"
    statusBarTranslucent
    navigationBarTranslucent
    onRequestClose={() => {
      // Android's back button ends up here. Without the check it would close an update that must
      // not be put off.
      if (canDismiss) onDismiss()
    }}
  >
    <UpdateCard {...content} canDismiss={canDismiss} onDismiss={onDismiss} />
    <ToastLayer />
  </Modal>
)

/**
 * Separate from the modal so that size and insets are read in the card itself. Its greatest height
 * is the window less the insets and the scrim's padding of 24 above and below: 800 with insets of
 * 40 and 20 leaves 692.
 */
const UpdateCard = ({
  title,
  detail,
  version,
  releaseNotes,
  progress,
  waitLabel,
  isError,
  canDismiss,
  onDismiss,
  primaryAction,
}: Omit<AppUpdateDialogProps, 'visible'>) => {
  const window = useWindowDimensions()
  const insets = useSafeAreaInsets()
  // The 32 is the scrim's side padding of 16, twice. A window of 320 gives 288, and from 392 on
  // the card stays at 360.
  const width = Math.min(360, window.width - 32)
  // An offer is known by its title alone, so the title must come from this same constant. It gets
  // the larger lettering, and its detail gives way to the release notes when there are any.
  const isOffer = title === NEW_VERSION
  // Compared with undefined because a progress of 0 is a download that has just begun. While busy,
  // both buttons are hidden.
  const isBusy = progress !== undefined || waitLabel !== undefined
  // With nothing to show, the footer is left out whole, or its padding would remain as an empty
  // strip.
  const footer = isBusy || canDismiss || primaryAction !== undefined
  // The picture takes its natural height, about 185 at a width of 360, but at most 30% of the
  // window: a window 400 high leaves it 120, and the drawing is cropped. A version that already
  // begins with v in either case is kept, while 1.2 becomes V1.2.
  return (
    <View tabIndex={-1} style={[styles.scrim, { paddingTop: insets.top + 24, paddingBottom: insets.bottom + 24 }]}>
      <View
        style={[styles.card, { width, maxHeight: window.height - insets.top - insets.bottom - 48 }]}
        accessibilityViewIsModal
      >
        <ScrollView style={styles.scroller} bounces={false} overScrollMode="never">
          <View
            style={{ height: Math.min((width * ART.height) / ART.width, window.height * 0.3) }}
            pointerEvents="none"
            aria-hidden
            importantForAccessibility="no-hide-descendants"
          >
            <AppUpdateArt />
          </View>
          <View style={styles.content}>
            <View style={styles.heading}>
              <Text accessibilityRole="header" style={[styles.title, isOffer && styles.offerTitle]}>
                {title}
              </Text>
              {version ? <Text style={styles.version}>{/^v/i.test(version) ? version : `V${version}`}</Text> : null}
            </View>
            {releaseNotes ? (
              <View style={styles.notes}>
                <Text style={styles.notesLabel}>更新内容：</Text>
                <Text selectable style={styles.notesText}>
                  {releaseNotes}
                </Text>
              </View>
            ) : null}
            {releaseNotes && isOffer ? null : (
              <Text accessibilityLiveRegion="polite" style={[styles.detail, isError && styles.error]}>
                {detail}
              </Text>
            )}
          </View>
        </ScrollView>
        {footer ? (
          <View style={styles.footer}>
            {progress !== undefined ? <Progress progress={progress} /> : null}
            {waitLabel ? (
              <View style={styles.wait}>
                <ActivityIndicator size="small" color={palette.violet} />
                <Text style={styles.percent}>{waitLabel}</Text>
              </View>
            ) : null}
            {!isBusy && primaryAction ? (
              <GoldButton compact label={primaryAction.label} onPress={() => void primaryAction.action()} />
            ) : null}
            {!isBusy && canDismiss ? (
              <View style={styles.later}>
                <TextButton label="稍后更新" onPress={onDismiss} />
              </View>
            ) : null}
          </View>
        ) : null}
      </View>
      <PressPause />
    </View>
  )
}

/**
 * The scroller may shrink but not grow, so a short text gives a small card and a long one scrolls
 * once the card has reached its greatest height. Hidden overflow cuts the picture to the card's
 * round corners and the gradient to those of the bar.
 */
const styles = StyleSheet.create({
  scrim: {
    flex: 1,
    // A browser gives it the focus first and would draw a frame around the screen.
    outlineStyle: 'solid',
    outlineWidth: 0,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
    backgroundColor: lifestyleOverlayColor,
  },
  card: {
    borderRadius: 24,
    overflow: 'hidden',
    backgroundColor: palette.white,
    boxShadow: '0 18px 44px rgba(41, 30, 69, 0.3)',
  },
  scroller: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: 22, paddingTop: 16, paddingBottom: 6, gap: 12 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: 8 },
  title: {
    ...homeTitleStyle,
    fontFamily: systemTypography.display,
    fontWeight: '700',
    fontSize: 21,
    lineHeight: 30,
    color: glaze.plum,
    textAlign: 'center',
  },
  offerTitle: {
    fontFamily: typography.brandDisplay,
    fontWeight: '400',
    fontSize: 28,
    lineHeight: 38,
    transform: [{ skewX: '-7deg' }],
  },
  version: {
    ...homeNumberStyle,
    fontSize: 13,
    lineHeight: 18,
    paddingHorizontal: 9,
    paddingVertical: 3,
    borderRadius: 12,
    overflow: 'hidden',
    color: palette.violet,
    backgroundColor: glaze.lilacPale,
  },
  notes: { gap: 4, padding: 14, borderRadius: 14, backgroundColor: glaze.porcelain },
  notesLabel: { ...homeLabelStyle, fontSize: 14, lineHeight: 21, color: glaze.plum },
  notesText: { ...homeTextStyle, fontSize: 14, lineHeight: 23, color: '#4A4560' },
  detail: { ...homeTextStyle, fontSize: 15, lineHeight: 23, textAlign: 'center', color: glaze.plumMuted },
  error: { color: glaze.danger },
  footer: { paddingHorizontal: 22, paddingTop: 12, paddingBottom: 18 },
  later: { alignItems: 'center', marginTop: 6, marginBottom: -8 },
  waiting: { gap: 8 },
  track: { height: 10, borderRadius: 5, overflow: 'hidden', backgroundColor: glaze.lilacLine },
  fill: { height: 10, borderRadius: 5, overflow: 'hidden' },
  percent: { ...homeNumberStyle, fontSize: 14, lineHeight: 20, textAlign: 'center', color: glaze.plumMuted },
  wait: { minHeight: 40, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
})
