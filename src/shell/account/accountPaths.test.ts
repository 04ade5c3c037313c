import type { AppPath } from '#/ui/appPaths'
import { accountBack, accountNavigation, type Move, type StackEntry } from './accountPaths'

const home = { name: 'index' }
const page = (key: string): StackEntry => ({ name: 'lifestyle/[page]', page: key })

test.each<[string, string | undefined, AppPath, Move]>([
  ['orders', undefined, '/orders?status=all', { kind: 'none' }],
  ['orders', 'all', '/orders?status=SHIPPED', { kind: 'filter', status: 'SHIPPED' }],
  ['records', undefined, '/records?kind=transfer', { kind: 'replace', path: '/lifestyle/records?kind=transfer' }],
  ['entry', undefined, '/entry?id=7', { kind: 'push', path: '/lifestyle/entry?id=7' }],
  ['order', undefined, '/promotion', { kind: 'push', path: '/promotion' }],
])('on %s (filter %p) the path %s means %p', (current, filter, path, move) =>
  expect(accountNavigation({ page: current, filter, stack: [home, page(current)] }, path)).toEqual(move),
)

test('address pages unwind instead of piling up', () => {
  const order = page('order')
  const stack = [home, order, page('addresses'), page('address-edit')]
  expect(accountNavigation({ page: 'address-edit', stack }, '/addresses')).toEqual({ kind: 'pop', count: 1 })
  expect(accountBack({ page: 'addresses', stack: stack.slice(0, 3) }, true)).toEqual({ kind: 'pop', count: 1 })
  expect(accountNavigation({ page: 'address-edit', stack: [home, page('address-edit')] }, '/addresses')).toEqual({
    kind: 'replace',
    path: '/lifestyle/addresses',
  })
  expect(accountBack({ page: 'addresses', stack: [page('addresses')] }, false)).toEqual({
    kind: 'replace',
    path: '/?tab=profile',
  })
})

test.each([
  ['transfer', true, { kind: 'replace', path: '/?tab=profile' }],
  ['order', true, { kind: 'pop', count: 1 }],
  ['order', false, { kind: 'replace', path: '/lifestyle/orders' }],
  ['levels', false, { kind: 'replace', path: '/?tab=sport' }],
  ['plans', false, { kind: 'replace', path: '/?tab=profile' }],
])('back from %s (something below: %p) is %p', (current, below, move) =>
  expect(accountBack({ page: current, stack: [page(current)] }, below)).toEqual(move),
)
