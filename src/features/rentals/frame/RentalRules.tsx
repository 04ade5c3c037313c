/*
 * Holds the fixed rules of renting and shows them in a dialog that its caller opens and closes.
 */
import { RulesDialog } from '#/ui/dialog/RulesDialog'

/**
 * Numbers come from the order, so inserting a rule renumbers those after it.
 */
const rules = [
  '这是虚拟项目租赁，不寄送手机。每次租用 1 台，仅支付糖果；购物券和股权不可支付。',
  '购买日计为第 1 个收益日，次日起手动领取前一天的收益。按自然日计算，每天只能领取昨天的一份。',
  '当天未领取的份额永久失效，不积累、不补领。预计总领取以每天按时领取为前提，实际领取可能更少。',
  '预计总领取已包含本金，到期不会另外返还租金。租期最后一天的收益在次日领取，已到期的租机也请检查领取状态。',
  '每笔租赁保存租用时的项目、周期和金额，后续机型调整不影响已有租赁。末期收益可能含尾差，以实际入账为准。',
  '目前不支持取消、提前退出退款或自动续租。租期结束不恢复库存，库存以最新显示为准。',
].map((text, index) => ({ text: `${index + 1}. ${text}` }))

export const RentalRules = (dialog: { visible: boolean; onClose: () => void }) => (
  <RulesDialog {...dialog} title="租机规则" rules={rules} />
)
