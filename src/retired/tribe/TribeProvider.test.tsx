import { act, render, screen } from '@testing-library/react-native'
import { AccessibilityInfo, Text } from 'react-native'

import { calm, sessionRig } from '#/core/session/testing/sessionRig'
import { AppSessionContext } from '#/core/session/useAppSession'
import { device } from '#/platform/device'
import { held } from '#/platform/testing/held'

import { tribeOperationStorageKey } from './journal'
import { useTribeMotionEnabled } from './motion'
import { TribeProvider, useTribe } from './TribeProvider'

test('screens learn of the operation that awaits its confirmation', async () => {
  const scope = { environment: 'https://boot', userId: '42' }
  const payload = { action: 'CLAIM_CAMP', requestId: 'request-1' }
  const entry = { schemaVersion: 1, scope, payload, createdAt: '2026-03-02T04:00:00.000Z' }
  await device.storage.set(tribeOperationStorageKey(scope), JSON.stringify(entry))
  jest.replaceProperty(device, 'bootstrapUrls', ['https://boot'])
  const { store, stop } = await sessionRig().signIn()
  const Pending = () => <Text>{useTribe().operation.pending?.payload.action}</Text>
  render(
    <AppSessionContext value={store}>
      <TribeProvider>
        <Pending />
      </TribeProvider>
    </AppSessionContext>,
  )
  await act(calm)
  expect(screen.getByText('CLAIM_CAMP')).toBeTruthy()
  stop()
})

test('the tribe moves only once the device has said that it may', async () => {
  const answer = held<boolean>()
  let hear: (reduced: boolean) => void = () => undefined
  jest.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(answer.promise)
  jest.spyOn(AccessibilityInfo, 'addEventListener').mockImplementation((_, listener) => {
    hear = listener as unknown as typeof hear
    return { remove: () => undefined } as never
  })
  const Moving = () => <Text>{useTribeMotionEnabled() ? '动' : '静'}</Text>
  await render(<Moving />)
  expect(screen.getByText('静')).toBeTruthy()
  await act(async () => answer.resolve(false))
  expect(screen.getByText('动')).toBeTruthy()
  await act(() => hear(true))
  expect(screen.getByText('静')).toBeTruthy()
})
