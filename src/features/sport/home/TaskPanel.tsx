/*
 * Shows today's steps against the target, a progress bar, and the reward with its claim button.
 * The numbers arrive in `figures` and the button's wording comes from `claimButton`, which works
 * from `state`, so both props must stem from the same home or the bar and the button will
 * contradict each other. A press leaves through `onClaim`, and its progress returns as the
 * `claiming` and `claimUnconfirmed` props.
 */
import { useEffect, useState } from 'react'
import { ActivityIndicator, Animated, Easing, StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Picture } from '#/ui/picture/Picture'
import { Press } from '#/ui/press/Press'
import { Badge } from '#/ui/text/Badge'
import { FitText } from '#/ui/text/FitText'
import {
  glaze,
  homeLabelStyle,
  homeNumberStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestylePanelStyle,
  palette,
  secondaryActionLabelStyle,
} from '#/ui/theme'

import { sportPictures } from './pictures'
import { claimButton, type sportFigures, type SportHomeState } from './sportHome'
import { SpringyPress } from './stage/SpringyPress'
import { useRisingNumber } from './useRisingNumber'

/**
 * From this count on the number takes a smaller font: 99,999 is drawn at 42, or 32 when compact,
 * and 100,000 at 30 in both.
 */
const LONG_COUNT = 100_000
const FILL_MS = 900

/**
 * `percent` alone sets the drawn width and is expected between 0 and 100. `steps` and `target`
 * serve only the accessibility values.
 */
const ProgressBar = ({ steps, target, percent }: { steps: number | null; target: number; percent: number }) => {
  // Begins at the first percentage, so the bar is already filled when it appears and moves only on
  // later changes. State keeps the same animated value across renders.
  const [fill] = useState(() => new Animated.Value(percent))
  // The move starts from wherever the fill stands. A new percentage during a move takes over from
  // there, since starting an animation on a value stops the one that was running on it.
  useEffect(() => {
    // A width can't be animated by the native driver.
    const move = { toValue: percent, duration: FILL_MS, easing: Easing.out(Easing.cubic), useNativeDriver: false }
    Animated.timing(fill, move).start()
  }, [fill, percent])
  // Without a count there is no number to announce, only a text. `aria-valuenow` stops at the
  // target so that it can't pass `aria-valuemax`: 9,200 steps of 8,000 are announced as 8,000 and
  // 100%.
  const value =
    steps === null
      ? { 'aria-valuetext': '尚未同步' }
      : {
          'aria-valuemin': 0,
          'aria-valuemax': target,
          'aria-valuenow': Math.min(steps, target),
          'aria-valuetext': `${percent}%`,
        }
  return (
    <View accessible role="progressbar" aria-label="今日运动进度" {...value} style={styles.track}>
      <Animated.View
        style={[styles.fill, { width: fill.interpolate({ inputRange: [0, 100], outputRange: ['0%', '100%'] }) }]}
      >
        <SportGradient horizontal colors={['#FFE95B', '#FFC31D']} />
      </Animated.View>
    </View>
  )
}

export interface TaskPanelProps {
  state: SportHomeState
  /**
   * Must be computed from the same `state` that is passed beside it.
   */
  figures: ReturnType<typeof sportFigures>
  claiming: boolean
  /**
   * The outcome of a claim is not known yet. The button then offers to check it and stays
   * pressable.
   */
  claimUnconfirmed: boolean
  /**
   * Changes only the badge, and only for an active partner whose target isn't reached.
   */
  refreshing: boolean
  compact: boolean
  onOpenHelp: () => void
  onClaim: () => void
}

/** Today's steps against the target, and what they earn. */
export const TaskPanel = ({ state, figures, refreshing, compact, onOpenHelp, onClaim, ...claim }: TaskPanelProps) => {
  const { target, steps, percent, reward, reached } = figures
  // Feeds just the visible number. The spoken label and the choice of font use `steps` itself, so
  // they don't depend on what is shown in between.
  const shownSteps = useRisingNumber(steps)
  const active = state.status === 'active'
  // The test of `active` also narrows the union, which is what lets the reward row read
  // `claimedReward`. A claimed day shows the booked amount, say 5.0, and falls back to the daily
  // reward of 5.8 when none was told.
  const isClaimed = active && state.rewardClaimed
  // The first match wins, so a reached target hides a running refresh. An empty text means no
  // badge, as with 5,000 of 8,000 steps and nothing under way.
  const goal = reached ? '已达标' : !active ? '待激活' : refreshing ? '同步中' : ''
  // `claim` is the rest of the props, `claiming` and `claimUnconfirmed`. A prop added later ends
  // up in it too unless it is destructured by name.
  const button = claimButton(state, claim)
  // A disabled button loses its gradient, which uncovers the flat background of `claimDisabled`.
  // While a claim runs the spinner takes the gift's place, and `busy` tells a screen reader about
  // it, because the spoken label stays that of the idle button.
  return (
    <View style={[styles.panel, compact && styles.compactPanel]}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          今日步数
        </Text>
        <Press label="计步说明" onPress={onOpenHelp} hitSlop={12} style={styles.help}>
          <Text style={secondaryActionLabelStyle}>计步说明</Text>
        </Press>
      </View>

      <View accessible aria-label={`今日步数 ${steps ?? '尚未同步'}，目标 ${target} 步`} style={styles.steps}>
        <View style={styles.count}>
          <FitText
            maxFontSizeMultiplier={1.3}
            style={[
              styles.number,
              compact && styles.compactNumber,
              steps !== null && steps >= LONG_COUNT && styles.longNumber,
            ]}
          >
            {shownSteps ?? '—'}
          </FitText>
        </View>
        <Text style={styles.target}>目标{target}步</Text>
        {goal ? <Badge tone={reached ? 'green' : 'lilac'}>{goal}</Badge> : null}
      </View>

      <ProgressBar steps={steps} target={target} percent={percent} />

      <View style={styles.reward}>
        <Text style={styles.rewardLabel}>{isClaimed ? '已领' : '奖励'}</Text>
        <AssetAmount
          asset="equity"
          value={isClaimed ? (state.claimedReward ?? reward) : reward}
          size={24}
          style={styles.rewardAmount}
          textStyle={styles.rewardNumber}
        />
        <View style={styles.right}>
          <SpringyPress
            accessibilityLabel={button.spoken}
            accessibilityState={{ disabled: button.disabled, busy: claim.claiming }}
            disabled={button.disabled}
            onPress={onClaim}
            style={[styles.claim, button.disabled ? styles.claimDisabled : styles.claimReady]}
          >
            {button.disabled ? null : (
              <SportGradient vertical colors={['#FFF58D', '#FFE95B', '#FFCE31']} middleStop={0.26} />
            )}
            {claim.claiming ? (
              <ActivityIndicator size="small" color={glaze.plum} />
            ) : (
              <Picture
                source={sportPictures.gift}
                style={[styles.gift, button.disabled && styles.paleGift]}
                contentFit="contain"
                aria-hidden
              />
            )}
            <Text maxFontSizeMultiplier={1.4} style={[styles.claimLabel, button.disabled && styles.claimLabelDisabled]}>
              {button.label}
            </Text>
          </SpringyPress>
        </View>
      </View>
    </View>
  )
}

/**
 * The compact, long and disabled styles hold just the differences and work only after their base
 * style in an array, where the later entry wins. `longNumber` leaves the line height alone, so the
 * row doesn't jump at six digits. `right` takes the free space on its left, which keeps the button
 * at the right edge even when the reward row wraps.
 */
const styles = StyleSheet.create({
  panel: { ...lifestylePanelStyle, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 14, gap: 10 },
  compactPanel: { paddingHorizontal: 12, paddingTop: 8, paddingBottom: 10, gap: 7 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, color: glaze.plum },
  help: { paddingVertical: 2 },
  steps: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 10 },
  count: { flexShrink: 1, minWidth: 60 },
  number: { ...homeNumberStyle, fontSize: 42, lineHeight: 50, color: palette.ink },
  compactNumber: { fontSize: 32, lineHeight: 40 },
  longNumber: { fontSize: 30 },
  target: { ...homeTextStyle, flexGrow: 1, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  track: { height: 14, borderRadius: 7, overflow: 'hidden', backgroundColor: glaze.lilacLine },
  fill: { height: '100%', borderRadius: 7, overflow: 'hidden' },
  reward: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, marginTop: 2 },
  rewardLabel: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  rewardAmount: { flexGrow: 1, flexShrink: 1, flexBasis: 72 },
  rewardNumber: { fontSize: 20, lineHeight: 28 },
  right: { marginLeft: 'auto' },
  claim: {
    minHeight: 48,
    minWidth: 118,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderRadius: 16,
    borderBottomWidth: 2,
    overflow: 'hidden',
  },
  claimReady: { backgroundColor: '#FFE95B', borderBottomColor: '#F0B422' },
  claimDisabled: { backgroundColor: '#E9E3F4', borderBottomColor: '#DAD1EA' },
  gift: { width: 24, height: 24 },
  paleGift: { opacity: 0.45 },
  claimLabel: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, color: glaze.plum },
  claimLabelDisabled: { color: glaze.plumMuted },
})
