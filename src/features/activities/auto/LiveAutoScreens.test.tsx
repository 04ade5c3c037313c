/*
 * Runs the catalogue and detail screens of automatic participation against a fake backend whose
 * answers are keyed by command code. The tests change those answers between presses, to see what
 * stays on screen through failures and new readings.
 */
import { act, render, screen } from '@testing-library/react-native'
import type { ReactElement } from 'react'

import { codedError } from '#/core/journal/codedError'
import { clearLiveQueryCache, type PendingOperation } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { button, pass, press } from '#/core/session/testing/screenSteps'

import { LiveAutoScreen } from './catalogue/LiveAutoScreen'
import { LiveAutoDetailScreen } from './detail/LiveAutoDetailScreen'
import { draw, pageOf, product, stopped } from './testing'

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

const go = { onNavigate: jest.fn(), onBack: jest.fn() }

/**
 * Pending operations are set before rendering, so the screen's first look at the journal already
 * finds them. Copying answers keeps later replacements out of the caller's object.
 */
const show = async (page: ReactElement, answers: object, pending: PendingOperation[] = []) => {
  const lifestyle = new FakeLifestyle({ ...answers })
  lifestyle.setPending(pending)
  render(<FakeLifestyleProvider lifestyle={lifestyle}>{page}</FakeLifestyleProvider>)
  await pass()
  return lifestyle
}

test('every product of a long catalogue can be reached, and stays through a failure and a new reading', async () => {
  // Each page holds a single row named after its offset, so the names 1, 51 and 101 prove that
  // offsets 0, 50 and 100 were asked for.
  const answer = ({ offset }: { offset: number }) => ({
    ...pageOf([{ ...product, id: offset + 1, name: `第${offset + 1}款` }], 120, offset),
    zones: ['轻享'],
    serverTime: '2024-02-29T12:00:00Z',
  })
  const lifestyle = await show(<LiveAutoScreen {...go} />, { 220121: answer })
  const names = () => screen.getAllByText(/^第\d+款$/).map(({ props }) => props.children)
  await press('加载更多')
  lifestyle.answers[220121] = codedError('TIMEOUT', '')
  await press('加载更多')
  expect(names()).toEqual(['第1款', '第51款'])
  lifestyle.answers[220121] = answer
  // The retry goes on from the page that failed, neither skipping it nor repeating rows.
  await press('重试加载更多')
  expect(names()).toEqual(['第1款', '第51款', '第101款'])

  // Losing and regaining readiness prompts a new reading, which must bring back all three pages
  // and not just the first.
  act(() => lifestyle.setReady(false))
  act(() => lifestyle.setReady(true))
  await pass()
  expect(names()).toHaveLength(3)
  expect(screen.queryByText(/加载更多/)).toBeNull()
})

describe('a running product', () => {
  // The scope must end in the same product id as the data, and a start needs its expectedVersion;
  // otherwise assertSound rejects the entry. A pause needs no version, so its row below leaves it
  // out.
  const started: PendingOperation = {
    scope: `ai-auto:${product.id}`,
    code: '220123',
    data: { productId: product.id, expectedVersion: '7' },
    requestId: 'mh-1',
    createdAt: '',
  }
  test.each([
    ['the balance can’t be read', { 220115: codedError('INTERNAL_ERROR', '') }, []],
    ['a result can’t be read', { 220126: pageOf([{ ...draw, price: 2 }]) }, []],
    ['nobody knows how its start went', {}, [started]],
    ['nobody knows how its pause went', {}, [{ ...started, code: '220124', data: { productId: product.id } }]],
  ])('can be paused while %s', async (_, change, pending) => {
    let reply: object = product
    // The assignment also returns the paused product, so the pause's own reply and every later
    // read of 220122 agree.
    const pause = () => (reply = { ...product, myProgress: stopped })
    const answers = { 220122: () => reply, 220124: pause, 220115: { candy: '9', coupon: '0' }, 220126: pageOf([]) }
    await show(<LiveAutoDetailScreen productId={product.id} {...go} />, { ...answers, ...change }, pending)
    await press('暂停自动参与')
    expect(screen.getByText('已暂停后续参与，正在结算的一次可能已经完成。')).toBeOnTheScreen()
    expect(button('恢复自动参与')).toBeOnTheScreen()
  })
})
