/*
 * Pins the fight's timeline at its boundary moments, then the seating of the crowd below it. The
 * frame tests take their times from `HEAVY` and `FINISH`, which fit rounds of five normal
 * exchanges such as '2'. The crowd tests lean on a sample page that lists bettor 7 on holy and 8
 * on night.
 */
import { pageSnapshot } from '../testing/page'
import { buildCombatCrowd } from './crowd'
import { getCombatDurationMs, getCombatFrame } from './fight'

/**
 * Five exchanges of 900 ms; the heavy one adds 1150 ms, which gives 5650 for the finish.
 */
const HEAVY = 4500
const FINISH = 5650

// '2' has the even character code 50, so 5 exchanges: 4500 + 1150 + 1800 = 7450. '1' is odd and
// gets a sixth.
test('the round decides how long its fight lasts', () =>
  expect(['2', '1', '', '03040012'].map(getCombatDurationMs)).toEqual([7450, 8350, 7450, 7450]))

test.each([
  [-5, { health: { holy: 100, night: 100 }, hitAge: -500, hitEffectAge: -1, approach: 0 }],
  [499, { health: { holy: 100, night: 100 }, hitEffectAge: -1 }],
  [500, { health: { holy: 92, night: 92 }, hitEffectAge: 0 }],
  [900, { poses: { holy: { animation: 'atk_near', timeMs: 0 } }, hitAge: -500, hitEffectAge: 400 }],
  [HEAVY, { poses: { night: { animation: 'atk_near2', timeMs: 0, loop: false } }, finisher: false }],
  [
    FINISH,
    { poses: { holy: { animation: 'skill', timeMs: 0 }, night: { animation: 'idle', loop: true } }, finisher: true },
  ],
  [FINISH + 399, { health: { holy: 40, night: 40 }, complete: false }],
  [FINISH + 400, { poses: { night: { animation: 'die', timeMs: 0 } }, health: { holy: 40, night: 0 } }],
  [9999, { complete: true, winner: 'holy' }],
])('at %i ms holy fights like this', (time, frame) => expect(getCombatFrame('2', 'night', time)).toMatchObject(frame))

test("night's last blow falls a little later", () => {
  expect(getCombatFrame('2', 'holy', FINISH + 466).health).toEqual({ holy: 40, night: 40 })
  expect(getCombatFrame('2', 'holy', FINISH + 467).health).toEqual({ holy: 0, night: 40 })
})

test('known bettors stand in front of nameless ones, and at most twelve on a side', () => {
  // Holy is cut from 30 to the twelve places; night counts 0 but still shows its one named bettor,
  // hence 13.
  const betOptionsInfo = { 0: { betAmount: '1', betNumber: 30 }, 1: { betAmount: '1', betNumber: 0 } }
  const figures = buildCombatCrowd(pageSnapshot({ betOptionsInfo }), null, '0', null)
  const ids = figures.map(({ id }) => id)
  expect([figures.length, ids.includes('user:7'), ids.includes('anonymous:holy:1'), ids.includes('user:8')]).toEqual([
    13,
    true,
    true,
    true,
  ])
  expect(figures.map(({ y }) => y)).toEqual(figures.map(({ y }) => y).sort((a, b) => a - b))
  expect(buildCombatCrowd(null, null, '0', null)).toEqual([])
})

test('the user stands once, where the last choice was', () => {
  // A positive own stake drops the page's holy entry for 7; with '0' that entry stands and the
  // chosen side is ignored.
  const own = buildCombatCrowd(pageSnapshot(), 'night', '10', 7).filter(({ isSelf }) => isSelf)
  expect(own).toMatchObject([{ id: 'user:7', side: 'night', x: 810, y: 1645 }])
  const listed = buildCombatCrowd(pageSnapshot(), 'night', '0', 7).filter(({ isSelf }) => isSelf)
  expect(listed).toMatchObject([{ side: 'holy', x: 270, y: 1645 }])
})
