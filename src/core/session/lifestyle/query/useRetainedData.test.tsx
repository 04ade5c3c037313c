import { renderHook } from '@testing-library/react-native'

import { useRetainedData } from './useRetainedData'

interface Read {
  data?: string
  key: string
  code?: string
}

test('keeps what was shown until something better comes, the key changes, or it may not be seen', () => {
  const steps: [Read, string | undefined][] = [
    [{ data: '一页', key: 'a' }, '一页'],
    [{ key: 'a' }, '一页'],
    [{ key: 'a', code: 'NETWORK_ERROR' }, '一页'],
    [{ data: '两页', key: 'a' }, '两页'],
    [{ key: 'b' }, undefined],
    [{ key: 'a' }, undefined],
    [{ data: '三页', key: 'a' }, '三页'],
    [{ data: '三页', key: 'a', code: 'FORBIDDEN' }, undefined],
    [{ key: 'a' }, undefined],
  ]
  const { result, rerender } = renderHook(({ data, key, code }: Read) => useRetainedData(data, key, code), {
    initialProps: steps[0]?.[0] ?? { key: '' },
  })
  for (const [read, shown] of steps) {
    rerender(read)
    expect(result.current).toBe(shown)
  }
})
