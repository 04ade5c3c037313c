/*
 * Checks the pure functions of the ledger: reading a page, reading a counterparty, merging pages
 * and replacing names. One valid page serves as the base, and each refusal test changes a single
 * thing in it, so a throw can be traced to that change. The base itself is read successfully
 * first, without which the refusals would prove little.
 */
import { readTransferUser } from './transferUser'
import { ledgerDescription, mergeLedgerRows, readWalletLedgerPage, type WalletLedgerRow } from './walletLedger'

const request = { assetCode: 'CANDY', direction: 'OUT', offset: 0, limit: 20 } as const
/**
 * Valid but uneven on purpose of coverage: '-5.00' has to equal '5' by value, the balance is
 * negative, the zone offset has no colon and the receiver's id is a number.
 */
const row = {
  id: 'L1',
  assetCode: 'CANDY',
  direction: 'OUT',
  businessNo: 'B1',
  assetName: '糖果',
  amount: '5',
  changeAmount: '-5.00',
  balanceBefore: '1.5',
  balanceAfter: '-3.5',
  changeType: 'TRANSFER',
  sourceType: null,
  description: '转赠',
  occurredAt: '2026-03-02T12:00:00+0800',
  sender: null,
  receiver: { userId: 42 },
}
const currencyOptions = ['EQUITY', 'CANDY', 'GOLD', 'COUPON'].map(code => ({ code, name: code }))
const page = { ...request, total: 1, hasMore: false, currencyOptions, rows: [row] }

test('a page that answers the request is read whole', () => {
  expect(readWalletLedgerPage(page, request)).toMatchObject({ rows: [{ id: 'L1', receiver: { userId: '42' } }] })
  expect(readWalletLedgerPage({ ...page, rows: [], total: 0 }, request).rows).toEqual([])
})

// The rows number 21 against a limit of 20. The three option cases are one too few, four with a
// code repeated, and four with an unknown code.
test.each([
  [{ offset: '0' }],
  [{ direction: 'IN' }],
  [{ rows: [], hasMore: true }],
  [{ rows: Array(21).fill(row) }],
  [{ total: -1 }],
  [{ currencyOptions: currencyOptions.slice(1) }],
  [{ currencyOptions: [...currencyOptions.slice(1), currencyOptions[1]] }],
  [{ currencyOptions: [...currencyOptions.slice(1), { code: 'GEM', name: '宝石' }] }],
])('a page with %p is refused', change => expect(() => readWalletLedgerPage({ ...page, ...change }, request)).toThrow())

// A good row stands before the bad one, which shows that the reader does not merely skip it. Month
// 13 satisfies the time pattern and is caught only by parsing; the time without a zone already
// fails the pattern.
test.each([
  [{ changeAmount: '5' }],
  [{ changeAmount: '-6' }],
  [{ amount: '0.00', changeAmount: '-0' }],
  [{ amount: ' 5' }],
  [{ occurredAt: '2026-03-02T12:00:00' }],
  [{ occurredAt: '2026-13-02T12:00:00Z' }],
  [{ balanceAfter: '--3.5' }],
  [{ sourceType: undefined }],
  [{ businessNo: ' ' }],
])('one row with %p fails the page', change =>
  expect(() => readWalletLedgerPage({ ...page, rows: [row, { ...row, ...change }] }, request)).toThrow(),
)

// The minus is the only sign accepted: '+5' equals the amount in value and is still refused.
test('an increase carries no sign', () => {
  const increase = (changeAmount: string) => ({
    ...page,
    direction: 'IN',
    rows: [{ ...row, direction: 'IN', changeAmount }],
  })
  const asked = { ...request, direction: 'IN' } as const
  expect(readWalletLedgerPage(increase('5'), asked).rows).toHaveLength(1)
  expect(() => readWalletLedgerPage(increase('+5'), asked)).toThrow()
})

// An unusable id makes the whole user null, whereas a bad avatar address or an empty nickname
// costs only that field.
test.each([
  [null, null],
  [[], null],
  [{ userId: ' ' }, null],
  [{ userId: 1.5 }, null],
  [
    { userId: 42, avatarUrl: 'file:///a' },
    { userId: '42', userNo: null, nickname: null, avatarUrl: null },
  ],
  [
    { userId: ' 7 ', userNo: ' 1 ', nickname: '', avatarUrl: 'HTTPS://a/b' },
    { userId: '7', userNo: '1', nickname: null, avatarUrl: 'HTTPS://a/b' },
  ],
])('the counterparty %p is read as %p', (value, user) => expect(readTransferUser(value)).toEqual(user))

test('pages merge without a row twice', () => {
  // Here 'b' is already held and 'c' comes twice within the same page, so both kinds of duplicate
  // are covered.
  const rows = (ids: string) => [...ids].map(id => ({ id }) as WalletLedgerRow)
  expect(mergeLedgerRows(rows('ab'), rows('bcc'))).toEqual(rows('abc'))
})

test('former names are shown as the present ones', () =>
  expect(ledgerDescription('琮狮运动会与星际运输，琮狮运动会')).toBe('运动会与vivo，运动会'))
