import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { type AppPath, currentAppRouteNames } from '#/ui/appPaths'
import { currentHomeTab } from './homeTab'
import { isCurrentAppRoute, lifestyleRoute } from './routeGate'

test.each([
  ['index', undefined, true],
  ['lifestyle/[page]', { page: 'orders' }, true],
  ['lifestyle/[page]', { page: 'park' }, false],
  ['lifestyle/[page]', { page: ['orders', 'orders'] }, false],
  ['lifestyle/[page]', {}, false],
  ['prototype/[page]', { page: 'support' }, true],
  ['prototype/[page]', { page: 'share-poster' }, false],
  ['tribe/[section]', { section: 'camp', page: 'orders' }, false],
  ['store-managers', undefined, false],
])('the gate answers %s with %p: %p', (name, params, shown) => expect(isCurrentAppRoute(name, params)).toBe(shown))

test('previews show only in a development build that asks for them', () => {
  const flags = { dev: true, visual: true, inviteActivity: false }
  expect(isCurrentAppRoute('chou-qian', {}, flags)).toBe(true)
  expect(isCurrentAppRoute('invite-gem-activity', {}, flags)).toBe(false)
  expect(isCurrentAppRoute('chou-qian', {}, { ...flags, dev: false })).toBe(false)
})

test('the gate admits every route file that shows a page, and no other', () => {
  const folder = join(__dirname, '../../routes')
  const files = readdirSync(folder, { recursive: true })
    .map(String)
    .filter(file => file.endsWith('.tsx'))
  const closed = files.filter(file => readFileSync(join(folder, file), 'utf8').includes('UnavailableRoute'))
  const shown = files.filter(file => file !== '_layout.tsx' && !closed.includes(file))
  expect(shown.map(file => file.replace(/\.tsx$/, '')).sort()).toEqual(
    [...currentAppRouteNames, 'lifestyle/[page]', 'prototype/[page]'].sort(),
  )
})

test.each([
  ['/order?id=9007199254740993', '/lifestyle/order?id=9007199254740993'],
  ['/transfer', '/lifestyle/transfer'],
  ['orders', 'orders'],
  ['/promotion', '/promotion'],
  ['/orders/old', '/orders/old'],
  ['/?tab=shop', '/?tab=shop'],
])('%s opens %s', (path, route) => expect(lifestyleRoute(path as AppPath)).toBe(route))

test.each([
  ['lion', 'entertainment'],
  ['rental', 'blind-box'],
  ['Shop', 'sport'],
  [undefined, 'sport'],
])('the tab name %p means %s', (name, tab) => expect(currentHomeTab(name)).toBe(tab))
