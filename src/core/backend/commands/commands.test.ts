/*
 * Runs named commands through a realtime client on a test rig and checks what reaches the wire.
 * The cases cover the data built from arguments, the sharing of reads and page entries, and the
 * single repeat of a busy bet. Each test sets up its own connection, and replies are given by
 * command code. Time moves only when the manual clock is advanced, so sending must be allowed to
 * settle before a reply or a check.
 */
import { settle } from '#/platform/testing/ManualClock'

import type { RealtimeClient } from '../realtime/RealtimeClient'
import { failureOf, realtimeRig } from '../testing/realtimeRig'
import type { GameBetInput } from './games'

const bet = (gameCode: string): GameBetInput => ({
  gameCode,
  orderNo: 'mh-1',
  roundNo: '03020001',
  room: '0',
  betAmount: '10',
  assetCode: 'CANDY',
})

const setUp = async () => {
  const rig = realtimeRig()
  await rig.ready()
  const { commands } = rig.client
  /** What went out since the connection was ready. */
  const commandsSent = async () => {
    await settle()
    // The first entry belongs to making the connection ready, not to the test.
    return rig.sent().slice(1)
  }
  return { ...rig, commands, commandsSent }
}

type Commands = RealtimeClient['commands']

// The id '42' arrives as the number 42 because the lifestyle writer turns digit texts of
// identifier members below data into numbers.
it.each<[string, (commands: Commands) => Promise<unknown>, string, object]>([
  ['defaults for absent arguments', c => c.getNotices(), '100021', { offset: 0, limit: 20 }],
  ['null as a value of its own', c => c.openCustomerService(), '100041', { beforeId: null, limit: 50 }],
  [
    'defaults for null members of a record',
    c => c.getVanityNumbers({ offset: null }),
    '100049',
    { offset: 0, limit: 20 },
  ],
  ['the invite code without its blanks', c => c.bindInviter(' ABC '), '100002', { inviteCode: 'ABC' }],
  ['ids as numbers with every digit', c => c.getNoticeDetail({ id: '42' }), '100022', { id: 42 }],
  ['a room switch', c => c.switchGameBet('VAV', 1), '004003', { gameCode: 'VAV', room: 1 }],
])('sends %s', async (_, call, code, data) => {
  const { commands, commandsSent } = await setUp()
  // No reply is given, so the outcome is not awaited; only the sent command matters.
  void failureOf(call(commands))
  expect(await commandsSent()).toMatchObject([{ code, type: 'REQUEST', data }])
})

it('shares identical reads on their way, but never forced ones', async () => {
  const { commands, commandsSent, reply } = await setUp()
  const shared = Promise.all([commands.getWallets(), commands.getWallets()])
  void failureOf(commands.getWallets(true))
  // The two plain reads share one command and the forced read adds its own.
  expect(await commandsSent()).toHaveLength(2)
  reply('200001')
  void failureOf(commands.purchaseVanityNumber({ userNo: '1', expectedPrice: '2', requestId: 'mh-3' }))
  await settle()
  reply('100050')
  await settle()
  // The purchase has made the channel forget its wallet reads, so this one goes out as a fourth
  // command instead of joining an earlier one.
  void failureOf(commands.getWallets())
  expect((await commandsSent()).map(({ code }) => code)).toEqual(['200001', '200001', '100050', '200001'])
  void failureOf(shared)
})

it('enters each game page once at a time, whatever the reason', async () => {
  const { commands, commandsSent, reply } = await setUp()
  // Differing reasons don't make these two entries distinct: one command goes out and its reply
  // serves both.
  const entries = Promise.all([commands.enterGamePage('VOD'), commands.enterGamePage('VOD', 'RECONNECT')])
  await settle()
  reply('004001', { success: true, data: 'page' })
  expect(await entries).toEqual(['page', 'page'])
  void failureOf(commands.enterGamePage('VOD'))
  void failureOf(commands.enterGamePage('VAV'))
  // One shared entry, then a fresh one for VOD, as the first has finished, and one for VAV, which
  // doesn't wait for another game's.
  expect(await commandsSent()).toHaveLength(3)
})

describe('a busy game server', () => {
  const busy = { success: false, errorCode: 'SERVER_BUSY', message: '繁忙' }

  it('gets the escape bet once more under a new id', async () => {
    const { clock, commands, commandsSent, reply } = await setUp()
    const outcome = failureOf(commands.placeGameBet(bet('VOD')))
    await settle()
    reply('004002', busy)
    // The repeat is due 600 ms after the refusal, so at 599 only the first bet is out.
    await clock.advance(599)
    expect(await commandsSent()).toHaveLength(1)
    await clock.advance(1)
    const [first, second] = await commandsSent()
    expect(second).toMatchObject({ code: '004002', data: bet('VOD') })
    // Only the command's id is new. The order number stays the same, which is what makes the
    // repeat the same bet.
    expect(second?.id).not.toBe(first?.id)
    // A second busy answer reaches the caller; there is no third try.
    reply('004002', busy)
    expect(await outcome).toBe('SERVER_BUSY: 繁忙')
  })

  // Arena bets are sent by plain request, which has no repeat. The other two show that the busy
  // code alone is not enough when the message speaks of maintenance, and that another error code
  // doesn't count as busy.
  it.each([
    ['an arena bet', bet('VAV'), busy],
    ['a bet during maintenance', bet('VOD'), { ...busy, message: '系统维护中' }],
    ['a refused bet', bet('VOD'), { ...busy, errorCode: 'RATE_LIMITED' }],
  ])('does not get %s again', async (_, input, refusal) => {
    const { clock, commands, commandsSent, reply } = await setUp()
    const outcome = failureOf(commands.placeGameBet(input))
    await settle()
    reply('004002', refusal)
    expect(await outcome).toMatch(refusal.errorCode)
    await clock.advance(1000)
    expect(await commandsSent()).toHaveLength(1)
  })

  it('does not get the bet again over the connection of the next user', async () => {
    const { clock, commands, reply, ready, codes } = await setUp()
    const outcome = failureOf(commands.placeGameBet(bet('VOD')))
    await settle()
    reply('004002', busy)
    await settle()
    // A new connection becomes ready during the pause before the repeat. The old bet must then
    // fail with its first refusal, and the new connection carries nothing but its own opening
    // command.
    await ready()
    await clock.advance(1000)
    expect(await outcome).toMatch('SERVER_BUSY')
    expect(codes()).toEqual(['001001'])
  })
})
