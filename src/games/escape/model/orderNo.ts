let ordersOfThisRun = 0

/** Names a bet for good. Neither two bets of a run nor two runs share one. */
export const createVodOrderNo = (now = Date.now()): string => {
  const day = new Date(now).toISOString().slice(0, 10).replaceAll('-', '')
  const chance = Math.random().toString(36).slice(2, 10)
  return ['app-vod', day, now.toString(36), (++ordersOfThisRun).toString(36), chance].join('-')
}
