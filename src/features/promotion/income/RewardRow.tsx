import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph } from '#/ui/icons/Glyph'
import { Avatar } from '#/ui/picture/Avatar'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { assetPictures } from '#/ui/pictures'
import { DisclosureTitle } from '#/ui/press/Disclosure'
import { Press } from '#/ui/press/Press'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import { promotionAssetLabels, promotionDisplayAssets } from '../labels'
import type { PromotionReward } from '../protocol'

const businessText = ({ business, sourceName }: PromotionReward) => {
  const name = business.name || sourceName
  switch (business.source) {
    case 'MOVEMENT':
      return `运动领取 · ${business.businessDate}`
    case 'BLIND_BOX':
      return `${name} · 第${business.dayNo}/${business.totalDays}期`
    case 'AI':
      return `${name} · 第${business.sequence}次 · ${business.won ? '中奖' : '未中奖'}`
  }
}

const BusinessLine = ({ row }: { row: PromotionReward }) => (
  <View style={[styles.line, styles.business]}>
    {row.business.source === 'MOVEMENT' ? null : (
      <View aria-hidden importantForAccessibility="no-hide-descendants">
        <ProductThumbnail
          source={row.business.imageUrl ? { uri: row.business.imageUrl } : assetPictures.candy}
          label=""
          style={styles.picture}
        />
      </View>
    )}
    <Text style={styles.note}>{businessText(row)}</Text>
  </View>
)

interface SourceUserProps {
  user: PromotionReward['sourceUser']
  compact: boolean
  onFriend: (id: string) => void
}

/** Who the reward came from; a member of the user's own team leads to the member's page. */
const SourceUser = ({ user, compact, onFriend }: SourceUserProps) => {
  const nickname = user?.nickname ?? '历史成员'
  const content = (
    <>
      {compact ? null : (
        <View aria-hidden importantForAccessibility="no-hide-descendants">
          <Avatar uri={user?.avatarUrl} size={32} />
        </View>
      )}
      <View style={styles.person}>
        <Text numberOfLines={1} style={styles.nickname}>
          {nickname}
        </Text>
        {user && !compact ? <Text selectable style={styles.note}>{`用户号 ${user.userNo}`}</Text> : null}
      </View>
    </>
  )
  if (!user?.depth) return <View style={[styles.line, styles.user]}>{content}</View>
  return (
    <Press label={`查看${nickname}`} onPress={() => onFriend(user.id)} style={[styles.line, styles.user]}>
      {content}
      <View>
        <Glyph name="chevron-forward" size={15} color="#A99BC4" />
      </View>
    </Press>
  )
}

export interface RewardRowProps {
  row: PromotionReward
  onFriend: (id: string) => void
  compact?: boolean
  hideSourceUser?: boolean
}

/** One reward that has been paid, and on demand how it was worked out. */
export const RewardRow = ({ row, onFriend, compact = false, hideSourceUser = false }: RewardRowProps) => {
  const [isExplained, setExplained] = useState(false)
  const label = compact ? '计算说明' : isExplained ? '收起计算说明' : '查看计算说明'
  const time = <Text style={styles.note}>{`到账 ${displayDate(row.createdAt)}`}</Text>
  const heading = <Text style={styles.heading}>{`${row.sourceName} · ${row.kindName}`}</Text>
  const amount = (
    <AssetAmount
      selectable
      asset={promotionDisplayAssets[row.asset]}
      value={row.amount}
      size={20}
      style={styles.amount}
    />
  )
  const toggle = <DisclosureTitle title={label} expanded={isExplained} onPress={() => setExplained(!isExplained)} />
  return (
    <View style={styles.row}>
      {compact ? time : null}
      <View style={styles.line}>
        {heading}
        {compact ? amount : <Text style={styles.status}>已到账</Text>}
      </View>
      {compact ? (
        <>
          {hideSourceUser ? null : <BusinessLine row={row} />}
          <View style={[styles.foot, styles.wrapping]}>
            {hideSourceUser ? (
              <BusinessLine row={row} />
            ) : (
              <SourceUser compact user={row.sourceUser} onFriend={onFriend} />
            )}
            {toggle}
          </View>
        </>
      ) : (
        <>
          <View style={styles.line}>
            <Text style={styles.note}>{promotionAssetLabels[row.asset]}</Text>
            {amount}
          </View>
          <SourceUser compact={false} user={row.sourceUser} onFriend={onFriend} />
          <BusinessLine row={row} />
          <View style={[styles.foot, styles.wrapping]}>
            {time}
            {toggle}
          </View>
        </>
      )}
      {isExplained ? (
        <Text selectable style={styles.explanation}>
          {row.calculation}
        </Text>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    gap: 4,
    paddingTop: 12,
    paddingBottom: 4,
    ...rowLineStyle,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  // With large letters the rest is still the amount's.
  heading: { ...homeLabelStyle, maxWidth: '60%', fontSize: 15, lineHeight: 21, color: palette.ink },
  status: { ...homeTextStyle, flex: 1, textAlign: 'right', fontSize: 13, lineHeight: 18, color: palette.success },
  amount: { flex: 1, justifyContent: 'flex-end' },
  note: { ...homeTextStyle, flexShrink: 1, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  business: { flexShrink: 1 },
  picture: { width: 32, height: 32, borderRadius: 6 },
  user: { minHeight: 44, flexShrink: 1 },
  person: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
  nickname: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  foot: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  wrapping: { flexWrap: 'wrap', rowGap: 0 },
  explanation: {
    ...homeTextStyle,
    marginBottom: 8,
    padding: 10,
    borderRadius: 10,
    backgroundColor: glaze.lilacPale,
    fontSize: 13,
    lineHeight: 20,
    color: glaze.indigo,
  },
})
