import { Store } from '#/core/async/Store'
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { readCloudAmounts } from '#/core/commerce/cloudAmounts'
import { rememberReceipt } from '#/core/commerce/entryRoutes'
import { isOfferChanged } from '#/core/commerce/offerChanged'
import { id, items, money, type RecordId, type Row, rowOf } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import type { LifestyleApi, LiveQueryResult } from '#/core/session/lifestyle'

import type { CloudProduct } from '../cloud/cloudActivity'
import { cloudJoinQuantity } from '../cloud/cloudJoin'
import type { ActivityPageData } from './activityPage'

/** What the newest render of the page knows. */
export interface JoinServices {
  api: Pick<LifestyleApi, 'request' | 'mutate' | 'sessionKey'>
  list: Pick<LiveQueryResult<unknown>, 'error' | 'refresh'>
  detail: Pick<LiveQueryResult<ActivityPageData | null>, 'data' | 'error' | 'refresh' | 'revalidate'>
  /** Tells all screens that what they show may have changed. */
  refreshLifestyle: () => void
  onNavigate: (path: string) => void
}

const itemOf = (activity: Row, itemId: RecordId) =>
  items(activity)
    .map(rowOf)
    .find(item => id(item.id) === itemId)

/** Puts the user's candy into a round. Lives as long as the route. */
export class CloudJoin extends Store<{ notice: string }> {
  /** A join was accepted whose entry could not be read; another one might pay for it twice. */
  private isReceiptLost = false

  constructor() {
    super({ notice: '' })
  }

  /** The user asks for the activities as they are now. */
  clearNotice = () => this.set({ notice: '' })

  /** `amount` is absent where each user has one fixed share. */
  join = async (itemId: RecordId, amount: AmountText | undefined, services: JoinServices) => {
    const { api, list, detail, refreshLifestyle, onNavigate } = services
    if (this.isReceiptLost) {
      throw codedError('RESULT_UNKNOWN', '参与请求已受理，请先查看参与记录确认结果，不要重复参与。')
    }
    const activity = detail.data?.activity
    if (list.error || detail.error || activity?.state !== 'OPEN') {
      throw new Error('当前活动信息已变化，请刷新后查看。')
    }
    this.clearNotice()
    const product = detail.data?.cloud?.products.find(each => each.id === itemId)
    if (amount !== undefined) await this.assertCurrent(product, amount, activity, services)

    const cost = amount ?? product?.participationPrice ?? '以本次确认金额为准'
    const summary = `${product?.name || '糖果云购'}\n本次消耗 ${cost} 糖果`
    let receipt: unknown
    try {
      const order = { itemId, ...(amount !== undefined && { amount }) }
      receipt = await api.mutate('220106', order, 'commerce:join', summary)
    } catch (failure) {
      if (isOfferChanged(failure)) {
        const message = failure instanceof Error ? failure.message : ''
        this.set({ notice: message || '商品或活动已变化，请重新选择。' })
        refreshLifestyle()
        await Promise.all([list.refresh(), detail.refresh()])
      }
      throw failure
    }
    const entryId = this.readEntry(receipt)
    rememberReceipt(api.sessionKey, receipt, itemOf(activity, itemId))
    void detail.revalidate()
    onNavigate(`/entry?id=${entryId}`)
  }

  /** The page may be seconds old: the round and its price must still be those that the user has seen. */
  private async assertCurrent(
    shown: CloudProduct | undefined,
    amount: AmountText,
    activity: Row,
    { api, detail }: JoinServices,
  ) {
    if (!shown?.amounts) throw new Error('当前服务尚未开放按金额投入，请刷新后重试。')
    const [reply, balances] = await Promise.all([api.request('220104', { id: id(activity.id) }), api.request('220115')])
    const fresh = rowOf(reply)
    const item = itemOf(fresh, shown.id)
    const amounts = item && readCloudAmounts(item)
    const isOpen = fresh.kind === 'CLOUD' && fresh.state === 'OPEN' && item?.canJoin === true
    if (!isOpen || !amounts || typeof item.maxJoinAmount !== 'string') {
      await detail.refresh()
      throw new Error('当前商品已不可投入，请刷新后查看。')
    }
    const roundId = item.group_id == null ? undefined : id(item.group_id)
    if (roundId !== shown.round?.id || decimalUnits(amounts.unitPrice) !== decimalUnits(shown.amounts.unitPrice)) {
      await detail.refresh()
      throw new Error('期次或每份价格已变化，请重新查看并确认。')
    }
    cloudJoinQuantity(amount, amounts.unitPrice, item.maxJoinAmount)
    if (decimalUnits(amount) > decimalUnits(money(rowOf(balances).candy))) {
      throw new Error('可用糖果不足，请调整投入数量。')
    }
  }

  private readEntry(receipt: unknown) {
    try {
      return id(rowOf(receipt).entryId)
    } catch {
      this.isReceiptLost = true
      throw codedError('RESULT_UNKNOWN', '参与请求已受理，但暂时无法读取回执，请查看参与记录确认结果，不要重复参与。')
    }
  }
}
