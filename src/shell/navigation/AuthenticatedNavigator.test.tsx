import { router } from 'expo-router'
import { act, fireEvent, renderRouter, screen } from 'expo-router/testing-library'
import { useEffect, useState } from 'react'
import { Text } from 'react-native'

import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import type { AppSession } from '#/core/session/AppSession'
import { AppSessionContext, useSessionValue } from '#/core/session/useAppSession'

import { CrashBoundary } from '../crash/CrashBoundary'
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

test('under the launch animation a page stands ready out of sight, and nothing in it runs', async () => {
  const began = jest.fn()
  const Home = () => {
    useEffect(began, [])
    return <Text>page index</Text>
  }
  pages.index = Home
  const app = openApp('/', signedIn, false)
  await act(async () => undefined)
  expect(screen.queryByText('page index')).toBeNull()
  await app.change({ lifestyleRevision: 1 })
  expect(screen.getByText('page index')).toBeTruthy()
  const shown = JSON.stringify(screen.toJSON())
  expect([shown.includes('page index'), shown.includes(spinner)]).toEqual([false, false])
  expect(began).not.toHaveBeenCalled()
})

test('the sign-in form is as it was when the connection fails after it', async () => {
  let forms = 0
  const Form = () => {
    const [number] = useState(() => ++forms)
    return <Text>{`form ${number}`}</Text>
  }
  pages.login = Form
  const app = openApp('/login', guest)
  await act(async () => undefined)
  await app.change(unverified)
  const waiting = JSON.stringify(screen.toJSON())
  expect([waiting.includes('form 1'), waiting.includes(spinner)]).toEqual([false, true])
  await app.change(guest)
  expect(JSON.stringify(screen.toJSON())).toContain('form 1')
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

/** As a phone does it: what lies around a button may take the touch first. */
const press = (button: ReturnType<typeof screen.getByText>) =>
  act(async () => {
    if (!fireEvent(button, 'startShouldSetResponderCapture')) fireEvent.press(button)
  })

test('two quick presses open a page once, and a dialog that comes late can still be closed', async () => {
  const close = jest.fn()
  pages.index = () => (
    <>
      <Text onPress={() => router.push('/promotion')}>page index</Text>
      <Text onPress={close}>dialog</Text>
    </>
  )
  const app = openApp('/', signedIn)
  await act(async () => undefined)
  const link = screen.getByText('page index')
  const dialog = screen.getByText('dialog')
  await press(link)
  expect(app.path()).toBe('/promotion')
  await press(link)
  expect(router.canGoBack()).toBe(true)
  await act(async () => jest.advanceTimersByTime(1000))
  await press(dialog)
  expect(close).toHaveBeenCalledTimes(1)
  await act(async () => router.back())
  expect(app.path()).toBe('/')
  await press(link)
  expect(app.path()).toBe('/promotion')
})

test('a page that fails to draw can be loaded again or left, and the others stay as they are', async () => {
  const log = jest.spyOn(console, 'error').mockImplementation(() => undefined)
  let broken = true
  pages.promotion = () => {
    if (broken) throw new Error('undefined is not a function')
    return <Text>page promotion</Text>
  }
  const app = openApp('/', signedIn)
  await act(async () => router.push('/promotion'))
  expect(screen.getByText('页面显示出错')).toBeTruthy()
  fireEvent.press(screen.getByRole('button', { name: '重新加载' }))
  expect(screen.getByText('页面显示出错')).toBeTruthy()
  broken = false
  fireEvent.press(screen.getByRole('button', { name: '重新加载' }))
  expect(screen.getByText('page promotion')).toBeTruthy()

  broken = true
  await act(async () => router.push('/promotion?again=1'))
  await act(async () => fireEvent.press(screen.getByRole('button', { name: '回到首页' })))
  expect([app.path(), router.canGoBack()]).toEqual(['/', false])
  log.mockRestore()
})

test('an error in the navigator itself leaves a way home', async () => {
  const log = jest.spyOn(console, 'error').mockImplementation(() => undefined)
  const Breaking = () => {
    if (useSessionValue(state => state.connectionState) === 'offline') throw new Error('undefined is not a function')
    return null
  }
  const session = new ScriptedSession(signedIn)
  const Root = () => (
    <CrashBoundary subject="应用">
      <AppSessionContext value={session}>
        <Breaking />
        <AuthenticatedNavigator launchComplete />
      </AppSessionContext>
    </CrashBoundary>
  )
  const { getPathname: path } = renderRouter({ _layout: Root, ...pages }, { initialUrl: '/checkout' })
  await act(async () => session.change({ connectionState: 'offline' }))
  expect(screen.getByText('应用显示出错')).toBeTruthy()
  await act(async () => session.change(signedIn))
  await act(async () => fireEvent.press(screen.getByRole('button', { name: '回到首页' })))
  expect([path(), screen.getByText('page index')]).toEqual(['/', expect.anything()])
  log.mockRestore()
})
