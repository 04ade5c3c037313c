/*
 * Joins seats, contacts and wallets into the commands of the big player feature, with a switch
 * that plays rivals and staff. Commands that change a seat first look it up with the version the
 * user saw, so a stale request is refused before any candy moves. Seats then does the work, and
 * the answer is built from the changed seat. The overview command gathers the seats, the user's
 * own position and the rules in one reply.
 */
import { dec, family, Input, journaled, pageOf, paid, read } from '../../kit'
import { Contacts } from './contacts'
import { seedSeats } from './seed'
import {
  MAXIMUM_BID,
  MINIMUM_BID,
  MINIMUM_INCREMENT,
  REFUND_THRESHOLD,
  REFUND_WAIT_DAYS,
  Seats,
  showBid,
  showRefund,
} from './seats'

/**
 * The limits come from the constants that Seats enforces, but slotCount is written by hand and
 * must agree with the number of seats made there.
 */
const rules = {
  slotCount: 10,
  assetCode: 'CANDY',
  integerOnly: true,
  bidAmountMode: 'TOTAL',
  maxSlotsPerUser: 1,
  minimumBid: MINIMUM_BID,
  maximumBid: MAXIMUM_BID,
  minimumIncrement: MINIMUM_INCREMENT,
  refundThreshold: REFUND_THRESHOLD,
  refundWaitDays: REFUND_WAIT_DAYS,
  refundRequiresManualReview: true,
  pendingRefundCanBeOutbid: true,
}

/** Ten seats that go to whoever freezes the most candy, and the contacts that their holders show. */
export const bigPlayer = family('bigPlayer', world => {
  const { clock, wallets, users } = world
  const contacts = new Contacts(clock)
  const seats = new Seats(world, contacts)

  return {
    commands: {
      240101: read(({ user }) => {
        const seat = seats.of(user.id)
        // May already be decided: a refunded or rejected application stays visible until the user
        // bids again. That is why isWaiting looks at the status.
        const refund = seats.openMatter(user.id)
        const isWaiting = refund?.status === 'PENDING'
        // Without a seat the stake counts as 0, which lets the comparisons below work without a
        // special case.
        const stake = seat?.amount ?? dec(0)
        return {
          slots: seats.all.map(seats.show),
          mine: {
            slot: seat ? seats.show(seat) : null,
            profile: { ...contacts.profile(user), saved: contacts.has(user.id) },
            availableCandy: wallets.of(user.id, 'CANDY').available,
            currentStake: stake,
            canApplyRefund: seat !== undefined && !isWaiting && !stake.isBelow(REFUND_THRESHOLD),
            canAcquireSlot: seat === undefined,
            canRaise: seat !== undefined && !isWaiting && stake.isBelow(MAXIMUM_BID),
            groupAdminEligible: !stake.isBelow(REFUND_THRESHOLD),
            pendingRefund: refund ? showRefund(refund, clock) : null,
          },
          rules,
          serverTime: clock.iso(),
        }
      }),

      240102: paid(({ user, input }) => {
        const seat = seats.get(input.integer('slotId'), input.version('expectedVersion'))
        // Changes the seat in place, so the answer below shows the new holder, amount and version.
        const bid = seats.bid(user, seat, input.wholeAmount('amount'))
        return {
          bid: showBid(bid),
          slot: seats.show(seat),
          currentStake: seat.amount,
          availableCandy: wallets.of(user.id, 'CANDY').available,
        }
      }),

      240103: journaled(({ user, input }) => {
        // Empty texts are allowed, which is how a user clears a name. The length is checked before
        // the spaces are trimmed.
        contacts.save(user.id, {
          wechat: input.text('wechat', { min: 0, max: 64 }).trim(),
          qq: input.text('qq', { min: 0, max: 32 }).trim(),
        })
        // Seats read the contacts each time they are shown, so the saved names appear here without
        // a change to the seat or its version.
        const seat = seats.of(user.id)
        return { ...contacts.profile(user), saved: true, slot: seat ? seats.show(seat) : null }
      }),

      240104: journaled(({ user, input }) => {
        const seat = seats.get(input.integer('slotId'), input.version('expectedVersion'))
        return showRefund(seats.applyForRefund(user, seat), clock)
      }),

      240105: read(({ user, input }) =>
        input.oneOf('kind', ['bids', 'refunds']) === 'bids'
          ? pageOf(seats.bidsOf(user.id), input.offset(), clock, { show: showBid })
          : pageOf(seats.refundsOf(user.id), input.offset(), clock, { show: refund => showRefund(refund, clock) }),
      ),
    },

    switches: {
      seat: input => {
        // No version is given, so the switch acts on the seat in whatever state it is.
        const seat = seats.get(input.integer('slotId'))
        // A successful bid leaves the seat without a refund, so a review in the same input finds
        // nothing to decide and is refused.
        if (input.has('bid')) {
          const bid = Input.from(input.fields.bid)
          seats.bidFor(users.named(bid.fields.user), seat, bid.wholeAmount('amount'))
        }
        if (input.has('review')) {
          const reason = input.has('reason') ? input.text('reason') : null
          seats.review(seat, input.oneOf('review', ['REFUNDED', 'REJECTED']), reason)
        }
        return seats.show(seat)
      },
    },
    seed: () => seedSeats(world, seats, contacts),
  }
})
