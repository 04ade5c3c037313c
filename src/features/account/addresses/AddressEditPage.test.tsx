/*
 * Drives the edit page with scripted answers: 100009 returns the book and 100012 takes the save.
 * The cases cover the default switch, typed text during a reload, and the two ways a save can
 * fail: never sent, which may be tried again, and sent without an answer, which may not.
 */
import { act, fireEvent, screen } from '@testing-library/react-native'

import { BackendError, NotSentError } from '#/core/backend/errors'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { button, pass, press } from '#/core/session/testing/screenSteps'
import { openAccountPage } from '#/ui/account/testing/openAccountPage'

import { AddressEditPage } from './AddressEditPage'

/**
 * The id is a number here while the page is opened with the text '5', and the two must still
 * match.
 */
const home = {
  addressId: 5,
  recipientName: '林小鹿',
  phone: '13800000001',
  region: '浙江省 杭州市',
  detailAddress: '文三路 100 号',
  isDefault: true,
}
const office = { ...home, addressId: 6, recipientName: '公司', isDefault: false }
// The live query cache outlives a single test, so it is cleared to keep one book from showing up
// in the next case.
beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

describe('the address book', () => {
  const edit = (id?: string, answers: Record<string, unknown> = {}) =>
    openAccountPage(AddressEditPage, { id }, { '100009': { items: [home, office] }, ...answers })

  test.each([
    ['the first address is the default and stays it', undefined, [], true],
    ['another new address need not be', undefined, [home], false],
    ['the default address stays it', '5', [home, office], true],
    ['another address may become it', '6', [home, office], false],
  ])('%s', async (_name, id, items, isDefault) => {
    await edit(id, { '100009': { items } })
    // In these four cases the switch is enabled exactly when it is off: a default can be given but
    // not taken away here.
    expect(screen.getByLabelText('设为默认地址').props).toMatchObject({ on: isDefault, enabled: !isDefault })
  })

  test('what the user typed outlives a reload of the book', async () => {
    const { lifestyle } = await edit('6')
    fireEvent.changeText(screen.getByLabelText('收货人'), ' 林妈妈 ')
    act(() => lifestyle.refresh())
    await pass()
    lifestyle.answers['100012'] = {}
    await press('保存地址')
    // The reload brought the old name again, yet the typed one is sent, without its outer spaces.
    expect(lifestyle.sent.find(({ code }) => code === '100012')?.data).toMatchObject({
      addressId: '6',
      recipientName: '林妈妈',
      isDefault: false,
    })
  })

  test('a change that never left the phone can be saved again', async () => {
    const { lifestyle, onNavigate } = await edit('6', { '100012': new NotSentError('连接恢复后可继续操作') })
    await press('保存地址')
    expect(screen.getAllByText('连接恢复后可继续操作')).toBeTruthy()
    lifestyle.answers['100012'] = {}
    await press('保存地址')
    expect(onNavigate).toHaveBeenCalledWith('/addresses')
  })

  test('a change without an answer is not sent again', async () => {
    await edit('6', { '100012': new BackendError('实时请求超时，请稍后重试') })
    await press('保存地址')
    expect(screen.getByText('结果待确认')).toBeTruthy()
    expect(button('保存地址')).toBeDisabled()
  })
})
