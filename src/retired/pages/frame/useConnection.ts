import { useSessionValue } from '#/core/session/useAppSession'

/** The channel as a page sees it: between `ready` and `lost` it is being connected. */
export const useConnection = () => {
  const state = useSessionValue(session => session.connectionState)
  const retryRealtime = useSessionValue(session => session.retryRealtime)
  return {
    ready: state === 'ready',
    lost: state === 'offline' || state === 'guest',
    // The connection's own state tells how it went.
    reconnect: () => void retryRealtime().catch(() => undefined),
  }
}

/** What every refresh control does: reads again, or connects first. */
export const useReload = (refresh: () => Promise<unknown>) => {
  const { ready, reconnect } = useConnection()
  return ready ? () => void refresh() : reconnect
}
