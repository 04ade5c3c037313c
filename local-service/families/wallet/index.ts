/*
 * Answers a signed-in user's requests for balances, ledger pages and trade password changes. It
 * holds no state of its own: balances and ledger rows come from `world.wallets`, password entries
 * from `world.passwords`, and SMS codes go through the verification family. Both ways of changing
 * a password end in the same `set`, and differ in what must be proved first.
 */
import { assetCodes, ASSETS, dec, family, read, refuse, showLedgerRow, write, type Asset } from '../../kit'
import { verification } from '../verification'
import { seedBalances } from './seed'

const currencyOptions = assetCodes.map(code => ({ code, name: ASSETS[code] }))

/** Balances, the ledger and the trade password. */
export const wallet = family('wallet', world => {
  const { wallets, passwords } = world

  return {
    commands: {
      200001: read(({ user }) =>
        assetCodes.map(assetCode => {
          const { available, frozen, version } = wallets.of(user.id, assetCode)
          return { userId: user.id, assetCode, available, frozen, version }
        }),
      ),

      200002: read(({ user, input }) => {
        // The closed asset page asks by `type`.
        if (!input.has('assetCode')) refuse('COMMAND_NOT_FOUND', '功能暂未开放')
        const assetCode = input.oneOf<Asset>('assetCode', assetCodes)
        const direction = input.oneOf('direction', ['IN', 'OUT'])
        const offset = input.offset()
        const limit = input.integer('limit', 1, 50)
        // Filtered before slicing, so that `offset` and `total` count rows of this asset and
        // direction alone. With 120 matches, offset 100 and limit 50 give 20 rows, and 100 + 20 <
        // 120 fails, so `hasMore` is false.
        const all = wallets.ledger(user.id).filter(row => row.assetCode === assetCode && row.direction === direction)
        const rows = all.slice(offset, offset + limit).map(showLedgerRow)
        const hasMore = rows.length > 0 && offset + rows.length < all.length
        return { assetCode, direction, offset, limit, total: all.length, hasMore, currencyOptions, rows }
      }),

      200010: read(({ user }) => passwords.status(user.id)),

      200011: write(({ user, input }) => {
        // Read first, so that a malformed new password is refused before a wrong old one can cost
        // an attempt.
        const password = passwords.readNew(input)
        // A first password needs no old one. Afterwards `check` throws on a mismatch, and `set`
        // isn't reached.
        if (passwords.status(user.id).configured) passwords.check(user.id, input, 'oldTradePassword')
        passwords.set(user.id, password)
        return passwords.status(user.id)
      }),

      200012: write(({ user, input }) => {
        const { expiresInSeconds } = world.use(verification).sendSms(user.phone, input)
        return { requestNo: `SMS${world.newId()}`, provider: 'LOCAL', expiresInSeconds }
      }),

      200013: write(({ user, input }) => {
        const password = passwords.readNew(input)
        // The code takes the place of the old password, so this way also works while the password
        // is locked; `set` then lifts the lock.
        if (!world.use(verification).isRight(user.phone, input.text('smsCode'))) {
          refuse('INVALID_ARGUMENT', '验证码错误或已过期')
        }
        passwords.set(user.id, password)
        return passwords.status(user.id)
      }),
    },

    switches: {
      wallet: input => {
        const user = world.users.named(input.fields.user)
        const asset = input.oneOf<Asset>('assetCode', assetCodes)
        // The switch names the balance wanted, but the ledger takes changes: with 100 available,
        // asking for 80 books -20.
        const change = dec(input.text('available')).minus(wallets.of(user.id, asset).available)
        return wallets.book(user.id, asset, change, { changeType: 'ADJUSTMENT', description: '系统调整' })
      },
    },

    seed: () => seedBalances(world),
  }
})
