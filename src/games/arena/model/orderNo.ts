/** Names a bet for good: no two bets may share one. */
export const createTransportOrderNo = (now = Date.now()): string => {
  const day = new Date(now).toISOString().slice(0, 10).replaceAll('-', '')
  return ['app-vav', day, now.toString(36), Math.random().toString(36).slice(2, 10)].join('-')
}
