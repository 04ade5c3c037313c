import { act, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'

import { FakeLifestyle, FakeLifestyleProvider } from '../../testing/FakeLifestyle'
import { useLifestyleApi, useLiveQuery } from '..'

const Seat = ({ no }: { no: number }) => {
  const { request } = useLifestyleApi()
  const { data, initialLoading } = useLiveQuery(() => request('240101', { no }), [no])
  return <Text>{initialLoading ? '正在读取' : String(data)}</Text>
}

const seat = (lifestyle: FakeLifestyle, no: number) => (
  <FakeLifestyleProvider lifestyle={lifestyle}>
    <Seat no={no} />
  </FakeLifestyleProvider>
)

test('a screen shows the read of its own dependencies, and reads again when the account changed', async () => {
  let reads = 0
  const lifestyle = new FakeLifestyle({ '240101': ({ no }: { no?: unknown }) => `席位 ${no}，第 ${++reads} 次` })
  const { rerender } = render(seat(lifestyle, 1))
  expect(await screen.findByText('席位 1，第 1 次')).toBeTruthy()
  rerender(seat(lifestyle, 2))
  expect(screen.queryByText(/席位 1/)).toBeNull()
  expect(await screen.findByText('席位 2，第 2 次')).toBeTruthy()
  act(() => lifestyle.refresh())
  expect(await screen.findByText('席位 2，第 3 次')).toBeTruthy()
})
