import type { ShippingAddress } from '#/core/commerce/addresses'
import type { AccountDialog } from '#/ui/account/AccountActions'
import { asName } from '#/ui/text/ownText'

/** The dialog that asks before an address goes. */
export const addressRemoval = (
  { id, name }: ShippingAddress,
  remove: (id: string) => Promise<void>,
  after?: () => void,
): AccountDialog => ({
  title: '删除收货地址',
  message: `删除 ${asName(name)} 的这条地址？已有订单地址不受影响。`,
  label: '删除地址',
  danger: true,
  quiet: true,
  success: '已删除地址',
  action: () => remove(id),
  after,
})
