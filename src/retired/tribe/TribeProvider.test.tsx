import { act, render, screen } from '@testing-library/react-native'
import { AccessibilityInfo, Text } from 'react-native'

import { calm, sessionRig } from '#/core/session/testing/sessionRig'
import { AppSessionContext } from '#/core/session/useAppSession'
import { device } from '#/platform/device'
import { held } from '#/platform/testing/held'

import { useTribeMotionEnabled } from './motion'
import { TribeProvider, useTribe, useTribePage } from './TribeProvider'

test('screens reach the tribe, whose page is read while they are shown', async () => {
  jest.replaceProperty(device, 'bootstrapUrls', ['https://boot'])
  const rig = sessionRig()
  const { store, stop } = await rig.signIn()
  rig.backend.commands['100064'] = () => ({})
  const Camp = () => {
    useTribePage('camp', 'camp')
    const { errors } = useTribe()
    return <Text>{errors.camp}</Text>
  }
  await render(
    <AppSessionContext value={store}>
      <TribeProvider>
        <Camp />
      </TribeProvider>
    </AppSessionContext>,
  )
  await act(calm)
  expect(screen.getByText('部落数据暂时无法读取，请稍后刷新')).toBeTruthy()
  expect(rig.backend.sent.filter(code => code === '100064')).toHaveLength(1)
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
