import { type QueryFailure, queryFailureText } from '#/core/session/lifestyle'

const CLOSED = '盲盒暂时无法查看，请稍后重试。'
const OFFLINE = '连接暂不可用，恢复后自动刷新。'

/** What the user reads when `subject` could not be loaded. */
export const queryError = (query: QueryFailure, subject = '资料', isReady = true) =>
  queryFailureText(query, subject, isReady, {
    NETWORK_ERROR: OFFLINE,
    TIMEOUT: OFFLINE,
    NOT_FOUND: `${subject}不存在或暂时无法查看，请返回刷新。`,
    FORBIDDEN: CLOSED,
    COMMAND_NOT_FOUND: CLOSED,
  })
