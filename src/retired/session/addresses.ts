import { BackendError } from '#/core/backend/errors'
import { type Fields, fields } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import type { AccountAddress } from '#/core/session/types'

type Id = AccountAddress['id']

const read = (reply: unknown) =>
  fields(reply, () => new BackendError('收货地址暂时无法读取，请稍后重试', 'PROTOCOL_ERROR'))

const readAddress = ({ id, text, record }: Fields): AccountAddress => {
  id('addressId')
  return {
    id: record.addressId as Id,
    recipientName: text('recipientName'),
    recipientPhone: text('phone'),
    region: text('region'),
    detailAddress: text('detailAddress'),
    isDefault: record.isDefault === true,
  }
}

const defaultFirst = (addresses: readonly AccountAddress[]) =>
  [...addresses].sort((a, b) => Number(b.isDefault) - Number(a.isDefault))

/** The user's delivery addresses, changed only as the server confirms it. */
export const addressOperations = (core: SessionCore) => {
  const { commands } = core.services.client
  const answer = async (step: Promise<unknown>) => read(await core.mark().still(step))

  const take = (saved: AccountAddress) => {
    const held = core.published.shippingAddresses.map(row => (saved.isDefault ? { ...row, isDefault: false } : row))
    const isKnown = held.some(({ id }) => id === saved.id)
    const addresses = isKnown ? held.map(row => (row.id === saved.id ? saved : row)) : [...held, saved]
    core.publish({ shippingAddresses: defaultFirst(addresses) })
  }

  const save = async ({ id: addressId, recipientPhone: phone, ...address }: Omit<AccountAddress, 'id'> & { id?: Id }) =>
    take(readAddress(await answer(commands.saveShippingAddress({ ...address, phone, addressId }))))

  return {
    refreshShippingAddresses: async () => {
      const { list } = await answer(commands.getShippingAddresses())
      const shippingAddresses = list('items', readAddress)
      core.publish({ shippingAddresses })
      return shippingAddresses
    },
    addShippingAddress: (address: Omit<AccountAddress, 'id'>) => save(address),
    updateShippingAddress: (address: AccountAddress) => save(address),
    setDefaultShippingAddress: async (addressId: Id) =>
      take({ ...readAddress(await answer(commands.setDefaultShippingAddress(addressId))), isDefault: true }),
    deleteShippingAddress: async (addressId: Id) => {
      const { record } = await answer(commands.deleteShippingAddress(addressId))
      const left = core.published.shippingAddresses.filter(({ id }) => id !== record.deletedAddressId)
      const chosen = left.map(row => ({ ...row, isDefault: row.id === record.defaultAddressId }))
      core.publish({ shippingAddresses: defaultFirst(chosen) })
    },
  }
}
