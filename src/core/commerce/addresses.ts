/*
 * Reads the user's shipping addresses and turns the server's field names into the app's own; a row
 * whose id can't be read throws, which fails the whole list.
 */
import { CODES } from '#/core/backend/commands/codes'
import type { Request } from './pages'
import { id, items, rowOf, text, type RecordId } from './values'

export interface ShippingAddress {
  readonly id: RecordId
  readonly name: string
  readonly phone: string
  readonly region: string
  readonly detail: string
  readonly isDefault: boolean
}

/**
 * Only a literal true marks the default address; 1 or 'true' counts as false.
 */
export const address = (value: unknown): ShippingAddress => {
  const item = rowOf(value)
  return {
    id: id(item.addressId),
    name: text(item.recipientName),
    phone: text(item.phone),
    region: text(item.region),
    detail: text(item.detailAddress),
    isDefault: item.isDefault === true,
  }
}

/** The user's whole address book. */
export const readAddresses = async (request: Request) => items(await request(CODES.addresses)).map(address)
