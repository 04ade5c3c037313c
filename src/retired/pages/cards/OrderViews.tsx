import { formatDisplayDateTime } from '#/features/account/frame/displayFormats'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { Card, Line, Words } from '../frame/Card'
import { CardProductLine } from './CardProductLine'
import { formatCardPrice } from './catalogue'
import { type CardOrder, isBonfire, orderAmount } from './protocol'

interface OrderViewProps {
  order: CardOrder
  /** This order is being picked up. */
  busy: boolean
  disabled: boolean
  onPickup: () => void
}

const priceOf = (order: CardOrder) => formatCardPrice(order.productCode, orderAmount(order))

export const CardOrderCard = ({
  order,
  busy,
  disabled,
  onPickup,
  onDetail,
}: OrderViewProps & { onDetail: () => void }) => (
  <Card>
    <Line>
      <Words selectable>{`订单号 ${order.orderNo}`}</Words>
      <Words as="tag">{order.statusName}</Words>
    </Line>
    <CardProductLine
      product={order}
      imageUrl={order.productImageUrl}
      notes={[`店长：${order.managerName}`, formatDisplayDateTime(order.createdAt)]}
    >
      <Words as="amount">{`×${order.quantity}`}</Words>
    </CardProductLine>
    <Line>
      <Words>{isBonfire(order) ? '订单展示金额' : '实付款'}</Words>
      <Words as="amount">{priceOf(order)}</Words>
    </Line>
    <Line style={{ justifyContent: 'flex-end' }}>
      <SecondaryButton label="查看详情" onPress={onDetail} />
      {order.awaitsPickup ? (
        <SecondaryButton label={busy ? '提货中…' : '确认提货'} busy={busy} disabled={disabled} onPress={onPickup} />
      ) : null}
    </Line>
  </Card>
)

export const OrderDetail = ({ order, busy, disabled, onPickup }: OrderViewProps) => {
  const { productCode, unitPrice, quantity, shippingCompany, trackingNo } = order
  const rows = [
    ['订单号', order.orderNo],
    ['发卡店长', `${order.managerName}（${order.managerUserNo}）`],
    ['创建时间', formatDisplayDateTime(order.createdAt)],
    ['提货时间', formatDisplayDateTime(order.pickedUpAt)],
    ['发货时间', formatDisplayDateTime(order.shippedAt)],
    ['完成时间', formatDisplayDateTime(order.completedAt)],
  ] as const
  const price = `${isBonfire(order) ? '展示单价' : '单价'} ${formatCardPrice(productCode, unitPrice)}`
  return (
    <>
      <Card>
        <Line>
          <Words as="title">{order.statusName}</Words>
          <Words>{formatDisplayDateTime(order.updatedAt)}</Words>
        </Line>
        <CardProductLine product={order} imageUrl={order.productImageUrl} notes={[`${price} · 数量 ${quantity}`]} />
      </Card>
      <Card>
        {rows.map(([label, value]) =>
          value ? (
            <Line key={label}>
              <Words>{label}</Words>
              <Words as="text" selectable>
                {value}
              </Words>
            </Line>
          ) : null,
        )}
      </Card>
      {order.receiverName ? (
        <Card>
          <Words as="title">收货信息</Words>
          <Words as="text">{`${order.receiverName}  ${order.receiverPhone}`}</Words>
          <Words as="text">{order.receiverAddress}</Words>
          {shippingCompany || trackingNo ? (
            <Words selectable>{`${shippingCompany || '物流'}：${trackingNo || '暂无单号'}`}</Words>
          ) : null}
        </Card>
      ) : null}
      <Card>
        <Line>
          <Words>{isBonfire(order) ? '订单展示金额' : '实付款'}</Words>
          <Words as="amount">{priceOf(order)}</Words>
        </Line>
        {isBonfire(order) ? <Words>人民币展示金额。APP不收款，不代表线下已付款。</Words> : null}
      </Card>
      {order.awaitsPickup ? (
        <GoldButton flat label={busy ? '提货中…' : '确认订单提货'} busy={busy} disabled={disabled} onPress={onPickup} />
      ) : null}
    </>
  )
}
