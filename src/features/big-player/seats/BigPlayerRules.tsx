import { RulesDialog } from '#/ui/dialog/RulesDialog'

import type { BigPlayerOverview } from '../protocol'

const rulesTexts = ({
  slotCount,
  minimumBid,
  minimumIncrement,
  refundThreshold,
  refundWaitDays,
}: BigPlayerOverview['rules']) => [
  `共 ${slotCount} 个固定位置，每人最多占一个。仅使用整数糖果，空位最低 ${minimumBid} 糖果，竞拍至少加价 ${minimumIncrement} 糖果。`,
  '已有位置可原位追加，只冻结新增差额。押金冻结期间不可用于消费、转赠或游戏，不产生分红或奖金。',
  '被其他用户顶替时，原押金立即全额退回，不受主动退款门槛和等待时间限制。',
  `主动退款需当前押金达到 ${refundThreshold} 糖果。申请满 ${refundWaitDays} 天后由人工审核，实际到账后释放位置，不会自动退款。`,
  '退款审核中保留位置，不能自行追加；仍可被顶替并立即退回押金。群管理资格达标后，任命由人工处理。',
  '名称和头像使用最新账号资料；公开微信和 QQ 可在“我的—社交信息”修改，仅向登录用户展示。',
]

export interface BigPlayerRulesProps {
  rules?: BigPlayerOverview['rules']
  visible: boolean
  onClose: () => void
}

export const BigPlayerRules = ({ rules, ...dialog }: BigPlayerRulesProps) => {
  const texts = rules ? rulesTexts(rules) : ['玩法资料暂未更新，请返回页面重新加载。']
  return <RulesDialog {...dialog} title="大玩家玩法" rules={texts.map(text => ({ text }))} />
}
