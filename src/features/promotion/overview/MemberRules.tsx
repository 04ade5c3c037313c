import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { MemberTier } from '../protocol'

const Section = ({ title, children }: { title?: string; children: ReactNode }) => (
  <View style={styles.section}>
    {title ? <Text style={styles.title}>{title}</Text> : null}
    <Text style={styles.text}>{children}</Text>
  </View>
)

export interface MemberRulesProps {
  visible: boolean
  tiers: readonly MemberTier[]
  onClose: () => void
}

export const MemberRules = ({ visible, tiers, onClose }: MemberRulesProps) => (
  <RulesDialog visible={visible} title="推广与会员规则" onClose={onClose}>
    <Section>
      有效直推和有效间推人数同时达到要求，且本人推广有效，才享有对应的会员等级。有效人数减少时，等级随之下降。
    </Section>
    {tiers.map(({ level, name, directRequired, indirectRequired, teamPercent }) => (
      <Section key={level} title={name}>
        {`有效直推 ${directRequired} 人 · 有效间推 ${indirectRequired} 人 · 团队 ${teamPercent}%`}
      </Section>
    ))}
    <Section title="运动">
      今日或昨日领取过运动股权，推广才有效；只同步步数不算。直推奖励为
      10%，同一笔收益不再叠加本人的团队比例。团队收益按等级之间的差额计算；同级好友可得下级团队奖励的
      10%。以上收益均受本人角色等级的上限约束。下级的会员等级更高时，符合条件的直推奖励照常发放。推广无效期间的收益不补发。
    </Section>
    <Section title="糖盒">
      糖盒装备的盈利部分，直接推荐人得 10%，间接推荐人得 5%，随装备产出分 20
      期自动到账，不受运动有效状态和角色等级限制。页面只展示已到账的收益。
    </Section>
    <Section title="AI购">
      每次自动参与后，两级推荐人按该商品为中奖或未中奖设置的数量获得糖果和购物券，没有固定比例。收益到账后直接进入钱包。
    </Section>
    <Section>
      推广是否有效与能否参与激励分红分别判定。推荐关系在注册时确定，转出激活码不会改变推荐关系。邀请码与角色激活码不是同一个码。
    </Section>
  </RulesDialog>
)

const styles = StyleSheet.create({
  section: { gap: 2, marginBottom: 12 },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: glaze.indigo },
})
