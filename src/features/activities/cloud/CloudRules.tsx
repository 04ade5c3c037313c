import { RulesDialog } from '#/ui/dialog/RulesDialog'

const rules = [
  {
    title: '按份投入糖果',
    text: '投入糖果须为每份价格的整数倍。同一期可多次投入，每次最多购买 100 万份。标明单份参与的商品，每人每期限一份，不可追加。',
  },
  {
    title: '筹满后按份数开奖',
    text: '达到目标糖果后抽出 1 份，持有该份的用户获得 1 件商品，每份机会相同。商品标价与每份价格分别展示，支付糖果并不等于购买商品。',
  },
  {
    title: '未获选不返还',
    text: '筹满开奖后，未获选份额所支付的糖果不返还，也不产生购物券或分期权益。',
  },
  {
    title: '未筹满取消并退款',
    text: '截止时间或活动关闭时仍未筹满的期次，按每笔实付原额退款。新的投入计入受理时的当前期次；超过剩余金额的投入会整笔拒绝，不会拆分到下一期。',
  },
]

export const CloudRules = (dialog: { visible: boolean; onClose: () => void }) => (
  <RulesDialog {...dialog} title="糖果云购玩法" rules={rules} />
)
