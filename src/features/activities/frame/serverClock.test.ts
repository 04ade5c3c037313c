import { act, renderHook } from '@testing-library/react-native'

import { useServerClock, useServerTime } from './serverClock'

test('a clock of minutes is drawn once a minute, by the time that the server told last, until it has ended', () => {
  jest.useFakeTimers()
  const minutesLeft = jest.fn((now: number) =>
    now < 180_000 ? String(Math.ceil((180_000 - now) / 60_000)) : undefined,
  )
  let draws = 0
  const { result, rerender } = renderHook(
    ({ serverTime }: { serverTime: number }) => {
      draws++
      return minutesLeft(useServerTime(useServerClock(serverTime), minutesLeft))
    },
    { initialProps: { serverTime: 0 } },
  )
  const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms))
  const drawn = draws
  pass(59_000)
  expect([result.current, draws - drawn]).toEqual(['3', 0])
  pass(2000)
  expect([result.current, draws - drawn]).toEqual(['2', 1])
  rerender({ serverTime: 119_000 })
  pass(2000)
  expect(result.current).toBe('1')
  pass(60_000)
  expect([result.current, jest.getTimerCount()]).toEqual([undefined, 0])
})
