/*
 * Lays out the membership card: a metal plate behind everything, the tier's name beside its
 * emblem, and below them the meters towards the next tier. The tier's level alone picks finish and
 * emblem, and the finish then colours text, dividers and bars, which keeps the card in one tone.
 * The counts come ready from upgradeProgress; nothing is fetched or kept in state here. Without
 * progress, a line saying that the top is reached takes the place of the meters.
 */
import { StyleSheet, Text, View } from 'react-native'

import { homeLabelStyle, homeNumberStyle, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { PromotionMember, UpgradeProgress } from '../protocol'
import { finishOf, type MemberFinish } from './finishes'
import { MembershipEmblem } from './MembershipEmblem'
import { MetalSurface } from './MetalSurface'

interface ProgressProps {
  label: string
  current: number
  required: number
  /**
   * Taken as it comes, not worked out from the two counts; it alone decides what the hint says.
   */
  remaining: number
  finish: MemberFinish
}

const Progress = ({ label, current, required, remaining, finish: { ink, accent } }: ProgressProps) => {
  // Nothing required counts as done, which also keeps 0 / 0 from making the width NaN%. With 3 of
  // 5 the bar is 60% wide; with 7 of 5 it stops at 100% while the figures still read 7/5.
  const done = required === 0 ? 1 : Math.min(1, current / required)
  const hint = remaining ? `还差 ${remaining} 人` : '已达标'
  // The spoken value is capped like the bar, so that it stays within max, while its text keeps the
  // true count. The track's colour is the ink with two alpha digits appended, 30 in hex or about
  // 19%, which works only while inks are six-digit hex.
  return (
    <View style={styles.meter}>
      <View style={styles.line}>
        <Text style={[styles.small, { color: ink }]}>{label}</Text>
        <Text style={[styles.figures, { color: ink }]}>{`${current}/${required}`}</Text>
      </View>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={label}
        accessibilityValue={{
          min: 0,
          max: required,
          now: Math.min(current, required),
          text: `${current}/${required}，${hint}`,
        }}
        style={[styles.track, { backgroundColor: `${ink}30` }]}
      >
        <View style={[styles.bar, { width: `${done * 100}%`, backgroundColor: accent }]} />
      </View>
      <Text style={[styles.small, { color: ink }]}>{hint}</Text>
    </View>
  )
}

export interface MetalMembershipCardProps {
  member: PromotionMember
  /** None at the highest tier. */
  upgradeProgress: UpgradeProgress | null
}

/** The user's tier, plated after its level, and the way to the next one. */
export const MetalMembershipCard = ({ member, upgradeProgress: next }: MetalMembershipCardProps) => {
  const { tier, characterLevel, effective, active } = member
  // An unknown level still gets a finish here and an emblem below, both by fallback, so the card
  // needs no check of its own.
  const finish = finishOf(tier.level)
  const ink = { color: finish.ink }
  // Either the member or the progress can report the lapse. At the highest tier next is null, so
  // only the member's own flag counts.
  const isLapsed = !effective || next?.selfEffective === false
  // MetalSurface has to stay the first child, since later siblings are painted over it. The active
  // flag only chooses between the two notes, and matters just when isLapsed holds.
  return (
    <View style={[styles.card, { backgroundColor: finish.face, borderColor: finish.edge }]}>
      <MetalSurface finish={finish} />
      <View style={styles.identity}>
        <View style={styles.names}>
          <Text accessibilityRole="header" style={[styles.tier, ink]}>
            {tier.name}
          </Text>
          <View style={styles.facts}>
            <Text style={[styles.fact, ink]}>{`角色 Lv.${characterLevel}`}</Text>
            <View style={[styles.divider, { backgroundColor: finish.accent }]} />
            <Text style={[styles.fact, ink]}>{effective ? '推广有效' : '推广无效'}</Text>
          </View>
        </View>
        <MembershipEmblem level={tier.level} />
      </View>
      <View style={[styles.upgrade, { borderTopColor: `${finish.ink}38` }]}>
        {next ? (
          <>
            <Text style={[styles.fact, ink]}>{`下一等级 · ${next.nextName}`}</Text>
            <View style={styles.meters}>
              <Progress
                label="有效直推"
                current={next.directCurrent}
                required={next.directRequired}
                remaining={next.directRemaining}
                finish={finish}
              />
              <Progress
                label="有效间推"
                current={next.indirectCurrent}
                required={next.indirectRequired}
                remaining={next.indirectRemaining}
                finish={finish}
              />
            </View>
          </>
        ) : (
          <Text style={[styles.fact, ink]}>已达到最高会员等级</Text>
        )}
        {isLapsed ? (
          <Text style={[styles.small, ink]}>
            {active ? '领取运动股权可恢复推广资格，失效期间不补发。' : '账号当前不可参与推广收益。'}
          </Text>
        ) : null}
      </View>
    </View>
  )
}

/**
 * The card's overflow cuts the plate to the round corners. minWidth 0 lets a long tier name wrap
 * instead of pushing the emblem out. Two meters need 124 + 20 + 124 = 268 units to stand side by
 * side; with less room the second wraps below the first.
 */
const styles = StyleSheet.create({
  card: {
    borderRadius: 20,
    borderWidth: 1,
    overflow: 'hidden',
    boxShadow: '0 8px 20px rgba(47, 33, 92, 0.22)',
  },
  identity: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 18,
    paddingTop: 14,
    paddingBottom: 10,
  },
  names: { flex: 1, minWidth: 0, gap: 6 },
  tier: { ...homeTitleStyle, fontSize: 26, lineHeight: 34 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  fact: { ...homeLabelStyle, fontSize: 14, lineHeight: 20 },
  divider: { width: 1, height: 12, opacity: 0.65 },
  upgrade: {
    gap: 8,
    marginHorizontal: 18,
    paddingTop: 10,
    paddingBottom: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  meters: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 20, rowGap: 8 },
  meter: { flex: 1, minWidth: 124, gap: 5 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 6 },
  small: { ...homeTextStyle, fontSize: 12, lineHeight: 17 },
  figures: { ...homeNumberStyle, fontSize: 13, lineHeight: 17 },
  track: { height: 3, borderRadius: 2, overflow: 'hidden' },
  bar: { height: 3, borderRadius: 2 },
})
