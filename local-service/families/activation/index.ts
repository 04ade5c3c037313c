/*
 * Lets users list their activation codes, give some to another user and look back at past
 * transfers. The codes belong to the movement family, and giving changes the owner on those shared
 * objects in place; only the record of transfers is kept here. A user's codes fall into two
 * groups: the stock, which can be passed on, and personal codes, which can't. The transfer command
 * checks everything first and then calls give, which moves the codes without checks of its own.
 */
import { family, isoTime, PAGE_SIZE, paid, read, refuse, type User } from '../../kit'
import { DEMO, EXTREMES, FRIEND } from '../account/people'
import { movement } from '../movement'
import type { ActivationCode } from '../movement/activationCodes'

/**
 * INVENTORY adds to the receiver's stock, from where the codes can be given on; PERSONAL ends the
 * chain, since stockOf leaves such codes out.
 */
type Delivery = 'INVENTORY' | 'PERSONAL'

interface Transfer {
  id: bigint
  at: number
  sender: User
  receiver: User
  quantity: number
  delivery: Delivery
}

/**
 * An unused code has no used_at field at all, rather than an empty one.
 */
const showCode = ({ id, code, usedAt, createdAt }: ActivationCode) => ({
  id,
  code,
  status: usedAt === undefined ? 'UNUSED' : 'USED',
  ...(usedAt !== undefined && { used_at: isoTime(usedAt) }),
  created_at: isoTime(createdAt),
})

/** Codes that users keep, use themselves, or give to others. */
export const activation = family('activation', world => {
  const { users, clock } = world
  const { codes } = world.use(movement)
  const transfers: Transfer[] = []

  const stockOf = (userId: number) => codes.unusedOf(userId).filter(({ personal }) => !personal)
  /** Newest first; a code from the stock becomes the user's own when it is used. */
  const personalOf = (userId: number) =>
    codes.all.filter(code => code.usedBy === userId || (code.personal && code.ownerId === userId)).toReversed()

  const give = (sender: User, receiver: User, quantity: number, delivery: Delivery) => {
    // The caller must have made sure of the stock: slice would quietly take fewer codes while the
    // record still stated the full quantity.
    const given = stockOf(sender.id).slice(0, quantity)
    // Sets personal for either kind of delivery, as the same code may change hands several times.
    for (const code of given) Object.assign(code, { ownerId: receiver.id, personal: delivery === 'PERSONAL' })
    const transfer = { id: world.newLongId(), at: clock.now(), sender, receiver, quantity, delivery }
    transfers.push(transfer)
    // Only the receiver is synced; the sender learns the new stock from the command's answer.
    world.syncHome(receiver.id)
    return transfer
  }

  const seed = () => {
    // The people must exist by now, so the account family has to be seeded first.
    const [demo, friend, extremes] = [DEMO, FRIEND, EXTREMES].map(id => users.must(id)) as [User, User, User]
    for (const daysAgo of [26, 12, 5]) {
      world.history(daysAgo, '10:20', () => {
        // Four are made and three given away, so one stays with the giver each time. Over the
        // three days nine codes arrive: four for the stock and five personal.
        for (let made = 0; made < 4; made++) codes.make(FRIEND)
        give(friend, demo, 2, daysAgo === 12 ? 'PERSONAL' : 'INVENTORY')
        give(friend, demo, 1, 'PERSONAL')
      })
    }
    // Made and used at once, so that the personal list also holds a used code.
    world.history(20, '09:00', () => codes.use(codes.make(DEMO), DEMO))
    for (let daysAgo = 30; daysAgo > 0; daysAgo--) {
      world.history(daysAgo, '11:00', () => {
        // Of each day's 12 codes 2 are given away, so 30 days add 300 to the stock, enough to need
        // paging. The gifts coming back add 60 personal codes.
        for (let made = 0; made < 12; made++) codes.make(EXTREMES)
        give(extremes, friend, 2, 'PERSONAL')
        for (let made = 0; made < 2; made++) {
          // Each gift is preceded by a new code, so it doesn't use up what the giver already
          // holds.
          codes.make(FRIEND)
          give(friend, extremes, 1, 'PERSONAL')
        }
      })
    }
  }

  return {
    commands: {
      210109: read(({ user, input }) => {
        const offset = input.offset()
        return personalOf(user.id)
          .slice(offset, offset + PAGE_SIZE)
          .map(showCode)
      }),

      210112: read(({ user, input }) => {
        const offset = input.offset()
        const stock = stockOf(user.id)
        const own = personalOf(user.id)
        // A personal code is either used or not, so the unused count below is simply the rest.
        const used = own.filter(({ usedBy }) => usedBy !== undefined).length
        return {
          stockCount: stock.length,
          personalUnusedCount: own.length - used,
          personalUsedCount: used,
          rows: stock.slice(offset, offset + PAGE_SIZE).map(showCode),
          total: stock.length,
        }
      }),

      210113: paid(({ user, input }) => {
        const receiverUserNo = input.text('userNo', { max: 30 })
        const quantity = input.integer('quantity', 1, 1000)
        const deliveryType = input.oneOf('deliveryType', ['INVENTORY', 'PERSONAL'])
        // Comes before the receiver is looked up, so a barred account gets the same refusal
        // whatever number it enters.
        if (user.transferDisabled) refuse('FORBIDDEN', '当前账户暂不支持转出激活码')
        // Leading zeros are dropped for the search only: 0001000003 finds user 1000003, while the
        // answer repeats the number as entered.
        const receiver =
          users.byNo(receiverUserNo.replace(/^0+/, '')) ?? refuse('NOT_FOUND', '接收方不存在，请核对用户编号')
        if (receiver.id === user.id) refuse('INVALID_ARGUMENT', '不能向自己的账户转出激活码')
        // give relies on this check. Having exactly the quantity asked for is enough and leaves a
        // stock of 0.
        if (stockOf(user.id).length < quantity) refuse('CONFLICT', '激活码库存不足')
        const { id: transferId, at } = give(user, receiver, quantity, deliveryType)
        return {
          transferId,
          quantity,
          deliveryType,
          receiverUserNo,
          receiverNickname: receiver.nickname,
          stockCount: stockOf(user.id).length,
          transferredAt: isoTime(at),
        }
      }),

      210114: read(({ user, input }) => {
        const direction = input.oneOf('direction', ['ALL', 'IN', 'OUT'])
        const offset = input.offset()
        // Compares user objects by identity, which works because the records hold the shared user
        // objects, not copies.
        const rows = transfers
          .filter(({ sender, receiver }) =>
            direction === 'ALL' ? [sender, receiver].includes(user) : (direction === 'IN' ? receiver : sender) === user,
          )
          .toReversed()
        // The direction is worked out from the asker's side, so the same transfer is OUT for the
        // sender and IN for the receiver. The total counts what the filter left, before paging.
        return {
          rows: rows.slice(offset, offset + PAGE_SIZE).map(({ id, at, sender, receiver, quantity, delivery }) => ({
            id,
            direction: receiver === user ? 'IN' : 'OUT',
            quantity,
            delivery_type: delivery,
            sender_nickname: sender.nickname,
            sender_user_no: sender.userNo,
            receiver_nickname: receiver.nickname,
            receiver_user_no: receiver.userNo,
            created_at: isoTime(at),
          })),
          total: rows.length,
        }
      }),
    },
    seed,
  }
})
