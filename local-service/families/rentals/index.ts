/*
 * Answers the app's rental commands: listing leases, showing one, claiming a share and listing
 * claims. The handlers read the input and leave the rules to one Leases object, which the seed
 * fills as well, so seeded and live claims share the same state.
 */
import { family, journaled, pageOf, read } from '../../kit'
import { Leases, showClaim } from './leases'
import { seedLeases } from './seed'

const PAGE_SIZE = 20

/** Phones that users rented while that was possible, and what they still earn. */
export const rentals = family('rentals', world => {
  const leases = new Leases(world)

  return {
    commands: {
      230104: read(({ user, input }) => {
        // Without a status in the input the filter is undefined, and leases of both kinds are
        // listed.
        const status = input.has('status') ? input.oneOf('status', ['ACTIVE', 'COMPLETED']) : undefined
        return pageOf(leases.of(user.id, status), input.offset(), world.clock, { limit: PAGE_SIZE, show: leases.show })
      }),

      230105: read(({ user, input }) => leases.show(leases.get(user.id, input.id('id')))),

      230106: journaled(({ user, input }) => {
        // The lease is looked up among the user's own, so the id of someone else's lease ends in
        // NOT_FOUND before anything is claimed.
        const claim = leases.claim(leases.get(user.id, input.id('leaseId')))
        return {
          claimId: claim.id,
          leaseId: claim.lease.id,
          earningDate: claim.earningDay,
          claimDate: world.clock.today,
          dayNo: claim.dayNo,
          amount: claim.amount,
          balance: claim.balanceAfter,
        }
      }),

      230107: read(({ user, input }) =>
        pageOf(leases.claimsOf(user.id, input.optionalId('leaseId')), input.offset(), world.clock, {
          limit: PAGE_SIZE,
          show: showClaim,
        }),
      ),
    },
    seed: () => seedLeases(world, leases),
  }
})
