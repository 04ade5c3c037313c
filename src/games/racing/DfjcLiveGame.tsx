import { useEffect } from 'react'

import { deviceClock } from '#/platform/clock'
import { useAppActive } from '#/platform/useAppActive'
import { LivePageGate } from '#/ui/state/LivePageGate'

import { Race } from './screen/Race'
import { useDfjcOnline } from './session/useDfjcOnline'

const NOTICE_MS = 3500

interface GameProps {
  onExit: () => void
  focused: boolean
}

export const DfjcLiveGame = ({ onExit, focused }: GameProps) => {
  const active = useAppActive() && focused
  const { state, session, retry } = useDfjcOnline(active)
  const { snapshot, status, error, notice, noticeNo } = state
  const isConnecting = status === 'connecting'
  const isOffline = status === 'offline'

  useEffect(() => {
    if (!notice) return
    const timer = deviceClock.setTimeout(session.clearNotice, NOTICE_MS)
    return () => deviceClock.clear(timer)
  }, [notice, noticeNo, session])

  if (!snapshot) {
    return (
      <LivePageGate
        ready={false}
        loading={isConnecting}
        error={error || (isOffline ? '尚未连接赛场，请重新连接。' : null)}
        onRetry={retry}
        onBack={onExit}
        darkBackground="#172634"
      />
    )
  }
  return (
    <Race onExit={onExit} focused={focused} active={active} online={{ state, session, retry }} snapshot={snapshot} />
  )
}
