/*
 * Shows the orders under a bar of status tabs that can also be swiped. The filter belongs to the
 * caller: both ways of choosing report to selectOrderFilter, and the tabs, list and scroll
 * position follow once the new filter comes back as a prop.
 */
import { TabBar } from '#/ui/list/TabBar'

import type { AccountPartProps } from '../accountPage'
import { AccountPage } from '../frame/AccountPage'
import { PageBody } from '../frame/PageBody'
import { OrderList } from './OrderList'
import { orderFilterValues, orderTabs } from './orderTexts'

/** The user's orders, by their status. */
export const OrdersPage = ({ orders, filter = 'all', ...page }: AccountPartProps) => {
  const selectOrderFilter = (value: string) => {
    // Choosing the current tab again is ignored, so it causes no needless filter change.
    if (value !== filter) page.onFilterChange(value)
  }
  return (
    <AccountPage
      title="我的订单"
      onBack={page.onBack}
      filters={<TabBar tabs={orderTabs} selected={filter} onSelect={selectOrderFilter} />}
      swipeTabs={{ values: orderFilterValues, selected: filter, onSelect: selectOrderFilter }}
      listKey={filter}
      onRefresh={page.onRefresh}
    >
      <PageBody {...page}>
        <OrderList orders={orders} selected={filter} onOpen={id => page.onNavigate(`/order?id=${id}`)} />
      </PageBody>
    </AccountPage>
  )
}
