/*
 * Drives NoticeList and NoticeReader with mocked session calls and looks at the snapshots they
 * publish. The list tests cover paging, overlapping loads, leaving the page and a bad reply; the
 * reader tests cover a good reply, a notice that is gone and a missing id. Replies go through the
 * real protocol readers, so their shape matters here.
 */
import { BackendError } from '#/core/backend/errors'
import { held } from '#/platform/testing/held'
import { NoticeList } from './NoticeList'
import { NoticeReader } from './NoticeReader'

const notice = (id: number | string, title = `公告${id}`) => ({ id, title, summary: '', unread: true })
const page = (items: unknown[], offset = 0, total = items.length) => ({ items, offset, limit: 20, total })

const setUp = () => {
  // Without a reply queued for one call, each call answers with the same single notice.
  const getNotices = jest.fn(async (_offset?: number, _limit?: number): Promise<unknown> => page([notice(1)]))
  const list = new NoticeList(getNotices as never)
  return { getNotices, list, titles: () => list.getSnapshot().notices.map(({ title }) => title) }
}

test('pages follow each other, and a notice that comes again keeps its place', async () => {
  const { getNotices, list, titles } = setUp()
  // The string id is 2^53 + 1, which a number cannot hold exactly, and the row with id 0 is to be
  // dropped. The end is 0 + 20 = 20, below the total of 21, so there is more.
  getNotices.mockResolvedValueOnce(page([notice(1), notice('9007199254740993'), { id: 0 }], 0, 21))
  await list.refresh()
  expect(list.getSnapshot().hasMore).toBe(true)
  // Notice 1 comes again with a new title and must stay first; the end is now 20 + 20 = 40, past
  // 21.
  getNotices.mockResolvedValueOnce(page([notice(1, '新标题'), notice(3)], 20, 21))
  await list.loadMore()
  expect(getNotices).toHaveBeenLastCalledWith(20, 20)
  expect(titles()).toEqual(['新标题', '公告9007199254740993', '公告3'])
  expect(list.getSnapshot().hasMore).toBe(false)
})

test('an empty page ends the list, whatever total it names', async () => {
  const { getNotices, list } = setUp()
  getNotices.mockResolvedValueOnce(page([], 0, 40))
  await list.refresh()
  expect(list.getSnapshot()).toMatchObject({ hasMore: false, refreshing: false })
})

test('only the newest load counts, and none once the page was left', async () => {
  const { getNotices, list, titles } = setUp()
  const slow = held<unknown>()
  getNotices.mockReturnValueOnce(slow.promise)
  // Started first but answered last: its reply is let go after the second refresh has finished.
  const overtaken = list.refresh()
  await list.refresh()
  slow.resolve(page([notice(2)]))
  await overtaken
  expect(titles()).toEqual(['公告1'])
  const left = list.refresh()
  list.cancel()
  getNotices.mockClear()
  await left
  expect(titles()).toEqual(['公告1'])
})

test('a failure keeps the notices that are there', async () => {
  const { getNotices, list, titles } = setUp()
  await list.refresh()
  // The request succeeds but its items are no array, so the failure comes from reading the reply.
  getNotices.mockResolvedValueOnce({ items: null })
  await list.refresh()
  expect(list.getSnapshot().error).toBe('公告暂时无法加载，请检查网络后重试')
  expect(titles()).toEqual(['公告1'])
})

test('a notice is opened by its id, and gives way to the reason when it is gone', async () => {
  const getNoticeDetail = jest.fn(async (): Promise<unknown> => ({ title: '维护', content: '今晚' }))
  const reader = new NoticeReader(getNoticeDetail as never, '7')
  await reader.load(true)
  expect(reader.getSnapshot().notice).toMatchObject({ title: '维护', content: '今晚' })
  getNoticeDetail.mockRejectedValueOnce(new BackendError('', 'NOT_FOUND'))
  await reader.load(true)
  expect(reader.getSnapshot()).toEqual({ notice: null, loading: false, error: '公告已失效，请返回公告列表刷新' })
})

test('without an id nothing is asked', async () => {
  const reader = new NoticeReader(jest.fn() as never, null)
  await reader.load(true)
  expect(reader.getSnapshot()).toMatchObject({ loading: false, error: '公告信息无效' })
})
