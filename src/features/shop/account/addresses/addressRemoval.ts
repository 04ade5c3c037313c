/*
 * Builds the dialog data for deleting one address, without sending anything itself. The id is
 * captured in the action, so the delete starts only when that action is called.
 */
import { asName } from '#/ui/text/ownText'

import type { ShippingAddress } from '../../commerceReaders'
import type { AccountDialog } from '../AccountActions'
import type { AccountOperations } from '../useAccountOperations'

/** The dialog that asks before an address goes. */
export const addressRemoval = (
  { id, name }: ShippingAddress,
  onDeleteAddress: AccountOperations['onDeleteAddress'],
  after?: () => void,
): AccountDialog => ({
  title: '删除收货地址',
  message: `删除 ${asName(name)} 的这条地址？已有订单地址不受影响。`,
  label: '删除地址',
  danger: true,
  quiet: true,
  success: '已删除地址',
  // The promise is returned, so whoever runs the action can wait for the delete and see it fail.
  action: () => onDeleteAddress(id),
  after,
})
