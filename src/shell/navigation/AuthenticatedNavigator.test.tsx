import { router } from 'expo-router'
import { act, renderRouter, screen } from 'expo-router/testing-library'
import { Text } from 'react-native'

import { ScriptedSession } from '#/auth/testing/ScriptedSession'
import type { AppSession } from '#/core/session/AppSession'
import { AppSessionContext } from '#/core/session/useAppSession'

import { AuthenticatedNavigator } from './AuthenticatedNavigator'

const guest = { connectionState: 'guest', hasSession: false, hasVerifiedSession: false, user: null } as const
const restoring = { ...guest, connectionState: 'restoring' } as const
const unverified = { ...guest, connectionState: 'connecting', hasSession: true, user: { id: 1 } } as const
const signedIn = { ...unverified, connectionState: 'ready', hasVerifiedSession: true } as const

const routes = [
  ...['index', 'login', 'user-agreement', 'privacy-policy', 'promotion', 'product-detail', 'checkout'],
  ...['invite-friends', 'tribe/[section]', 'ri-ded-aziri', 'vori-duva-vov-ezur', 'rivaderozari-zudezozid'],
]
const pages = Object.fromEntries(routes.map(route => [route, () => <Text>{`page ${route}`}</Text>]))

const openApp = (initialUrl: string, state: Partial<AppSession>, launchComplete = true) => {
  const session = new ScriptedSession(state)
  const Root = () => (
    <AppSessionContext value={session}>
      <AuthenticatedNavigator launchComplete={launchComplete} />
    </AppSessionContext>
  )
  const { getPathname: path } = renderRouter({ _layout: Root, ...pages }, { initialUrl })
  const change = (next: Partial<AppSession>) => act(async () => session.change(next))
  return { change, path }
}

const spinner = '正在验证登录'

test.each<[string, string, Partial<AppSession>, string, string]>([
  ['the policy while the session is restored', '/privacy-policy', restoring, '/privacy-policy', 'page privacy-policy'],
  ['a page while the session is restored', '/promotion', restoring, '/promotion', spinner],
  ['a page before the first connection', '/promotion', unverified, '/promotion', spinner],
  ['the sign-in form before the first connection', '/login', unverified, '/login', spinner],
  ['a page without a session', '/promotion', guest, '/login', 'page login'],
  ['the sign-in form to a signed-in user', '/login', signedIn, '/', 'page index'],
  [
    'a page while the channel is down',
    '/promotion',
    { ...signedIn, connectionState: 'offline' },
    '/promotion',
    'page promotion',
  ],
  ['a closed page', '/tribe/camp', signedIn, '/', 'page index'],
])('%s', async (_case, url, state, path, shown) => {
  const app = openApp(url, state)
  await act(async () => undefined)
  expect(app.path()).toBe(path)
  expect(shown === spinner ? screen.getByLabelText(spinner) : screen.getByText(shown)).toBeTruthy()
  expect(screen.queryAllByText(/^page /)).toHaveLength(shown === spinner ? 0 : 1)
})

test('nothing is drawn under the launch animation', async () => {
  openApp('/', signedIn, false)
  await act(async () => undefined)
  expect(screen.queryByText('page index')).toBeNull()
})

test('the next user finds no page of the last one behind the back button', async () => {
  const app = openApp('/', signedIn)
  await act(async () => router.push('/promotion'))
  await act(async () => router.push('/checkout'))
  await app.change(guest)
  expect([app.path(), router.canGoBack()]).toEqual(['/login', false])
  await app.change(signedIn)
  expect([app.path(), router.canGoBack()]).toEqual(['/', false])
})
