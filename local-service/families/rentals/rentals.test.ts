/** @jest-environment node */
import { readRentalClaim, readRentalLease, readRentalPage, readRentalRecord } from '#/features/rentals/protocol'
import { type Service, startLocalService } from '../..'
import { connect } from '../../testing'

let service: Service
// Each test starts its own service, because the tests move the clock and claim shares.
afterEach(() => service.stop())

const start = async (phone = '13800000001') => {
  service = await startLocalService({ now: Date.parse('2026-03-04T12:00:00+08:00') })
  const app = await connect(service, phone)
  // Replies are read through the app's own protocol functions, so the tests also cover whether the
  // app can read them.
  const leases = async (filter = {}) => readRentalPage(await app.sendAsApp(230104, filter), readRentalLease)
  return { ...app, leases }
}

test('the share of yesterday is claimed once, and what is forgotten lapses at midnight', async () => {
  const { send, sendAsApp, leases } = await start()
  const [lease] = (await leases({ status: 'ACTIVE' })).rows
  const leaseId = BigInt(lease?.id ?? 0)
  const show = async () => readRentalLease(await sendAsApp(230105, { id: leaseId }))
  expect(lease).toMatchObject({ claimStatus: 'CLAIMABLE', claimableDate: '2026-03-03' })

  const claim = readRentalClaim(await sendAsApp(230106, { leaseId, requestId: 'mh-1' }))
  expect(claim).toMatchObject({ earningDate: '2026-03-03', amount: '21.33' })
  // The request id differs from the first, so this is a new attempt. It is refused because the
  // share of March 3 has been claimed.
  expect((await send(230106, { leaseId, requestId: 'mh-2' })).errorCode).toBe('INVALID_ARGUMENT')
  const { rows } = readRentalPage(await sendAsApp(230107, { leaseId }), readRentalRecord)
  expect(rows[0]).toMatchObject({ id: claim.claimId, balance_after: claim.balance })

  const { expiredAmount } = await show()
  // At midnight on March 6 the claimable day is March 5. The share of March 4 could be claimed on
  // March 5 and wasn't, so it alone joins the expired amount: 21.33 more.
  service.control('clock', { at: '2026-03-06T00:00:00+08:00' })
  const later = await show()
  expect(later).toMatchObject({ claimStatus: 'CLAIMABLE', claimableDate: '2026-03-05' })
  expect(Number(later.expiredAmount) - Number(expiredAmount)).toBeCloseTo(21.33)
})

test('the last share waits for the day after the term and makes the total whole', async () => {
  const { leases } = await start()
  const [lease] = (await leases({ status: 'ACTIVE' })).rows
  // On the last claim date the term is over, so the lease is found under COMPLETED while its last
  // share still waits.
  service.control('clock', { at: `${lease?.lastClaimDate}T09:00:00+08:00` })
  const [ended] = (await leases({ status: 'COMPLETED' })).rows
  // The last share is what 29 regular ones leave of the total: 640 − 29 × 21.33 = 21.43.
  expect(ended).toMatchObject({ id: lease?.id, claimStatus: 'CLAIMABLE', claimableAmount: '21.43' })
  // One more day puts yesterday past the end of the term, and nothing can be claimed any longer.
  service.control('clock', { advanceMs: 86_400_000 })
  expect((await leases()).rows[0]?.claimStatus).toBe('EXPIRED')
})

// The totals follow from the seed: 150 is five leases a day over 30 days. The account without
// leases checks that empty pages can be read too.
test.each([
  ['13800000001', 2],
  ['13800000003', 0],
  ['13800000005', 150],
])('%s has leases that the app can read', async (phone, total) => {
  const { sendAsApp, leases } = await start(phone)
  expect((await leases()).total).toBe(total)
  readRentalPage(await sendAsApp(230107), readRentalRecord)
})
