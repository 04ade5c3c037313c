/*
 * Lays out the partner with his level caption, two small chips at the top right and three round
 * actions below him. What it shows comes from the props: the status switches the figure, the
 * caption, the chip layout and the main action's words between active and inactive. Taps leave
 * through the callbacks, either as a route for onNavigate or through onOpenGroup and onMain;
 * nothing here keeps state of its own.
 */
import { type ImageRequireSource, StyleSheet, Text, View } from 'react-native'

import type { AppPath } from '#/ui/appPaths'
import { Glyph } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { glaze, homeLabelStyle, homePlayfulStyle, homeTitleStyle, palette } from '#/ui/theme'

import { sportPictures } from '../pictures'
import { SportCharacter } from './SportCharacter'
import type { SportHomeState } from '../sportHome'
import { SpringyPress } from './SpringyPress'

/**
 * The visible label is short, so screen readers get the spoken text instead: 官方群 is read as 官方QQ群.
 * The minimum height of 40 plus a hitSlop of 4 on each side makes a touch area at least 48 high.
 */
const Chip = ({
  label,
  spoken,
  icon,
  onPress,
}: {
  label: string
  spoken: string
  icon: 'chatbubbles-outline' | 'list-outline'
  onPress: () => void
}) => (
  <SpringyPress accessibilityLabel={spoken} onPress={onPress} hitSlop={4} style={styles.chip}>
    <Glyph name={icon} size={16} color={glaze.plum} />
    <Text maxFontSizeMultiplier={1.4} style={styles.chipLabel}>
      {label}
    </Text>
  </SpringyPress>
)

interface StageActionProps {
  label: string
  /**
   * Falls back to the label through the default in the destructuring, as happens for 大玩家.
   */
  spoken?: string
  picture: ImageRequireSource
  /** The width of the disc under the picture. */
  size: number
  /**
   * Affects the label's style alone; the larger disc of the main action comes from size.
   */
  main?: boolean
  disabled?: boolean
  /**
   * Halves the opacity but doesn't block taps; disabled does that. At the top level the main
   * action is disabled yet fully opaque, while a running claim or upgrade gives it both.
   */
  dimmed?: boolean
  onPress: () => void
}

/**
 * The picture takes 66% of the disc, so a disc of 54 holds one of about 35.6. The disc's corner
 * radius of 34 is half of the largest size in use, 68; a bigger disc would lose its round shape
 * unless the radius grows too.
 */
const StageAction = ({ label, spoken = label, picture, size, main, disabled, dimmed, onPress }: StageActionProps) => (
  <View style={styles.action}>
    <SpringyPress
      accessibilityLabel={spoken}
      accessibilityState={{ disabled: !!disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[styles.actionFace, dimmed && styles.dimmed]}
    >
      <View style={[styles.disc, { width: size, height: size }]}>
        <Picture
          source={picture}
          style={{ width: size * 0.66, height: size * 0.66 }}
          contentFit="contain"
          aria-hidden
        />
      </View>
      <Text maxFontSizeMultiplier={1.4} style={[styles.actionLabel, main && styles.mainLabel]}>
        {label}
      </Text>
    </SpringyPress>
  </View>
)

export interface StageProps {
  state: SportHomeState
  isTop: boolean
  /** A claim or an upgrade is under way. */
  busy: boolean
  compact: boolean
  /**
   * Caps the figure and its caption together. Up to that height the block takes the free space of
   * the stage, starting from a basis of 0 with a minimum of 104.
   */
  maxHeight: number
  onNavigate: (path: AppPath) => void
  onOpenGroup: () => void
  onMain: () => void
}

/** The partner with everything that one does for him. */
export const Stage = ({ state, isTop, busy, compact, maxHeight, onNavigate, onOpenGroup, onMain }: StageProps) => {
  // Both reads of state.level are guarded by this flag, so an inactive partner gets no level and
  // the caption 未激活.
  const active = state.status === 'active'
  // For the two side actions; the main one takes 56 or 68. The row aligns its items at the bottom,
  // so the bigger disc rises above its neighbours.
  const discSize = compact ? 46 : 54
  return (
    <View style={styles.stage}>
      <View style={[styles.partner, { maxHeight }]}>
        <SportCharacter active={active} level={active ? state.level : undefined} />
        <View style={styles.caption} pointerEvents="none">
          <Text maxFontSizeMultiplier={1.4} style={[styles.captionText, active && styles.level]}>
            {active ? `lv.${state.level}` : '未激活'}
          </Text>
        </View>
      </View>
      <View style={[styles.chips, !active && styles.chipsAboveSleeper]}>
        <Chip label="官方群" spoken="官方QQ群" icon="chatbubbles-outline" onPress={onOpenGroup} />
        <Chip label="记录" spoken="领取记录" icon="list-outline" onPress={() => onNavigate('/movement-records')} />
      </View>
      <View style={styles.actions}>
        <StageAction
          label="大玩家"
          picture={sportPictures.crown}
          size={discSize}
          onPress={() => onNavigate('/big-player')}
        />
        <StageAction
          main
          label={active ? (isTop ? '已满级' : '升级') : '激活'}
          spoken={active ? '人物升级' : '激活人物'}
          picture={sportPictures.upgrade}
          size={compact ? 56 : 68}
          disabled={busy || isTop}
          dimmed={busy}
          onPress={onMain}
        />
        <StageAction
          label="邀请"
          spoken="邀请好友"
          picture={sportPictures.invite}
          size={discSize}
          onPress={() => onNavigate('/invite-friends')}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  stage: { flexGrow: 1, justifyContent: 'flex-end' },
  // On a small phone he makes room, so that the day's reward is in sight without scrolling.
  partner: { flexGrow: 1, flexBasis: 0, minHeight: 104, alignItems: 'center' },
  caption: {
    marginTop: -6,
    paddingHorizontal: 14,
    paddingVertical: 2,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: 'rgba(255, 255, 255, 0.7)',
    backgroundColor: glaze.action,
  },
  captionText: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: palette.white },
  level: { ...homePlayfulStyle, fontSize: 18 },
  chips: { position: 'absolute', top: 8, right: 0, gap: 10, alignItems: 'flex-end' },
  // His snoring rises where the second one would stand.
  chipsAboveSleeper: { flexDirection: 'row' },
  chip: {
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 12,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: palette.white,
    backgroundColor: 'rgba(251, 249, 255, 0.78)',
  },
  chipLabel: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: glaze.plum },
  actions: { flexDirection: 'row', alignItems: 'flex-end', marginTop: 8 },
  action: { flex: 1, alignItems: 'center' },
  actionFace: { minWidth: 76, alignItems: 'center', gap: 3 },
  dimmed: { opacity: 0.5 },
  disc: {
    borderRadius: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: palette.white,
    backgroundColor: 'rgba(251, 249, 255, 0.86)',
    boxShadow: '0 4px 12px rgba(91, 63, 168, 0.16)',
  },
  actionLabel: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: glaze.plum },
  mainLabel: { ...homeTitleStyle, fontSize: 15, lineHeight: 20 },
})
