import { ManualClock } from '#/platform/testing/ManualClock'

import { readBlindBoxEquipment, readBlindBoxZone } from '../protocol'
import { equipmentReply, zoneReply } from '../testing'
import { createBlindBoxRevealStrip } from './revealStrip'
import { type RevealInputs, RevealRun } from './RevealRun'

const equipment = readBlindBoxEquipment(equipmentReply({ quality: 5 }))
const { prizes } = readBlindBoxZone(zoneReply())

test('the strip runs through the pool and holds the prize where it stops', () => {
  const strip = createBlindBoxRevealStrip(equipment, prizes)
  expect(strip.map(({ quality }) => quality).join('')).toBe('123451234512345123451254512')
  expect(strip[22]).toBe(equipment)
  expect(createBlindBoxRevealStrip(equipment, []).every(item => item === equipment)).toBe(true)
})

const begin = (change: Partial<RevealInputs> = {}) => {
  const clock = new ManualClock()
  const run = new RevealRun(clock)
  const onComplete = jest.fn()
  const inputs = { isSeen: true, isLaidOut: true, reduced: false, onComplete }
  const update = (next: Partial<RevealInputs>) => run.update(Object.assign(inputs, next))
  update(change)
  return { clock, run, onComplete, update, phase: () => run.getSnapshot().phase }
}

test.each([false, true])('the prize is lit after 4.5 seconds and over after 5 (less motion: %p)', async reduced => {
  const { clock, onComplete, phase, run } = begin({ reduced })
  expect(run.getSnapshot().still).toBe(reduced)
  await clock.advance(4499)
  expect(phase()).toBe('spinning')
  await clock.advance(1)
  expect(phase()).toBe('lit')
  await clock.advance(499)
  expect(onComplete).not.toHaveBeenCalled()
  await clock.advance(1)
  run.finish()
  expect(onComplete).toHaveBeenCalledTimes(1)
})

test('it waits for its size and the motion setting', async () => {
  const { clock, update, phase } = begin({ isLaidOut: false, reduced: undefined })
  await clock.advance(10_000)
  update({ isLaidOut: true })
  expect(phase()).toBe('waiting')
  update({ reduced: false })
  expect(phase()).toBe('spinning')
})

test('who turns away finds it over on the return, and never before', async () => {
  const { clock, update, onComplete, run } = begin()
  await clock.advance(1000)
  update({ isSeen: false })
  run.finish()
  await clock.advance(10_000)
  expect(onComplete).not.toHaveBeenCalled()
  update({ isSeen: true })
  expect(onComplete).toHaveBeenCalledTimes(1)
})

test('less motion, once wished for, starts the wait anew and stays', async () => {
  const { clock, update, run, onComplete } = begin()
  await clock.advance(4600)
  update({ reduced: true })
  update({ reduced: false })
  expect(run.getSnapshot()).toEqual({ phase: 'spinning', still: true, named: true })
  await clock.advance(4999)
  expect(onComplete).not.toHaveBeenCalled()
  await clock.advance(1)
  expect(onComplete).toHaveBeenCalledTimes(1)
})
