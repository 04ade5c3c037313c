/*
 * Shows who a team member is, in two forms chosen by `detail`: a compact line for the list, or the
 * fuller head of the member's own page. Both read the same `PromotionFriend` and share avatar,
 * name, number and badge. The font scale decides where the badge goes, and the detail form adds
 * the tier with its character level, today's claim and the registration.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { Avatar } from '#/ui/picture/Avatar'
import { displayDate } from '#/ui/text/displayDate'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { PromotionFriend } from '../protocol'
import { MembershipEmblem } from '../tier/MembershipEmblem'

/**
 * Exported so that the list card can speak the same words that the badge shows.
 */
export const effectiveText = ({ member }: PromotionFriend) => (member.effective ? '推广有效' : '推广无效')

/**
 * The `effective` styles follow the base ones and override their colours; React Native ignores the
 * `false` left in the list when the member isn't effective.
 */
const StatusBadge = ({ friend }: { friend: PromotionFriend }) => {
  const { effective } = friend.member
  return (
    <View style={[styles.badge, effective && styles.effective]}>
      <Text style={[styles.badgeText, effective && styles.effectiveText]}>{effectiveText(friend)}</Text>
    </View>
  )
}

/** From here on the badge would leave the name no room beside it. */
const LARGE_FONT = 1.2

/**
 * The inviter is named at depth 2 alone, since a direct friend was invited by the user. When the
 * reply has no inviter, a general word for an earlier member takes the place of the name.
 */
const Registration = ({ friend: { registeredAt, depth, inviter } }: { friend: PromotionFriend }) => (
  <View>
    <Text style={styles.note}>{`注册 ${displayDate(registeredAt)}`}</Text>
    {depth === 2 ? <Text style={styles.note}>{`邀请人 ${inviter?.nickname ?? '历史成员'}`}</Text> : null}
  </View>
)

/** Who a member of the team is: a line of the list, or with `detail` the head of the member's own page. */
export const FriendIdentity = ({ friend, detail = false }: { friend: PromotionFriend; detail?: boolean }) => {
  const { nickname, userNo, avatarUrl, member, claimStatus } = friend
  // The hook renders again when the system's font size changes. The comparison is strict: at 1.2
  // the badge is still beside the name, at 1.3 it moves below.
  const isLarge = useWindowDimensions().fontScale > LARGE_FONT
  // Built once and placed at one of two spots further down, never both. The chevron is left out in
  // `detail`, as the member's page is already open.
  const status = (
    <View style={isLarge ? styles.statusBelow : styles.status}>
      <StatusBadge friend={friend} />
      {detail ? null : <Glyph name="chevron-forward" size={18} color="#A99BC4" />}
    </View>
  )
  // The avatar is hidden from screen readers together with its descendants. In the list the
  // nickname is cut to one line to keep the rows even; in `detail` it wraps in full and the user
  // number can be selected for copying.
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <View aria-hidden importantForAccessibility="no-hide-descendants">
          <Avatar uri={avatarUrl} size={detail ? 60 : 48} />
        </View>
        <View style={styles.names}>
          <Text numberOfLines={detail ? undefined : 1} style={[styles.nickname, detail && styles.largeNickname]}>
            {nickname}
          </Text>
          <Text selectable={detail} style={styles.note}>{`用户号 ${userNo}`}</Text>
          {detail ? null : (
            <View style={styles.membership}>
              <MembershipEmblem level={member.tier.level} size={28} />
              <FitText minimumFontScale={0.6} style={styles.tier}>
                {`${member.tier.name} · Lv.${member.characterLevel}`}
              </FitText>
            </View>
          )}
          {isLarge ? status : null}
        </View>
        {isLarge ? null : status}
      </View>
      {detail ? (
        <>
          <View style={styles.facts}>
            <Text style={styles.tier}>{`${member.tier.name} · 角色 Lv.${member.characterLevel}`}</Text>
            <Text style={styles.note}>{`今日${claimStatus.claimedToday ? '已领取' : '未领取'}股权`}</Text>
          </View>
          <Registration friend={friend} />
        </>
      ) : null}
    </View>
  )
}

/**
 * `flex: 1` with `minWidth: 0` lets the names give way, so a long nickname is cut instead of
 * pushing the badge out. `status` stretches to the height of the row, which puts the badge at its
 * top and the chevron at its bottom.
 */
const styles = StyleSheet.create({
  block: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1, minWidth: 0, gap: 1 },
  nickname: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, color: palette.ink },
  largeNickname: { fontSize: 19, lineHeight: 26 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  membership: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  tier: { ...homeLabelStyle, flexShrink: 1, fontSize: 13, lineHeight: 19, color: glaze.plum },
  status: { alignSelf: 'stretch', alignItems: 'flex-end', justifyContent: 'space-between', gap: 8 },
  statusBelow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginTop: 4 },
  badge: { borderRadius: 10, paddingHorizontal: 8, paddingVertical: 2, backgroundColor: '#EEE8F2' },
  effective: { backgroundColor: '#E9F4EF' },
  badgeText: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: '#796B86' },
  effectiveText: { color: '#3C7460' },
  facts: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
})
