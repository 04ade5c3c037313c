import { useEffect, useEffectEvent } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { errorCode } from '#/core/journal/codedError'
import { fields } from '#/core/read/fields'
import { isQueryBusy, useLifestyleApi, useLiveQuery, visibleData } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'

import { queryError } from '../failures'
import { isRunning } from '../participation'
import { scopeOf, usePendingParticipations } from '../pendingParticipations'
import { autoId, DAILY_LIMIT, readAutoDraws, readAutoProduct, readOneAutoProduct } from '../protocol'
import { AutoDetailScreen } from './AutoDetailScreen'

const POLL_MS = 5000
const WALLET_POLL_MS = 10_000

const readBalances = (reply: unknown) => {
  const balances = fields(reply, () => new Error('钱包余额暂未同步完整，请重新加载。'))
  return { candy: balances.amount('candy'), coupon: balances.amount('coupon') }
}

export interface LiveAutoDetailScreenProps {
  productId: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

export const LiveAutoDetailScreen = ({ productId, ...navigation }: LiveAutoDetailScreenProps) => {
  const { request, mutate, retryPending, settlePending, reconnect, ready, sessionKey } = useLifestyleApi()
  const { pending, refreshPending, ...journal } = usePendingParticipations(productId)

  const readProduct = async () => {
    const id = autoId(productId)
    return readOneAutoProduct(await request(CODES.autoProduct, { productId: id }), id)
  }
  const readRecent = async () => {
    const id = autoId(productId)
    return readAutoDraws(await request(CODES.autoDraws, { productId: id, offset: 0 }), id)
  }
  const product = useLiveQuery(readProduct, [productId], { cacheKey: 'ai:auto:detail', pollMs: POLL_MS })
  const recent = useLiveQuery(readRecent, [productId], { cacheKey: 'ai:auto:recent', pollMs: POLL_MS })
  const wallet = useLiveQuery(async () => readBalances(await request(CODES.spendableBalances)), [productId], {
    cacheKey: 'ai:auto:wallet',
    pollMs: WALLET_POLL_MS,
  })

  const queries = [product, wallet, recent]
  const balances = visibleData(wallet)
  const shown = visibleData(product)

  // Once the product runs, or runs no more, as the open operation wanted, nothing is left to check.
  const [open] = pending
  const seenId =
    open && shown && isRunning(shown) === (open.code === CODES.startAutoParticipation) ? open.requestId : undefined
  const settleSeen = useEffectEvent(async () => {
    if (!open) return
    // A journal that can't be written keeps the entry, and checking it is safe.
    await settlePending(open).catch(() => undefined)
    await refreshPending()
  })
  useEffect(() => {
    if (seenId !== undefined) void settleSeen()
  }, [seenId])

  const refresh = () => {
    void refreshPending()
    queries.forEach(query => void query.refresh())
  }
  /** The next change must find out first whether this one is still open. */
  const settle = (change: Promise<unknown>) => change.then(readAutoProduct).finally(refreshPending)

  const summary = [
    shown?.name ?? 'AI 购',
    `每次消耗 ${shown?.price ?? '以本款规则为准'} 糖果，每日最多 ${DAILY_LIMIT} 次。`,
    '开启后离线期间也会持续参与，可随时暂停。',
  ].join('\n')

  const retry = async () => {
    if (!ready) await reconnect()
    await Promise.all([
      // A product that has gone meanwhile doesn't keep its last operation from being settled.
      readProduct().catch((failure: unknown) => {
        if (errorCode(failure) !== 'NOT_FOUND') throw failure
      }),
      readRecent(),
    ])
    return retryPending(scopeOf(productId), summary)
  }

  return (
    <AutoDetailScreen
      key={`${sessionKey}:${productId}`}
      {...navigation}
      {...journal}
      pending={open}
      online={ready}
      product={shown}
      availableCandy={balances?.candy}
      availableCoupon={balances?.coupon}
      walletError={queryError(wallet, '钱包余额', ready)}
      recent={visibleData(recent)}
      recordsError={queryError(recent, '参与结果', ready)}
      loading={!ready || [product, wallet].some(isQueryBusy)}
      refreshing={queries.some(query => query.refreshing)}
      error={queryError(product, '商品详情', ready)}
      onRefresh={refresh}
      onRetry={refresh}
      onStart={input => settle(mutate(CODES.startAutoParticipation, { ...input }, scopeOf(productId), summary))}
      onStop={() => settle(mutate(CODES.pauseAutoParticipation, { productId: autoId(productId) }, scopeOf(productId)))}
      onRetryPending={() => settle(retry())}
      onSettled={() => {
        void refreshPending()
        queries.forEach(query => void query.revalidate())
      }}
    />
  )
}
