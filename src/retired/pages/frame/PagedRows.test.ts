import { PagedRows } from './PagedRows'

const page = (first: number, length: number, total: number) => ({
  items: Array.from({ length }, (_, at) => first + at),
  total,
})

test('pages join without repeating a row, and an empty one ends the list', async () => {
  const load = jest.fn()
  const list = new PagedRows<number>(load, String)
  load
    .mockResolvedValueOnce(page(1, 3, 9))
    .mockResolvedValueOnce(page(3, 3, 9))
    .mockResolvedValueOnce(page(0, 0, 9))
  await list.refresh()
  await list.loadMore()
  expect(list.getSnapshot()).toMatchObject({ rows: [1, 2, 3, 4, 5], hasMore: true })
  await list.loadMore()
  await list.loadMore()
  expect(load.mock.calls.map(([offset]) => offset)).toEqual([0, 3, 6])
  expect(list.getSnapshot().hasMore).toBe(false)
})

test('after a row has left the list on both sides the next page skips none', async () => {
  const load = jest
    .fn()
    .mockResolvedValueOnce(page(1, 3, 6))
    .mockResolvedValueOnce(page(4, 2, 5))
  const list = new PagedRows<number>(load, String)
  await list.refresh()
  list.remove(2)
  list.remove(9)
  await list.loadMore()
  expect(load.mock.calls.map(([offset]) => offset)).toEqual([0, 2])
  expect(list.getSnapshot().rows).toEqual([1, 3, 4, 5])
})

test('the next page begins where the server says that the last one ended, and none comes twice', async () => {
  const load = jest
    .fn()
    .mockResolvedValueOnce({ ...page(1, 2, 9), offset: 2 })
    .mockResolvedValueOnce({ ...page(3, 2, 9), offset: 1 })
  const list = new PagedRows<number>(load, String)
  await list.refresh()
  await list.loadMore()
  await list.loadMore()
  expect(load.mock.calls.map(([offset]) => offset)).toEqual([0, 4])
})

test('a page that a refresh overtook is dropped, a failed one keeps the rows', async () => {
  const load = jest.fn().mockResolvedValueOnce(page(1, 2, 4))
  const list = new PagedRows<number>(load, String)
  await list.refresh()
  load
    .mockResolvedValueOnce(page(3, 2, 4))
    .mockResolvedValueOnce(page(7, 2, 4))
    .mockRejectedValueOnce(new Error())
  await Promise.all([list.loadMore(), list.refresh()])
  expect(list.getSnapshot().rows).toEqual([7, 8])
  await list.loadMore()
  expect(list.getSnapshot()).toMatchObject({ rows: [7, 8], loadingMore: false, moreError: expect.any(String) })
})
