import { useEffect, useState } from 'react'

import { onBackButton } from '#/platform/backButton'
import { useScreenFocused } from '#/platform/screenFocus'
import { TextButton } from '#/ui/press/Buttons'
import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { FormPage, PlainPage } from '../frame/FormPage'
import { Layers } from '../frame/Layers'
import { PagedRows } from '../frame/PagedRows'
import { TabbedRows } from '../frame/RowList'
import { useRetiredSession } from '../operations'
import { useLookUp } from '../frame/useLookUp'
import type { PageParams } from '../RetiredPage'
import { ActivatableCards } from './ActivatableCards'
import { CardOrderCard, OrderDetail } from './OrderViews'
import { type CardOrder, readCardOrder, readCardOrders } from './protocol'
import { usePickup } from './usePickup'

const TO_PICK_UP = 1
const tabs = [
  { label: '全部', param: '' },
  { label: '待提货', param: 'pickup' },
  { label: '待发货', param: 'shipping' },
  { label: '待收货', param: 'receiving' },
  { label: '已完成', param: 'completed' },
]

export const OrdersScreen = ({ params }: { params: PageParams }) => {
  const { getCardOrders, getCardOrderDetail } = useRetiredSession()
  const [lists] = useState(() =>
    tabs.map(
      (_, type) =>
        new PagedRows<CardOrder>(
          async offset => readCardOrders(await getCardOrders(type, offset)),
          ({ orderNo }) => orderNo,
        ),
    ),
  )
  const [opened, open] = useState<CardOrder | 'cards' | null>(null)
  const refreshShown = (order: CardOrder) =>
    open(shown => (shown !== 'cards' && shown?.orderNo === order.orderNo ? order : shown))
  const { busy, error, lookUp, forget } = useLookUp(async (orderNo: string) => {
    const order = readCardOrder(await getCardOrderDetail(orderNo))
    refreshShown(order)
    return [order]
  })
  const { pickUp, dialog, disabled, isBusy } = usePickup(order => {
    lists.forEach((list, type) => (type === TO_PICK_UP ? list.remove(order) : list.replace(order)))
    refreshShown(order)
  })

  // A page that a pickup opened over this one keeps its own way back.
  const isInside = useScreenFocused() && opened !== null
  useEffect(() => {
    if (!isInside) return
    return onBackButton(() => {
      open(null)
      return true
    })
  }, [isInside])

  const pickupOf = (order: CardOrder) => ({
    order,
    busy: isBusy(order),
    disabled,
    onPickup: () => pickUp(order),
  })
  const over =
    opened === 'cards' ? (
      <ActivatableCards onBack={() => open(null)} />
    ) : opened ? (
      <FormPage title="订单详情" onBack={() => open(null)}>
        {error ? <ErrorState message={error} onRetry={() => void lookUp(opened.orderNo)} /> : null}
        <OrderDetail {...pickupOf(opened)} />
        {busy ? <LoadingState /> : null}
      </FormPage>
    ) : null
  return (
    <Layers over={over}>
      <PlainPage title="我的订单" right={<TextButton label="卡片" onPress={() => open('cards')} />}>
        <TabbedRows
          fresh
          first={Math.max(
            0,
            tabs.findIndex(({ param }) => param === params.tab),
          )}
          offline="网络连接恢复后可加载订单"
          tabs={lists.map((list, type) => ({ list, label: tabs[type]?.label ?? '', empty: '当前分类暂无订单' }))}
          row={order => (
            <CardOrderCard
              {...pickupOf(order)}
              onDetail={() => {
                open(order)
                forget()
                void lookUp(order.orderNo)
              }}
            />
          )}
        />
        {dialog}
      </PlainPage>
    </Layers>
  )
}
