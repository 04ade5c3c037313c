import { operationFailureText, type QueryFailure, queryFailureText } from '#/core/session/lifestyle'

const CLOSED = 'AI 购暂时无法查看，请稍后重试。'

/** What the user reads when `subject` could not be loaded. */
export const queryError = (query: QueryFailure, subject: string, isReady: boolean) =>
  queryFailureText(query, subject, isReady, {
    NOT_FOUND: '商品不存在或暂时无法查看，请返回商品列表。',
    FORBIDDEN: CLOSED,
    COMMAND_NOT_FOUND: CLOSED,
  })

/** What the user reads when a start, a pause or the check of an earlier one failed. */
export const operationError = (failure: unknown) =>
  operationFailureText(failure, {
    uncertain: '操作结果待确认，请先核对原操作，确认前不能再次修改参与状态。',
    byCode: {
      CONFLICT: '规则已更新，请查看最新规则后重新确认持续扣费。',
      NOT_FOUND: '该商品已不存在，请返回商品列表。',
      INVALID_ARGUMENT: '商品暂未开放或状态已变化，请刷新后查看。',
      FORBIDDEN: '当前账号暂不可参与，请恢复账号状态后再试。',
      ALREADY_RUNNING: '本款已在自动参与，请查看最新进度。',
      LOCAL_STORAGE_ERROR: '暂时无法保存操作凭据，本次尚未提交，请稍后重试。',
    },
    otherwise: '暂时未能确认操作，请刷新状态后重试。',
  })
