import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { readCloudAmounts } from '#/core/commerce/cloudAmounts'
import { rememberReceipt } from '#/core/commerce/entryRoutes'
import { isOfferChanged } from '#/core/commerce/offerChanged'
import { id, items, money, type RecordId, type Row, rowOf } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import type { LifestyleApi, LiveQueryResult } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'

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
  onNavigate: (path: AppPath) => void
}

const itemOf = (activity: Row, itemId: RecordId) =>
  items(activity)
    .map(rowOf)
    .find(item => id(item.id) === itemId)

/** The item as it is now. The page may be old: its round and price must still be those that the user has seen. */
const currentItem = async (shown: CloudProduct, activity: Row, { api, detail }: JoinServices) => {
  const fresh = rowOf(await api.request(CODES.activity, { id: id(activity.id) }))
  const item = itemOf(fresh, shown.id)
  const amounts = item && readCloudAmounts(item)
  const isSameKind = !amounts === !shown.amounts
  const isOpen = fresh.kind === 'CLOUD' && fresh.state === 'OPEN' && isSameKind && (!amounts || item.canJoin === true)
  if (!item || !isOpen) {
    await detail.refresh()
    throw new Error('当前商品已不可投入，请刷新后查看。')
  }
  const roundId = item.group_id == null ? undefined : id(item.group_id)
  const price = amounts?.unitPrice ?? money(item.price)
  if (roundId !== shown.round?.id || decimalUnits(price) !== decimalUnits(shown.participationPrice)) {
    await detail.refresh()
    throw new Error('期次或每份价格已变化，请重新查看并确认。')
  }
  return item
}

const assertAmount = async (amount: AmountText, shown: CloudProduct, activity: Row, services: JoinServices) => {
  if (!shown.amounts) throw new Error('当前服务尚未开放按金额投入，请刷新后重试。')
  const [item, balances] = await Promise.all([
    currentItem(shown, activity, services),
    services.api.request(CODES.spendableBalances),
  ])
  cloudJoinQuantity(amount, shown.participationPrice, money(item.maxJoinAmount))
  if (decimalUnits(amount) > decimalUnits(money(rowOf(balances).candy))) {
    throw new Error('可用糖果不足，请调整投入数量。')
  }
}

interface CloudJoinState {
  /** What the server said about goods that have changed. */
  notice: string
  /** A join was accepted whose entry could not be read; another one might pay for it twice. */
  isReceiptLost: boolean
}

/** Puts the user's candy into a round. Lives as long as the route. */
export class CloudJoin extends Store<CloudJoinState> {
  constructor() {
    super({ notice: '', isReceiptLost: false })
  }

  /** The user asks for the activities as they are now. */
  clearNotice = () => this.set({ notice: '' })

  /** `amount` is absent where each user has one fixed share. */
  join = async (itemId: RecordId, amount: AmountText | undefined, services: JoinServices) => {
    const { api, list, detail, refreshLifestyle, onNavigate } = services
    if (this.state.isReceiptLost) {
      throw codedError('RESULT_UNKNOWN', '参与请求已受理，请先查看参与记录确认结果，不要重复参与。')
    }
    const activity = detail.data?.activity
    const product = detail.data?.cloud?.products.find(each => each.id === itemId)
    if (list.error || detail.error || activity?.state !== 'OPEN' || !product) {
      throw new Error('当前活动信息已变化，请刷新后查看。')
    }
    this.clearNotice()
    if (amount !== undefined) await assertAmount(amount, product, activity, services)
    // An amount binds the server. A fixed share costs whatever it costs by then, so that is read at the last moment.
    const assertCurrent = amount === undefined ? () => currentItem(product, activity, services) : undefined

    const summary = `${product.name || '糖果云购'}\n本次消耗 ${amount ?? product.participationPrice} 糖果`
    let receipt: unknown
    try {
      const order = { itemId, ...(amount !== undefined && { amount }) }
      receipt = await api.mutate(CODES.joinCloudPurchase, order, 'commerce:join', summary, assertCurrent)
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
    // Nothing here keeps the balances, so nobody waits for them.
    api.request(CODES.spendableBalances).catch(() => undefined)
    onNavigate(`/entry?id=${entryId}`)
  }

  private readEntry(receipt: unknown) {
    try {
      return id(rowOf(receipt).entryId)
    } catch {
      this.set({ isReceiptLost: true })
      throw codedError('RESULT_UNKNOWN', '参与请求已受理，但暂时无法读取回执，请查看参与记录确认结果，不要重复参与。')
    }
  }
}
