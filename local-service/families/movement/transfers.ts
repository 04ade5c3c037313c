/*
 * Moves candy and gold between users and serves the paged records of claims, contributions and
 * transfers. A transfer is booked in both wallets and then kept once, and each side's direction is
 * worked out when the records are read. Claims and contributions are not stored here but asked of
 * the movement and dividends families at each request.
 */
import {
  ASSETS,
  dec,
  family,
  isoTime,
  type Asset,
  type Dec,
  PAGE_SIZE,
  paid,
  read,
  refuse,
  type User,
  type World,
} from '../../kit'
import { DEMO, EXTREMES, FRIEND } from '../account/people'
import { dividends } from '../dividends'
import { movement } from './index'

interface Transfer {
  id: bigint
  asset: Asset
  amount: Dec
  at: number
  sender: User
  receiver: User
}

/** Candy and gold that users give each other. */
class Transfers {
  /**
   * In the order of sending. The records are this list reversed and are not sorted by time.
   */
  private readonly made: Transfer[] = []

  constructor(private readonly world: World) {}

  /** Newest first. */
  of = (userId: number) =>
    this.made.filter(({ sender, receiver }) => sender.id === userId || receiver.id === userId).toReversed()

  /**
   * Refuses before anything is booked, then takes from the sender, gives to the receiver and keeps
   * the record. It returns the sender's wallet, from which the command reports the new balance.
   */
  send(sender: User, receiver: User, asset: Asset, amount: Dec) {
    const { wallets, clock } = this.world
    if (sender.transferDisabled) refuse('FORBIDDEN', '当前账户暂不支持转出')
    if (receiver.id === sender.id) refuse('INVALID_ARGUMENT', '不能向自己的账户转赠')
    const id = this.world.newId()
    // Both bookings carry the same businessNo, so the two sides of a transfer can be matched in
    // the ledger.
    const entry = { changeType: 'TRANSFER', sourceType: 'TRANSFER', businessNo: `TRANSFER-${id}`, sender, receiver }
    // The sender pays first: if the balance is too small, the refusal comes before the receiver
    // has got anything and before a record is made.
    const wallet = wallets.book(sender.id, asset, amount.negated(), { ...entry, description: `转赠${ASSETS[asset]}` })
    wallets.book(receiver.id, asset, amount, { ...entry, description: `收到${ASSETS[asset]}转赠` })
    this.made.push({ id, asset, amount, at: clock.now(), sender, receiver })
    return wallet
  }
}

/**
 * Builds the keys from the role, so 'sender' gives sender_id, sender_user_no and so on, and one
 * row can hold both parties side by side.
 */
const party = (role: 'sender' | 'receiver', { id, userNo, nickname, avatarUrl }: User) => ({
  [`${role}_id`]: id,
  [`${role}_user_no`]: userNo,
  [`${role}_nickname`]: nickname,
  [`${role}_avatar_url`]: avatarUrl,
})

const seedTransfers = (world: World, transfers: Transfers) => {
  const { users } = world
  const [demo, friend, extremes] = [DEMO, FRIEND, EXTREMES].map(id => users.must(id)) as [User, User, User]
  // FRIEND steps in when EXTREMES has no friends, so there is always someone to exchange with.
  const [neighbour = friend] = users.friends(EXTREMES)
  // Sends the amount there and straight back. Both balances end where they began, yet two records
  // remain; the first sender must own the whole amount beforehand.
  const exchange = (one: User, other: User, asset: Asset, amount: string) => {
    transfers.send(one, other, asset, dec(amount))
    transfers.send(other, one, asset, dec(amount))
  }

  for (const daysAgo of [28, 21, 16, 9, 4, 2]) {
    world.history(daysAgo, '21:06', () => {
      // The amounts follow from the day: 28 days ago 140 candy goes out and 92 candy comes back,
      // while 21 days ago 105 candy goes out and 71 gold comes back.
      transfers.send(demo, friend, 'CANDY', dec(daysAgo * 5))
      transfers.send(friend, demo, daysAgo % 2 ? 'GOLD' : 'CANDY', dec(daysAgo * 3 + 8))
    })
  }
  world.history(3, '09:12', () => transfers.send(extremes, demo, 'CANDY', dec(66)))
  // Enough for several pages, with amounts as long as they get.
  for (let daysAgo = 30; daysAgo > 0; daysAgo--) {
    world.history(daysAgo, '22:10', () => {
      // Written as text because a number cannot hold this many digits exactly. Two exchanges a day
      // over 30 days make 120 transfers.
      exchange(extremes, neighbour, 'CANDY', '9876543210987654321')
      exchange(extremes, neighbour, 'GOLD', '77777777777777777777')
    })
  }
}

/** What users give each other, and the records of all that walking brought and took. */
export const movementTransfers = family('movementTransfers', world => {
  const transfers = new Transfers(world)

  // The keys are the kinds that command 210110 accepts, so a new kind has to be added in both
  // places. Claims are kept oldest first and are turned round here; transfers arrive already
  // turned.
  const rowsOf = {
    claims: (userId: number) =>
      world
        .use(movement)
        .claims(userId)
        .toReversed()
        .map(({ date, at, reward, level, steps }) => ({
          claim_date: date,
          claimed_at: isoTime(at),
          reward,
          level,
          steps,
        })),
    contributions: (userId: number) => world.use(dividends).contributionsOf(userId),
    transfers: (userId: number) =>
      transfers.of(userId).map(({ id, asset, amount, at, sender, receiver }) => ({
        id,
        asset_code: asset,
        amount,
        created_at: isoTime(at),
        direction: sender.id === userId ? 'OUT' : 'IN',
        ...party('sender', sender),
        ...party('receiver', receiver),
      })),
  }

  return {
    commands: {
      210108: paid(({ user, input }) => {
        const receiverUserNo = input.text('userNo', { max: 30 })
        const assetCode = input.oneOf('assetCode', ['CANDY', 'GOLD'])
        const amount = input.wholeAmount('amount')
        const receiver = world.users.byNo(receiverUserNo) ?? refuse('NOT_FOUND', '收款人不存在，请核对用户编号')
        const { available } = transfers.send(user, receiver, assetCode, amount)
        return { assetCode, amount, fee: dec(0), balance: available, receiverUserNo }
      }),

      210110: read(({ user, input }) => {
        const kind = input.oneOf('kind', ['claims', 'contributions', 'transfers'])
        const offset = input.offset()
        // An offset past the end gives an empty page, not an error.
        return rowsOf[kind](user.id).slice(offset, offset + PAGE_SIZE)
      }),
    },
    seed: () => seedTransfers(world, transfers),
  }
})
