/*
 * Shows the promotion rules in a dialog: a fixed introduction, one line for each tier handed in,
 * then fixed texts on each source of income. Tier names and numbers come from the server's reply,
 * while the other percentages are written into the texts here.
 */
import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { RuleText } from '#/ui/dialog/RuleText'

import type { MemberTier } from '../protocol'

export interface MemberRulesProps {
  visible: boolean
  /**
   * Drawn in the order given, with `level` as the React key, so levels must be unique. An empty
   * list leaves just the fixed texts.
   */
  tiers: readonly MemberTier[]
  onClose: () => void
}

export const MemberRules = ({ visible, tiers, onClose }: MemberRulesProps) => (
  <RulesDialog visible={visible} title="推广与会员规则" onClose={onClose}>
    <RuleText text="有效直推和有效间推人数同时达到要求，且本人推广有效，才享有对应的会员等级。有效人数减少时，等级随之下降。" />
    {tiers.map(({ level, name, directRequired, indirectRequired, teamPercent }) => (
      <RuleText
        key={level}
        title={name}
        text={`有效直推 ${directRequired} 人 · 有效间推 ${indirectRequired} 人 · 团队 ${teamPercent}%`}
      />
    ))}
    <RuleText
      title="运动"
      text="今日或昨日领取过运动股权，推广才有效；只同步步数不算。直推奖励为 10%，同一笔收益不再叠加本人的团队比例。团队收益按等级之间的差额计算；同级好友可得下级团队奖励的 10%。以上收益均受本人角色等级的上限约束。下级的会员等级更高时，符合条件的直推奖励照常发放。推广无效期间的收益不补发。"
    />
    <RuleText
      title="糖盒"
      text="糖盒装备的盈利部分，直接推荐人得 10%，间接推荐人得 5%，随装备产出分 20 期自动到账，不受运动有效状态和角色等级限制。页面只展示已到账的收益。"
    />
    <RuleText
      title="AI购"
      text="每次自动参与后，两级推荐人按该商品为中奖或未中奖设置的数量获得糖果和购物券，没有固定比例。收益到账后直接进入钱包。"
    />
    <RuleText text="推广是否有效与能否参与激励分红分别判定。推荐关系在注册时确定，转出激活码不会改变推荐关系。邀请码与角色激活码不是同一个码。" />
  </RulesDialog>
)
