/*
 * Checks the session hooks with real components over a signed-in session from the rig. Counting
 * renders shows that a selected value shields its reader from other changes, while a reader of the
 * whole session follows them all. The second test covers both hooks without a provider.
 */
import { act, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'

import { sessionRig, USER } from './testing/sessionRig'
import { AppSessionContext, useAppSession, useOptionalAppSession, useSessionValue } from './useAppSession'

test('a component that shows one value is drawn again for that value only', async () => {
  const rig = sessionRig()
  const { store, session, stop } = await rig.signIn()
  const drawn = { name: 0, all: 0 }
  const Name = () => {
    drawn.name++
    return <Text>{useSessionValue(({ user }) => user?.nickname)}</Text>
  }
  const All = () => {
    drawn.all++
    return <Text>{useAppSession().lifestyleRevision}</Text>
  }
  const tree = (
    <AppSessionContext value={store}>
      <Name />
      <All />
    </AppSessionContext>
  )
  await render(tree)
  await act(() => rig.wait(100))
  // Copied once the changes after sign-in have settled, so the comparison below counts only the
  // renders that `refreshLifestyle` causes.
  const before = { ...drawn }
  await act(async () => {
    session().refreshLifestyle()
    await rig.wait(100)
  })
  expect(drawn).toEqual({ name: before.name, all: before.all + 1 })
  rig.backend.commands['001001'] = () => ({ user: { ...USER, nickname: '新名字' }, home: {} })
  await act(() => session().refreshUserProfile())
  expect(screen.getByText('新名字')).toBeTruthy()
  expect(session().refreshLifestyle).toBe(store.getSnapshot().refreshLifestyle)
  stop()
})

test('outside the provider the optional hook gives nothing and the other one says what is missing', async () => {
  const Optional = () => <Text>{String(useOptionalAppSession())}</Text>
  await render(<Optional />)
  expect(screen.getByText('null')).toBeTruthy()
  const Needed = () => <Text>{useAppSession().loginMessage}</Text>
  // React reports an error thrown while rendering to the console as well; the mock keeps this
  // expected one out of the test output.
  const log = jest.spyOn(console, 'error').mockImplementation(() => {})
  await expect(async () => render(<Needed />)).rejects.toThrow('useAppSession must be used inside AppSessionProvider')
  log.mockRestore()
})
