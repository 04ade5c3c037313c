import { RulesDialog } from '#/ui/dialog/RulesDialog'

import { RuleSections } from '../../frame/RuleSections'

const sections = [
  {
    title: '按本人累计次数确定结果',
    text: '每位用户对每款商品分别计数。首次是否必中、每隔多少次再中一次，以该商品的规则为准。页面上的下次中奖节点，按本人累计参与次数计算。',
  },
  {
    title: '每款每天最多 15 次',
    text: '开启后每次参与都会自动扣除全额糖果，离线期间也会继续。当日次数用完后，次日 00:00 继续，中奖后不会自动结束。停用期间错过的日期不补扣，也不累加次数。',
  },
  {
    title: '奖励即时到账',
    text: '中奖与未中奖均按商品规则到账。所示金额已包含返还的参与费，不会另行叠加。购物券不能抵扣参与费，也不产生实物订单、收货地址或新的分期。',
  },
  {
    title: '暂停与恢复',
    text: '糖果不足时不消耗次数，补足后需手动恢复。暂停、恢复、跨日和中奖都不会清零累计次数。商品规则变更后会暂停参与，查看并确认新规则后才会继续。',
  },
]

export const AutoRules = ({ visible, onClose }: { visible: boolean; onClose: () => void }) => (
  <RulesDialog visible={visible} title="自动参与规则" onClose={onClose}>
    <RuleSections sections={sections} />
  </RulesDialog>
)
