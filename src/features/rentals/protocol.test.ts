import { readRentalLease, readRentalPage, readRentalRecord, rentalId } from './protocol'
import { leaseReply, recordReply } from './testing'

const INFO = '租机信息暂时无法读取，请刷新重试'
const AMOUNT = '租机金额暂时无法读取，请刷新重试'
const LIST = '租机列表暂时无法读取，请刷新重试'

const read = (change: object) => {
  try {
    return readRentalLease(leaseReply(change))
  } catch (failure) {
    return (failure as Error).message
  }
}

test.each<[object, object | string]>([
  [{ id: 7 }, { id: '7' }],
  [{ id: '9007199254740993' }, { id: '9007199254740993' }],
  [{ id: 0 }, INFO],
  [{ id: '007' }, INFO],
  [{ id: null, price: 5 }, INFO],
  [{ price: '0.500000000000000000' }, { price: '0.500000000000000000' }],
  [{ price: 5 }, AMOUNT],
  [{ price: '-1' }, AMOUNT],
  [{ claimableAmount: '1e3' }, AMOUNT],
  [{ remainingDays: '3' }, INFO],
  [
    { product_name: null, claimableDate: 20 },
    { product_name: '', claimableDate: '' },
  ],
  [{ claimableDate: null }, { claimableDate: null }],
])('a lease with %p reads as %p', (change, expected) =>
  typeof expected === 'string' ? expect(read(change)).toBe(expected) : expect(read(change)).toMatchObject(expected),
)

test('a page is read whole or not at all', () => {
  const page = { rows: [recordReply(1)], total: 41, offset: 20, limit: 20, serverTime: '' }
  expect(readRentalPage(page, readRentalRecord)).toMatchObject({ total: 41, rows: [{ id: '1' }] })
  expect(() => readRentalPage({ ...page, rows: {} }, readRentalRecord)).toThrow(LIST)
  expect(() => readRentalPage({ ...page, rows: [recordReply(1), { id: 2 }] }, readRentalRecord)).toThrow(INFO)
  expect(() => readRentalPage({ ...page, total: undefined }, readRentalRecord)).toThrow(INFO)
})

test('an address without a lease names none', () => expect(() => rentalId('')).toThrow(INFO))
