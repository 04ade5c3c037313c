/*
 * Runs `readEntries` and `readEntryPage` against a fake server whose answers are keyed by command
 * code. The cases cover both ways to a participation: through the round remembered from a list,
 * and through a search of all participations when nothing is remembered. `signIn` builds one
 * session with its source, and the order of calls matters: `readCloudList` before `read` takes the
 * first way, `read` alone the second. `sent` shows which requests were made.
 */
import { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'

import { readEntryPage } from './entryRecord'
import { readEntries } from './entrySource'

const entryRow = {
  id: '71',
  group_id: '70',
  kind: 'CLOUD',
  status: 'OPEN',
  product_name: '露营灯',
  image_url: 'https://pictures.test/lamp.webp',
  price: '10',
  candy_paid: '10',
  coupon_paid: '0',
  created_at: '2026-03-04T08:00:00Z',
}
/**
 * Its `id` and `item_id` are what a remembered route is compared with; the cases below change
 * single fields to break that match.
 */
const round = {
  id: '70',
  item_id: '7',
  kind: 'CLOUD',
  status: 'OPEN',
  joined: 3,
  capacity: 10,
  myEntriesTruncated: false,
}
const orderRow = {
  id: '9',
  kind: 'CLOUD',
  status: 'WAIT_ADDRESS',
  payment_asset: 'CANDY',
  product_id: '7',
  unit_price: '10',
  total_paid: '10',
}
/**
 * The total equals the rows given, so a page counts as complete unless a test overrides it.
 */
const pageOf = (...rows: object[]) => ({ rows, total: rows.length, limit: 50 })
/**
 * A row as the round lists it, without name and picture, so that both must come from what the list
 * remembered.
 */
const joined = { ...entryRow, product_name: '', image_url: '' }

let sessions = 0
/** Reads like one signed-in user; a second call of `read` stays in the same session. */
const signIn = (answers: Record<string, unknown>) => {
  const lifestyle = new FakeLifestyle(answers)
  const { request } = lifestyle.api()
  // Routes are remembered by session key, so a new key for each `signIn` keeps the entry of one
  // test from being known in the next, where it would change the way taken.
  const source = { request, sessionKey: `session ${++sessions}`, userId: '3', pictures: new Map<string, string>() }
  const readCloudList = () => readEntries(source, 1, 'CLOUD')
  const read = () => readEntryPage(source, '71')
  const sent = (code: string) => lifestyle.sent.filter(each => each.code === code).map(({ data }) => data)
  return { readCloudList, read, sent }
}

test('a list of one kind counts the rows of all, so that earlier ones can be loaded', async () => {
  const old = { ...entryRow, id: '72', kind: 'AI' }
  // The page brings two rows of 120; one of them is of kind CLOUD, and the total must stay 120 and
  // not shrink to 1.
  const { readCloudList } = signIn({ '220108': { ...pageOf(entryRow, old), total: 120 } })
  const { entries, total } = await readCloudList()
  expect(entries.map(({ id }) => id)).toEqual(['71'])
  expect(total).toBe(120)
})

describe('one participation', () => {
  test('is found in its round once a list has shown it, with the name and picture known from there', async () => {
    const { readCloudList, read, sent } = signIn({
      '220108': pageOf(entryRow),
      '220107': { ...round, myEntries: [{ ...joined, user_id: 3 }] },
    })
    await readCloudList()
    expect(await read()).toMatchObject({
      joined: 3,
      product: { name: '露营灯', image: { uri: entryRow.image_url } },
    })
    // The single request is that of the list itself, which proves that the detail was found in the
    // round without a second search.
    expect(sent('220108')).toHaveLength(1)
  })

  test.each([
    ['another user’s row', { myEntries: [{ ...joined, user_id: 4 }] }],
    ['another round', { id: '69', myEntries: [{ ...joined, user_id: 3 }] }],
    ['another kind', { kind: 'AI', myEntries: [{ ...joined, user_id: 3 }] }],
  ])('is refused when its round answers with %s', async (_name, change) => {
    // Each change breaks one condition: user 4 is not user 3, round 69 is not the remembered 70,
    // and kind AI is not a cloud round. None of them is marked as truncated, so no search of all
    // participations follows.
    const { readCloudList, read } = signIn({ '220108': pageOf(entryRow), '220107': { ...round, ...change } })
    await readCloudList()
    await expect(read()).rejects.toMatchObject({ code: 'NOT_FOUND' })
  })

  test('is searched in all participations when its round lists only some', async () => {
    // The truncated flag makes the missing row inconclusive, and the search then finds entry 71 in
    // the participation list.
    const { readCloudList, read } = signIn({
      '220108': pageOf(entryRow),
      '220107': { ...round, myEntries: [], myEntriesTruncated: true },
    })
    await readCloudList()
    expect(await read()).toMatchObject({ id: '71' })
  })

  test('leads to the order of the share that won, though that was another purchase', async () => {
    const amounts = {
      unitPrice: '10',
      targetAmount: '100',
      joinedAmount: '100',
      remainingAmount: '0',
      progressPercent: '100',
      myAmount: '20',
      myQuantity: 2,
      myEntryCount: 2,
    }
    // No list is read first, so the entry comes through the search. Order 8 belongs to entry 71,
    // the purchase being opened, and order 9 to entry 75, which won; getting 9 shows that the
    // order is looked up by the winner.
    const { read } = signIn({
      '220108': pageOf({ ...entryRow, quantity: 1 }),
      '220107': { ...round, ...amounts, status: 'SETTLED', winner_entry_id: '75', myWon: true },
      '220109': pageOf({ ...orderRow, id: '8', entry_id: '71' }, { ...orderRow, entry_id: '75' }),
    })
    expect(await read()).toMatchObject({ status: 'lost', myWon: true, orderId: '9' })
  })

  test('of earlier times leads to what it still pays out', async () => {
    const old = { ...entryRow, kind: 'AI' }
    // The round is settled with entry 75 as winner, so entry 71 is lost, and its plan is found by
    // `entry_id`.
    const { read } = signIn({
      '220108': pageOf(old),
      '220107': { ...round, kind: 'AI', status: 'SETTLED', winner_entry_id: '75' },
      '220114': pageOf({ id: '5', entry_id: '71' }),
    })
    expect(await read()).toMatchObject({ status: 'lost', planId: '5' })
  })
})
