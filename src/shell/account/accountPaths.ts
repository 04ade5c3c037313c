import type { AppPath, LifestylePageKey } from '#/ui/appPaths'
import { lifestyleRoute } from '../navigation/routeGate'

/** A screen of the stack, as far as the account pages care. */
export interface StackEntry {
  name: string
  page?: string
}

export interface Place {
  page: string
  filter?: string
  /** The stack from its bottom up to and including the present screen; none when it cannot be read. */
  stack: readonly StackEntry[] | null
}

export type Move =
  | { kind: 'none' }
  | { kind: 'push' | 'replace'; path: AppPath }
  | { kind: 'pop'; count: number }
  | { kind: 'filter'; status: string }

const ORDER_FILTER = '/orders?status='
const isAddressPage = ({ name, page }: StackEntry) =>
  name === 'lifestyle/[page]' && (page === 'addresses' || page === 'address-edit')

/** How many address pages lie in one run under the present one, and whether the lowest is the list. */
const addressRun = (stack: readonly StackEntry[]) => {
  const current = stack.length - 1
  let start = current
  while (start > 0 && isAddressPage(stack[start - 1] as StackEntry)) start--
  return { start, below: current - start, list: stack[start]?.page === 'addresses' }
}

export const accountNavigation = ({ page, filter, stack }: Place, path: AppPath): Move => {
  if (page === 'orders' && path.startsWith(ORDER_FILTER)) {
    const status = path.slice(ORDER_FILTER.length)
    return status === (filter ?? 'all') ? { kind: 'none' } : { kind: 'filter', status }
  }
  const target = lifestyleRoute(path)
  if ((page === 'addresses' || page === 'address-edit') && path === '/addresses') {
    const run = stack && addressRun(stack)
    if (!run?.list) return { kind: 'replace', path: target }
    return run.below > 0 ? { kind: 'pop', count: run.below } : { kind: 'none' }
  }
  const sameRecordPage = path.startsWith(`/${page}?`) && !path.includes('id=')
  return { kind: sameRecordPage ? 'replace' : 'push', path: target }
}

const parents: Partial<Record<LifestylePageKey, AppPath>> = {
  order: '/lifestyle/orders',
  'movement-records': '/?tab=sport',
  levels: '/?tab=sport',
  'incentive-records': '/?tab=incentive',
  'ai-records': '/ai-auto-records',
  'ai-history': '/ai-auto-records',
  'cloud-records': '/cloud-purchase',
  'activation-transfer': '/lifestyle/activation-codes',
  'activation-records': '/lifestyle/activation-codes',
}
const PROFILE = '/?tab=profile'

export const accountBack = ({ page, stack }: Place, canGoBack: boolean): Move => {
  if (page === 'transfer') return { kind: 'replace', path: PROFILE }
  if (page === 'addresses') {
    const run = stack && addressRun(stack)
    return run && run.start > 0 ? { kind: 'pop', count: run.below + 1 } : { kind: 'replace', path: PROFILE }
  }
  if (canGoBack) return { kind: 'pop', count: 1 }
  return { kind: 'replace', path: parents[page as LifestylePageKey] ?? PROFILE }
}
