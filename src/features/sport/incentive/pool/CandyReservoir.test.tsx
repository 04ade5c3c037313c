/*
 * Checks the jar at three depths: the figures and words read from its input, the sizes computed
 * for a very short drawing, and what the rendered element tells assistive technology.
 */
import { render, screen } from '@testing-library/react-native'

import { CandyReservoir, reservoirMeasures, reservoirReading } from './CandyReservoir'

// The jar starts a timed animation when it mounts; fake timers keep it from running on real time.
beforeEach(() => jest.useFakeTimers())

// Each row lists only the fields it cares about, since toMatchObject ignores the rest.
test.each([
  [33.33, '12.5', { level: 33.33, percentText: '33.33%', description: '剩余 12.50 糖果，剩余比例 33.33%' }],
  [100, '5', { level: 100, percentText: '100.00%' }],
  [null, '0.000', { share: null, level: 0, percentText: '糖果池' }],
  [null, '12.5', { share: null, level: 100, description: '剩余 12.50 糖果' }],
  [101, '5', { share: null }],
  [NaN, '5', { share: null }],
  [null, '—', { description: '糖果池余额待同步', amount: '—' }],
])('a pool with %p percent and %s candy', (percent, remaining, reading) => {
  expect(reservoirReading(percent, remaining)).toMatchObject(reading)
})

// A height of 170 is under the limit of 180, so the size is fixed at 16 and the plate is centred:
// (100 - 84) / 2 = 8.
test('a very short jar keeps its percentage readable', () => {
  const measures = reservoirMeasures(100, 170, reservoirReading(50, '5'))
  expect(measures.percent.fontSize).toBe(16)
  expect(measures.percentPlate).toMatchObject({ left: 8, right: 8 })
})

test('is one element that speaks its value', () => {
  render(<CandyReservoir height={300} percent={50} remaining="5" />)
  const jar = screen.getByRole('progressbar', { name: '剩余可瓜分糖果' })
  expect(jar).toHaveAccessibilityValue({ min: 0, max: 100, now: 50, text: '剩余 5.00 糖果，剩余比例 50.00%' })
})
