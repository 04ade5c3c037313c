/*
 * Checks the balance lookup for a found row, a null balance, a missing row and a home without
 * wallets.
 */
import { movementBalance } from './movementBalance'

test('finds a balance, and 0 where there is none', () => {
  const wallets = [
    { asset_code: 'EQUITY', available: '12.5' },
    { asset_code: 'CANDY', available: null },
  ]
  expect(['EQUITY', 'CANDY', 'GOLD'].map(code => movementBalance({ wallets }, code))).toEqual(['12.5', '0', '0'])
  expect(movementBalance({}, 'GOLD')).toBe('0')
})
