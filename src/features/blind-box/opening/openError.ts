import { mayHaveHappened } from '#/core/backend/failureOutcome'
import { isUncertainResult, operationFailureText } from '#/core/session/lifestyle'

export const OFFER_CHANGED = '奖池规则已更新，请查看最新价格和奖池后重新确认。'
export const CANDY_SHORT = '可用糖果不足，金币和购物券不能用于开盒。'
const UNCONFIRMED = '开盒结果暂未确认，请核对原操作，确认前不会再次扣款。'

const refusals = {
  INSUFFICIENT_BALANCE: CANDY_SHORT,
  CONFLICT: OFFER_CHANGED,
  NOT_FOUND: '该专区已关闭，请返回盲盒首页选择其他专区。',
  INVALID_ARGUMENT: '当前库存或开放状态已变化，请刷新奖池后再试。',
  FORBIDDEN: '当前账号暂不能开盒，请联系在线客服。',
  LOCAL_STORAGE_ERROR: '本次尚未提交，操作凭据暂时无法保存，请重试。',
}

/** Whether the box may be paid for all the same. A check that fails on its way leaves the earlier opening as it was. */
export const isUnconfirmed = (failure: unknown, isRecheck: boolean) =>
  isUncertainResult(failure) || (isRecheck && mayHaveHappened(failure, false))

/** What the user reads when an opening fails. */
export const openError = (failure: unknown, unconfirmed: boolean) =>
  operationFailureText(failure, {
    uncertain: UNCONFIRMED,
    byCode: unconfirmed ? {} : refusals,
    otherwise: unconfirmed ? UNCONFIRMED : '本次开盒未能完成，请刷新状态后重试。',
  })
