/*
 * Pins the rules by which one wallet row replaces another: the merge by version, the overlay of a
 * single written row, and the reading of owners and versions as exact digits. The table sets one
 * incoming row at a time against the same held CANDY row.
 */
import type { WalletRecord } from '../types'
import { decimalVersion, mergeWalletSnapshots, walletFromPush, walletOwnerMatches } from './walletVersions'

/**
 * It carries a version number but no version text, which is why a row without any version may
 * still replace it.
 */
const held: WalletRecord = { userId: 42, assetCode: 'CANDY', available: '1.50', frozen: '0', version: 7 }

test.each<[string, Partial<WalletRecord>, Partial<WalletRecord>]>([
  ['a newer version replaces the row whole', { available: '0.3', version: 8 }, { available: '0.3', version: 8 }],
  ['an older version is ignored', { available: '9', version: 6 }, held],
  ['the same version never changes a balance', { available: '2', versionText: '007' }, held],
  [
    'the same version and balance completes the row',
    { available: '1.5', version: 7, note: 'x' },
    { ...held, note: 'x' },
  ],
  [
    'a malformed version text counts, even beside a good number',
    { available: '9', version: 8, versionText: '8a' },
    held,
  ],
  [
    'versions are compared beyond 53 bits',
    { available: '3', versionText: '9007199254740993' },
    { available: '3', versionText: '9007199254740993' },
  ],
  ['no version replaces a row without version text', { available: '4' }, { available: '4' }],
])('%s', (_rule, incoming, expected) => {
  const row = { assetCode: 'CANDY', available: '', ...incoming }
  expect(mergeWalletSnapshots([held], [row], true)).toEqual([{ assetCode: 'CANDY', ...expected }])
})

test('a list that brings nothing new is the held list itself', () => {
  const wallets = [held, { assetCode: 'GEM', available: '1', versionText: '3' }]
  const incoming = [
    { ...held },
    { assetCode: 'GEM', available: '8' },
    { assetCode: 'FIRE_CRYSTAL', available: '5', version: 9 },
  ]
  // toBe demands the same list object. The copy of held changes no field, GEM without a version
  // can't beat a held version text, and FIRE_CRYSTAL without a frozen amount is dropped.
  expect(mergeWalletSnapshots(wallets, incoming, true)).toBe(wallets)
  expect(mergeWalletSnapshots(wallets, [{ assetCode: 'HIDE', available: '8' }], false)).toBe(wallets)
})

test('one written row keeps its number only with the same balance text, and a new row needs an owner', () => {
  expect(walletFromPush([held], { assetCode: 'CANDY', available: '1.50' })[0]).toEqual(held)
  // The merge counts 1.50 and 1.5 as one balance, but here the texts are compared, so version 7 is
  // not carried over.
  expect(walletFromPush([held], { assetCode: 'CANDY', available: '1.5' })[0]?.version).toBeUndefined()
  expect(walletFromPush([], { assetCode: 'GOLD', available: '1' })).toEqual([])
  expect(walletFromPush([], { assetCode: 'GOLD', available: '1', userId: 42 })).toMatchObject([{ frozen: '0' }])
})

test('owners and versions are read as exact digits', () => {
  expect(walletOwnerMatches({ userIdText: '00042', userId: 1 }, 42)).toBe(true)
  expect(walletOwnerMatches({ userIdText: '42' }, '42')).toBe(false)
  // The limit is 128 digits, and the number 5 fails because only strings are read.
  expect(['1'.repeat(128), '1'.repeat(129), '', '+1', 5].map(decimalVersion)).toEqual([
    '1'.repeat(128),
    null,
    null,
    null,
    null,
  ])
})
