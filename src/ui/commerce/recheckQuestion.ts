import { CODES } from '#/core/backend/commands/codes'
import type { Request } from '#/core/commerce/pages'
import { rowOf, text } from '#/core/commerce/values'
import type { PendingOperation } from '#/core/session/lifestyle'
import { asName } from '../text/ownText'

export interface RecheckQuestion {
  readonly title: string
  readonly message: string
  readonly confirmLabel: string
  readonly danger?: boolean
  /** For users who have changed their mind; absent while nobody can tell that nothing has happened. */
  readonly giveUpLabel?: string
}

/** What cannot be taken back, by its command: the state that it leads to, and how the user is asked for it. */
const finalSteps: Record<
  string,
  { done: string; giveUpLabel: string; ask: (order: string) => RecheckQuestion } | undefined
> = {
  [CODES.receiveOrder]: {
    done: 'COMPLETED',
    giveUpLabel: '还未收到，撤回这次确认',
    ask: order => ({
      title: '确认已收到商品',
      message: `上次确认收货可能没有成功。继续将确认已收到${order}，订单随即完成。`,
      confirmLabel: '确认收货',
    }),
  },
  [CODES.cancelOrder]: {
    done: 'CANCELLED',
    giveUpLabel: '不再取消，保留订单',
    ask: order => ({
      title: '取消这笔订单',
      message: `上次取消可能没有成功。继续将取消${order}，已支付的金额退回可用余额。`,
      confirmLabel: '确认取消订单',
      danger: true,
    }),
  },
}

/** What to ask before the operation is sent again; nothing when it can be taken back, or has happened already. */
export const recheckQuestion = async (
  request: Request,
  { code, data }: PendingOperation,
): Promise<RecheckQuestion | undefined> => {
  const step = finalSteps[code]
  if (!step) return undefined
  // An order that can't be read is asked about without its name.
  const order = rowOf(await request(CODES.order, { id: data.orderId }).catch(() => undefined))
  if (order.status === step.done) return undefined
  const question = step.ask(text(order.product_name) ? `「${asName(text(order.product_name))}」` : '这笔订单')
  return { ...question, giveUpLabel: order.status ? step.giveUpLabel : undefined }
}
