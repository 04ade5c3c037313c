import { codedError } from '#/core/journal/codedError'
import { isRecord } from '#/core/read/fields'

/** An activation counts as done only when the reply says that the partner is awake. */
export const assertActivationReceipt = (_request: unknown, reply: unknown): void => {
  if (isRecord(reply) && reply.activated === true && reply.level === 1) return
  throw codedError('RESULT_UNKNOWN', '操作回执暂不完整，请使用原操作核对结果。')
}
