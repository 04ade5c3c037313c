/*
 * Shows the fixed rules of the blind boxes in a dialog, while the caller decides when it is open
 * and handles its closing.
 */
import { RulesDialog } from '#/ui/dialog/RulesDialog'

const rules = [
  { text: '每次使用糖果开 1 个盲盒，随机获得 1 件装备。价格、库存、奖品与产出以专区页面为准。' },
  { text: '装备从次日零点起自动产出，共 20 期。总产出包含开盒成本，不再额外返还本金；最后一期补足尾差。' },
  { text: '无需穿戴或领取，离线照常到账；如有延迟，将按原应发日期补齐。同类装备可重复获得，每件独立产出。' },
  { text: '库存售完后等待补充，不会每日重置。装备为虚拟权益，不发货；目前不支持转赠、卖出、合成、提前退出或退款。' },
]

export const BlindBoxRules = (dialog: { visible: boolean; onClose: () => void }) => (
  <RulesDialog {...dialog} title="盲盒玩法" rules={rules} />
)
