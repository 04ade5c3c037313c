import { CODES } from '#/core/backend/commands/codes'
import { useAccountList } from '#/core/commerce/accountRead'
import { readPages } from '#/core/commerce/pages'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { AccountBody } from '#/ui/account/AccountBody'
import { AccountPage } from '#/ui/account/AccountPage'
import type { AppPath } from '#/ui/appPaths'
import { TabBar } from '#/ui/list/TabBar'

import { order } from '../commerceReaders'
import { OrderList } from './OrderList'
import { orderFilterValues, orderTabs } from './orderTexts'

export interface OrdersPageProps {
  /** A status, or "all". */
  filter?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** The user's orders, by their status. */
export const OrdersPage = ({ filter = 'all', onNavigate, onBack }: OrdersPageProps) => {
  const { request } = useLifestyleApi()
  const read = useAccountList(
    async pages => {
      const { rows, total } = await readPages(request, CODES.orders, filter === 'all' ? {} : { status: filter }, pages)
      return { orders: rows.map(order), total }
    },
    ['orders', '', filter],
  )
  const selectOrderFilter = (value: string) => {
    if (value !== filter) onNavigate(`/orders?status=${value}`)
  }
  return (
    <AccountPage
      title="我的订单"
      onBack={onBack}
      filters={<TabBar tabs={orderTabs} selected={filter} onSelect={selectOrderFilter} />}
      swipeTabs={{ values: orderFilterValues, selected: filter, onSelect: selectOrderFilter }}
      listKey={filter}
      onRefresh={read.refresh}
    >
      <AccountBody read={read} onNavigate={onNavigate}>
        {({ orders }) => <OrderList orders={orders} selected={filter} onOpen={id => onNavigate(`/order?id=${id}`)} />}
      </AccountBody>
    </AccountPage>
  )
}
