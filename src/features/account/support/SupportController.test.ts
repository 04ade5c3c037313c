import { BackendError } from '#/core/backend/errors'
import type { CustomerServiceConversation, CustomerServiceMessage } from '#/core/session/types'
import { SupportController } from './SupportController'

const message = (id: number) => ({ id }) as CustomerServiceMessage
const conversation = (count: number): CustomerServiceConversation => ({
  conversationId: 1,
  status: 'OPEN',
  messages: Array.from({ length: count }, (_, place) => message(place + 1)),
})

const setUp = async () => {
  const requests = {
    openCustomerService: jest.fn(async (_beforeId?: unknown) => conversation(3)),
    sendCustomerServiceMessage: jest.fn(async (_content: string) => message(9)),
  }
  const controller = new SupportController(requests, false)
  controller.follow(true, null)
  await requests.openCustomerService.mock.results[0]?.value
  controller.follow(true, conversation(3))
  return { requests, controller, state: controller.getSnapshot }
}

test('the newest page is read once for each connection', async () => {
  const { requests, controller, state } = await setUp()
  controller.follow(true, conversation(4))
  expect(requests.openCustomerService).toHaveBeenCalledTimes(1)
  controller.follow(false, conversation(4))
  expect(state().loadError).toBe(null)
  controller.follow(true, conversation(4))
  expect(requests.openCustomerService).toHaveBeenCalledTimes(2)
})

test('without a connection and a conversation the page says what it waits for', () => {
  const controller = new SupportController({} as never, false)
  controller.follow(false, null)
  expect(controller.getSnapshot()).toMatchObject({
    initialLoading: false,
    loadError: '网络连接恢复后可加载客服会话',
  })
})

test('a full page may have earlier ones before it', async () => {
  const { requests, controller, state } = await setUp()
  requests.openCustomerService.mockResolvedValueOnce(conversation(50))
  await controller.loadEarlier()
  expect(requests.openCustomerService).toHaveBeenLastCalledWith(1, 50)
  expect(state().hasEarlierIn).toBe('1')
  await controller.loadEarlier()
  expect(state().hasEarlierIn).toBe(null)
})

test.each([
  ['   ', '请输入消息内容'],
  ['😀'.repeat(1001), '消息不能超过1000个字符'],
])('a message of %# cannot be sent', async (text, fault) => {
  const { requests, controller, state } = await setUp()
  controller.edit(text)
  await controller.send()
  expect(state()).toMatchObject({ composerError: fault, input: text })
  expect(requests.sendCustomerServiceMessage).not.toHaveBeenCalled()
})

test('a message goes out trimmed and leaves the field; the quick reply leaves what stands there', async () => {
  const { requests, controller, state } = await setUp()
  controller.edit(` ${'😀'.repeat(1000)}\n`)
  await controller.askForAgent()
  expect(state().input).not.toBe('')
  await controller.send()
  expect(requests.sendCustomerServiceMessage.mock.calls).toEqual([['人工客服'], ['😀'.repeat(1000)]])
  expect(state().input).toBe('')
})

test('what is being sent cannot be changed', async () => {
  const { controller, state } = await setUp()
  controller.edit('你好')
  const sending = controller.send()
  controller.edit('你好吗')
  expect(state().input).toBe('你好')
  await sending
  expect(state().input).toBe('')
})

test('a refused message stays in the field and can be sent again', async () => {
  const { requests, controller, state } = await setUp()
  requests.sendCustomerServiceMessage.mockRejectedValueOnce(new BackendError('', 'RATE_LIMITED'))
  controller.edit('你好')
  await controller.send()
  expect(state()).toMatchObject({ composerError: '操作过于频繁，请稍后重试', unconfirmed: null, input: '你好' })
  await controller.send()
  expect(state().input).toBe('')
})

describe('a message whose fate is unknown', () => {
  const lose = async () => {
    const page = await setUp()
    page.requests.sendCustomerServiceMessage.mockRejectedValueOnce(new BackendError('', 'RESULT_UNKNOWN'))
    page.controller.edit(' 你好 ')
    await page.controller.send()
    return page
  }

  test('goes out again only after the user has looked', async () => {
    const { requests, controller, state } = await lose()
    await Promise.all([controller.send(), controller.askForAgent(), controller.resend()])
    expect(requests.sendCustomerServiceMessage).toHaveBeenCalledTimes(1)
    requests.openCustomerService.mockRejectedValueOnce(new Error('offline'))
    await controller.check()
    expect(state()).toMatchObject({
      unconfirmed: { checked: false },
      composerError: '会话暂时无法更新，请连接恢复后再核对。',
    })
    await controller.check()
    await controller.resend()
    expect(requests.sendCustomerServiceMessage).toHaveBeenLastCalledWith('你好')
    expect(state()).toMatchObject({ unconfirmed: null, input: '' })
  })

  test('is dropped when it turns out to have arrived', async () => {
    const { requests, controller, state } = await lose()
    await controller.check()
    controller.drop()
    expect(state()).toMatchObject({ unconfirmed: null, input: '' })
    expect(requests.sendCustomerServiceMessage).toHaveBeenCalledTimes(1)
  })
})
