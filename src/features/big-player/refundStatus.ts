import type { BigPlayerRefund } from './protocol'

const texts: Record<BigPlayerRefund['status'], string> = {
  PENDING: '退款审核中',
  REFUNDED: '押金已退回',
  SUPERSEDED: '已被顶替，押金已退回',
  REJECTED: '退款申请未通过',
}

/** What became of the user's last application. */
export const refundStatusText = (refund: BigPlayerRefund | null) => refund && texts[refund.status]
