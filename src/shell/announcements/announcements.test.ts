import { BackendError } from '#/core/backend/errors'
import { held } from '#/platform/testing/held'
import { AnnouncementsController } from './AnnouncementsController'
import { type PopupNotice, unreadPopupNotices } from './notices'

const notice = (id: number | string, change: object = {}) =>
  ({ id, title: `公告${id}`, content: '内容', unread: true, ...change }) as PopupNotice

test('shows each unread notice once and leaves out what it cannot show', () => {
  const reply = [notice(1), notice('1'), notice(2, { unread: 1 }), notice(3, { title: null }), notice(4), null]
  expect(unreadPopupNotices(reply, new Set(['4'])).map(({ id }) => id)).toEqual([1])
})

const setUp = (notices: PopupNotice[], putAside?: Set<string>) => {
  const requests = {
    getHomePopupNotices: jest.fn(async (): Promise<unknown> => notices),
    getNoticeDetail: jest.fn(async (): Promise<unknown> => ({})),
  }
  const controller = new AnnouncementsController(requests, putAside)
  const shown = () => controller.getSnapshot().queue.map(({ id }) => id)
  return { requests, controller, shown }
}

test('an acknowledged notice gives way to the next and does not come back', async () => {
  const { controller, shown } = setUp([notice(1), notice(2)])
  await controller.load()
  await controller.acknowledge()
  await controller.load()
  expect(shown()).toEqual([2])
})

test('a notice that the server no longer has is dropped without a word', async () => {
  const { controller, requests, shown } = setUp([notice(1)])
  await controller.load()
  requests.getNoticeDetail.mockRejectedValueOnce(new BackendError('公告不存在', 'NOT_FOUND'))
  await controller.acknowledge()
  expect(shown()).toEqual([])
  expect(controller.getSnapshot().error).toBe('')
})

test('a notice that cannot be acknowledged stays until the user closes it, and then away for the session', async () => {
  const putAside = new Set<string>()
  const { controller, requests, shown } = setUp([notice(1)], putAside)
  await controller.load()
  requests.getNoticeDetail.mockRejectedValueOnce(new BackendError('', 'NETWORK_ERROR'))
  controller.dismiss()
  await Promise.resolve().then(() => undefined)
  await Promise.resolve()
  expect(controller.getSnapshot()).toMatchObject({ error: '公告暂时无法加载，请检查网络后重试', busy: false })
  expect(shown()).toEqual([1])
  controller.dismiss()
  expect(shown()).toEqual([])
  const nextVisit = setUp([notice(1), notice(2)], putAside)
  await nextVisit.controller.load()
  expect(nextVisit.shown()).toEqual([2])
})

test.each(['before', 'after'])(
  'a lost acknowledgement that fails %s the next notice comes says nothing of it',
  async order => {
    const { controller, requests, shown } = setUp([notice(1)])
    await controller.load()
    const reply = held<unknown>()
    requests.getNoticeDetail.mockReturnValueOnce(reply.promise)
    requests.getHomePopupNotices.mockResolvedValue([notice(2)])
    const acknowledgement = controller.acknowledge()
    const fail = () => {
      reply.reject(new BackendError('', 'NETWORK_ERROR'))
      return acknowledgement
    }
    if (order === 'before') await fail()
    await controller.load()
    if (order === 'after') await fail()
    expect([shown(), controller.getSnapshot().error]).toEqual([[2], ''])
  },
)

test('a reply that comes after the screen lost focus changes nothing', async () => {
  const { controller, shown } = setUp([notice(1)])
  const load = controller.load()
  controller.cancelLoad()
  await load
  expect(shown()).toEqual([])
})
