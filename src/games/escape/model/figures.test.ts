/*
 * Pins down where the figures of the scene stand, walk and fade, using fixed seeds and times in
 * place of a running clock. Seeds give points in rooms, points give routes, and the round's
 * timeline says how far along a route somebody is. Many expectations are exact coordinates, so a
 * change to the layout, the hash or a duration shows up here.
 */
import {
  crowdMemberPosition,
  crowdMembersForParticipants,
  ghostPosition,
  spectatorMembersForUsers,
  travelPoint,
  type VodCrowdParticipant,
} from './figures'
import { type Point, roomAt, roomLayout, type Rectangle } from './rooms'
import {
  facingAlongRoute,
  positionAlongEntranceRoute,
  positionAlongRoute,
  routeProgressStops,
  routeToRoom,
} from './routes'
import { randomPointInRoom, seededRandom, vodPeriodSeed } from './seeds'
import { hitProgress, phaseElapsed, roundElapsed } from './timeline'

/**
 * Points on the edge count as inside.
 */
const isInside = ([x, y]: Point, [left, top, width, height]: Rectangle) =>
  x >= left && x <= left + width && y >= top && y <= top + height

test('seeds are the same on every phone', () => {
  // Exact numbers matter because places are derived from seeds: another hash would put the same
  // people elsewhere.
  expect(['', 'abc', '办'].map(vodPeriodSeed)).toEqual([2_166_136_261, 440_920_331, 2_606_394_433])
  expect(seededRandom(0)).toBe(0)
  expect(seededRandom(1)).toBeCloseTo(0.913186, 5)
  expect(seededRandom(2)).toBeCloseTo(0.654826, 5)
})

test('everybody stands inside their room', () => {
  for (let room = 0; room < roomLayout.length; room++) {
    for (let seed = 0; seed < 50; seed++) {
      expect(isInside(randomPointInRoom(room, seed * 7919), roomAt(room).safeZone)).toBe(true)
    }
  }
})

test('walks lead through the corridor to the door, then inside', () => {
  // Without a target the route ends at a default point in the room; the point before it is where
  // the killer stops for room 5 in the table below.
  expect(routeToRoom(5)).toEqual([
    [750, 1900],
    [750, 1343],
    [817, 1343],
    [880, 1343],
    [933, 1302],
  ])
  const route = routeToRoom(3, [100, 1100])
  // The walk reaches the door at 85% of its time, and the remaining 15% lead from there to the
  // target.
  expect(positionAlongEntranceRoute(route, 0.85)).toEqual(roomAt(3).entry)
  expect(positionAlongEntranceRoute(route, 1)).toEqual([100, 1100])
  // Progress below 0 is held at the start, an empty route gives the origin, and a single point is
  // its own route.
  expect([positionAlongRoute(route, -1), positionAlongRoute([], 1), positionAlongRoute([[3, 4]], 0.5)]).toEqual([
    [750, 1900],
    [0, 0],
    [3, 4],
  ])
  // Two equal points make a route of no length, where dividing by the length would give NaN.
  const point: Point = [5, 5]
  expect([routeProgressStops([point, point]), positionAlongRoute([point, point], 0.5)]).toEqual([[0, 1], point])
  // The walk begins at x 750 and ends at x 100, so the figure looks left, which is -1.
  expect(facingAlongRoute(route, 0)).toBe(-1)
})

// At 7440 ms the killer has arrived and attacks. The row with 9300 ms shows that he then stays at
// the door, turned towards the middle of the room.
test.each([
  [0, 0, [1000, 1940], -1, false],
  [7440, 0, [306, 738], -1, true],
  [9300, 5, [880, 1343], 1, true],
])('%d ms into the hunt for room %d the killer stands at %j', (time, room, [x, y], facing, attacking) => {
  expect(ghostPosition(time, room)).toEqual({ x, y, facing, attacking })
})

test('the phases follow one another, and the hunted fade at the blow', () => {
  // The result begins at 62000 ms and the hunt at 52700 ms, which leaves 9300 ms for the hunt.
  expect([roundElapsed('betting', 0), roundElapsed('hunt', 0), roundElapsed('result', 5)]).toEqual([6000, 52700, 62005])
  const fade = (phase: Parameters<typeof hitProgress>[0], time: number) => hitProgress(phase, time, 2, 2)
  // The fade lies between 8706.7 and 9241 ms, so it is complete before the hunt ends at 9300 ms.
  // It stays complete in the result, while the same time in another phase gives 0.
  expect([fade('hunt', 8706.7), fade('hunt', 9241), fade('result', 0), fade('warning', 9300)]).toEqual([0, 1, 1, 0])
  expect(hitProgress('result', 0, 1, 2)).toBe(0)
  // A pause freezes the clock: 400 - 100 = 300, whatever the time is now. The warning below would
  // have run 8900 ms but is cut off at its full length of 1700 ms.
  expect(phaseElapsed({ phase: 'hunt', startedAt: 100, pausedAt: 400 }, 9000)).toBe(300)
  expect(phaseElapsed({ phase: 'warning', startedAt: 100, pausedAt: null }, 9000)).toBe(1700)
})

describe('the crowd', () => {
  const place = (participant: Partial<VodCrowdParticipant>) => {
    const [member] = crowdMembersForParticipants(
      [{ id: 'a', name: 'A', roomIndex: 1, joinedAtMs: 0, ...participant }],
      7,
    )
    if (!member) throw new Error('Nobody was placed')
    return member
  }

  test('stands while the time runs and is gone from the hunted room in the end', () => {
    const member = place({})
    const [x, y] = member.target
    // Betting starts 6000 ms into the round, so somebody who joined at 0 has long finished
    // walking.
    expect(crowdMemberPosition(member, 'betting', 0, 4)).toEqual({ x, y, moving: false, visible: true })
    expect(crowdMemberPosition(member, 'result', 0, 1)).toEqual({ x: 0, y: 0, moving: false, visible: false })
  })

  test('walks in when it comes late, and does not stay where there is no room', () => {
    const member = place({ entranceStartedAtMs: 1000, transientOnly: true })
    // With an entrance time, only the monotonic clock counts: 950 ms after 1000 the walk is still
    // under way, and after 1900 ms it is over.
    expect(crowdMemberPosition(member, 'betting', 0, 4, 1950)).toMatchObject({ moving: true, visible: true })
    expect(crowdMemberPosition(member, 'betting', 0, 4, 2900)).toMatchObject({ moving: false, visible: false })
  })

  test('leaves out the user and numbers the rest, also in their rooms', () => {
    const members = crowdMembersForParticipants(
      [
        { id: 'me', name: '', roomIndex: 1, isSelf: true },
        { id: 'a', name: '', roomIndex: 1 },
        { id: 'b', name: '', roomIndex: 2 },
        { id: 'c', name: '', roomIndex: 1 },
      ],
      7,
    )
    // The user is left out before numbering, so 'a' gets 0. Missing joining times follow the
    // global number in steps of 300 ms, while 'c' is second in room 1 and has index 1.
    expect(members.map(({ id, globalIndex, index, joinedAtMs }) => [id, globalIndex, index, joinedAtMs])).toEqual([
      ['a', 0, 0, 0],
      ['b', 1, 0, 300],
      ['c', 2, 1, 600],
    ])
  })
})

test('twenty spectators have a place each, whatever the order of the list', () => {
  const users = Array.from({ length: 25 }, (_, i) => ({ id: String(i), name: `${i}` }))
  const placed = spectatorMembersForUsers(users, '03020101')
  // Undoes the placing to get column and row. The scatter is at most 17 across and 7 down, under
  // half of the steps of 70 and 60, so rounding finds the right place.
  const places = placed.map(({ position: [x, y] }) => `${Math.round((x - 62) / 70)}:${Math.round((y - 1880) / 60)}`)
  expect(new Set(places).size).toBe(20)
  expect(spectatorMembersForUsers([...users].reverse(), '03020101')).toEqual(placed)
})

test('without a walk the own figure is where it rests', () => {
  const travel = { route: routeToRoom(0, [200, 700]), startMs: 100, durationMs: 1900 }
  expect(travelPoint(null, [200, 700], 0)).toEqual([200, 700])
  // The walk lasts from 100 to 2000 ms, so these two times are its exact ends.
  expect([travelPoint(travel, [200, 700], 100), travelPoint(travel, [200, 700], 2000)]).toEqual([
    [750, 1900],
    [200, 700],
  ])
})
