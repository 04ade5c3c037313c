/** What calls say that failed for want of the line. */
export const lineFailures = {
  notConnected: '实时服务尚未连接',
  notSent: '实时请求发送失败',
  noReply: '实时请求超时，请稍后重试',
  closed: '实时服务已关闭',
  lost: '实时服务连接已断开',
}
