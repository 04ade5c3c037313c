/*
 * Checks the route memory, which is module state with one owner at a time: asking for another
 * session empties it, and the oldest route goes first when it is full.
 */
import { entryRoutesFor, rememberEntry, rememberReceipt } from './entryRoutes'

test('keeps the newest 128 routes of the session', () => {
  for (let entry = 1; entry <= 129; entry++) rememberEntry('one', String(entry), { groupId: '6' })
  expect(entryRoutesFor('one').size).toBe(128)
  expect(entryRoutesFor('one').has('1')).toBe(false)
  // This question itself drops the routes of 'one', as the next line shows.
  expect(entryRoutesFor('two').size).toBe(0)
  expect(entryRoutesFor('one').size).toBe(0)
})

test.each([
  [{ entryId: 5, groupId: 6, group: { kind: 'CLOUD' } }, undefined, { groupId: '6' }],
  [
    { entryId: 5, groupId: 6 },
    { id: 7, product_name: '水壶', image_url: 'https://pictures.example/7.webp' },
    { groupId: '6', itemId: '7', productName: '水壶', image: 'https://pictures.example/7.webp' },
  ],
  [{ entryId: 5, groupId: 6, group: { kind: 'AI' } }, undefined, undefined],
  [{ entryId: 5, groupId: 0 }, { id: 7 }, undefined],
])('the receipt %j with the item %j leaves the route %j', (receipt, item, route) => {
  // Switching to another session first clears what the previous case stored under 'receipts'.
  entryRoutesFor('before')
  rememberReceipt('receipts', receipt, item)
  expect(entryRoutesFor('receipts').get('5')).toEqual(route)
})
