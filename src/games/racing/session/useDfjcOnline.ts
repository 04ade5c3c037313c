/*
 * Ties one race session to the signed-in user and to the life of a React component. The session is
 * built anew when the user or the session epoch changes; effects then tell it whether it is
 * connected and active, pass on game events and feed it wallet balances. What the page shows comes
 * back through the session's own snapshot. Callbacks handed to the session check the epoch first,
 * so an old session can't act for a new user.
 */
import { useEffect, useLayoutEffect, useMemo, useSyncExternalStore } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { isRecord, isWhole } from '#/core/read/fields'
import { useAppSession } from '#/core/session/useAppSession'
import { walletVersion } from '#/core/session/wallets/walletVersions'
import { bootstrapUrlsSetting } from '#/platform/buildSettings'
import { deviceClock } from '#/platform/clock'
import { deviceStorage } from '#/platform/storage'

import { createRacingApi } from '../protocol/racingApi'
import { dfjcUserId, isDecimal } from '../protocol/raceFields'
import { type DfjcWallet, parseDfjcWallet } from '../protocol/state'
import { DfjcOnlineSession } from './DfjcOnlineSession'
import { backendKeyOf } from './RaceLink'
import { createVuzaRequestId } from './requestId'

const isRaceAsset = (asset: unknown) => asset === 'CANDY' || asset === 'GOLD'

/**
 * Unusable rows are left out one by one, and a reply of another shape gives an empty list.
 */
const readBalances = (reply: unknown): DfjcWallet[] => {
  const rows: unknown[] = isRecord(reply) && Array.isArray(reply.wallets) ? reply.wallets : []
  return rows.flatMap(row => {
    if (!isRecord(row) || !isRaceAsset(row.asset_code)) return []
    // A version may come as a whole number or as text; from here on it is text, and any other kind
    // drops the row.
    const version = isWhole(row.version) ? String(row.version) : row.version
    if (typeof version !== 'string') return []
    return parseDfjcWallet({ assetCode: row.asset_code, availableBalance: row.available, walletVersion: version })
  })
}

/** The race session of the signed-in user; it stands in the game while `active` and connected. */
export const useDfjcOnline = (active: boolean) => {
  const store = useAppSession()
  const { sessionEpoch, wallets, lifestyleRevision, connectionState } = store
  const { getSessionEpoch, requestLifestyle, applyDfjcWallet, subscribeGameEvents, retryRealtime } = store
  const userId = dfjcUserId(store.user?.id)

  // The session's identity is its meaning: another one leaves the page and enters again.
  const session = useMemo(() => {
    // `sessionEpoch` is the value this session was built with, while `getSessionEpoch` reads the
    // present one; they differ as soon as the user's session has moved on.
    const isSessionCurrent = () => userId !== '' && getSessionEpoch() === sessionEpoch
    return new DfjcOnlineSession({
      api: createRacingApi(requestLifestyle),
      userId,
      backendKey: backendKeyOf(bootstrapUrlsSetting),
      isSessionCurrent,
      storage: deviceStorage,
      requestId: createVuzaRequestId,
      applyWallet: wallet => void (isSessionCurrent() && applyDfjcWallet(wallet, userId, sessionEpoch)),
      readWallets: async () => {
        const reply = isSessionCurrent() ? await requestLifestyle(CODES.spendableBalances) : null
        // Asked a second time because the epoch may change during the request, and balances that
        // arrive after that must not reach this session.
        return isSessionCurrent() ? readBalances(reply) : []
      },
      clock: deviceClock,
    })
  }, [userId, sessionEpoch, getSessionEpoch, requestLifestyle, applyDfjcWallet])
  const state = useSyncExternalStore(session.subscribe, session.getSnapshot, session.getSnapshot)

  const isConnected = connectionState === 'ready' && userId !== ''
  const isPlaying = isConnected && active

  // Before the first picture, which would otherwise show a lost connection for a moment.
  useLayoutEffect(() => void session.setActive(isConnected, active), [session, isConnected, active])
  // The effect above has no cleanup, so this one tells a session that is replaced or unmounted
  // that it is no longer active. On a replacement it runs after the new session's layout effect.
  useEffect(() => () => void session.setActive(true, false), [session])

  useEffect(
    () => (isPlaying ? subscribeGameEvents('ZAV', session.receive) : undefined),
    [isPlaying, session, subscribeGameEvents],
  )

  useEffect(() => {
    for (const wallet of wallets) {
      const version = walletVersion(wallet)
      const isOwn = dfjcUserId(wallet.userIdText ?? wallet.userId) === userId
      // Skips wallets of other users, other assets, and those without a version or a decimal
      // balance. The cast below relies on this asset check.
      if (!isOwn || !isRaceAsset(wallet.assetCode) || version === null || !isDecimal(wallet.available)) continue
      const assetCode = wallet.assetCode as DfjcWallet['assetCode']
      session.observeWallet({ assetCode, availableBalance: wallet.available, walletVersion: version })
    }
  }, [session, wallets, userId])

  useEffect(() => {
    // `lifestyleRevision` is not read here; it is a dependency so that each change of it fetches
    // the balances again.
    if (isPlaying) void session.refreshWallets()
  }, [isPlaying, session, lifestyleRevision])

  // With a ready connection only the race state is read again; otherwise the connection itself has
  // to come back first.
  const retry = () => {
    if (connectionState === 'ready') void session.refresh()
    // The connection state tells how it went.
    else void retryRealtime().catch(() => undefined)
  }
  return { state, session, retry }
}
