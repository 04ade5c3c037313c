import { Store } from '#/core/async/Store'
import type { SessionCore } from '#/core/session/life/SessionCore'
import { type Reading, reading } from '../frame/reading'

const readAddress = ({ id, text, flag }: Reading) => ({
  id: id('addressId'),
  recipientName: text('recipientName'),
  recipientPhone: text('phone'),
  region: text('region'),
  detailAddress: text('detailAddress'),
  isDefault: flag('isDefault'),
})

export type AccountAddress = ReturnType<typeof readAddress>
export type AddressDraft = Omit<AccountAddress, 'id'>

const defaultFirst = (addresses: readonly AccountAddress[]) =>
  [...addresses].sort((a, b) => Number(b.isDefault) - Number(a.isDefault))

/** The user's delivery addresses, changed only as the server confirms it. */
export class AddressBook extends Store<{ addresses: readonly AccountAddress[] }> {
  constructor(private readonly core: SessionCore) {
    super({ addresses: [] })
    core.epochStarted.subscribe(() => this.set({ addresses: [] }))
  }

  private get commands() {
    return this.core.services.client.commands
  }

  private answer = async (reply: Promise<unknown>) => reading(await this.core.mark().still(reply))

  refresh = async () => {
    const { rows } = await this.answer(this.commands.getShippingAddresses())
    this.set({ addresses: rows('items', readAddress) })
  }

  /** Without an id it is a new one. */
  save = async ({ recipientPhone: phone, ...draft }: AddressDraft, addressId?: AccountAddress['id']) =>
    this.take(await this.answer(this.commands.saveShippingAddress({ ...draft, phone, addressId })))

  makeDefault = async (id: AccountAddress['id']) =>
    this.take(await this.answer(this.commands.setDefaultShippingAddress(id)))

  private take(reply: Reading) {
    const saved = readAddress(reply)
    const others = this.state.addresses.map(held => (saved.isDefault ? { ...held, isDefault: false } : held))
    const isKnown = others.some(({ id }) => id === saved.id)
    const addresses = isKnown ? others.map(held => (held.id === saved.id ? saved : held)) : [...others, saved]
    this.set({ addresses: defaultFirst(addresses) })
  }

  remove = async (id: AccountAddress['id']) => {
    const reply = await this.answer(this.commands.deleteShippingAddress(id))
    const [gone, chosen] = [reply.id('deletedAddressId'), reply.id('defaultAddressId')]
    const left = this.state.addresses.filter(held => held.id !== gone)
    this.set({ addresses: defaultFirst(left.map(held => ({ ...held, isDefault: held.id === chosen }))) })
  }
}
