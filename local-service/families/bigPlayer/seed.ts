/*
 * Replays a scripted past into the seat auction: bids, refund requests and their reviews, run
 * through the same seat methods whose rules then decide the result. Each step is handed to the
 * world's history with its age in days and a time of day, and looks up its user and seat when it
 * runs. A second, generated series loads one seat with 180 rounds of bid, request and rejection.
 */
import { dec, type World } from '../../kit'
import { DEMO, EXTREMES, FRIEND } from '../account/people'
import type { Contacts } from './contacts'
import { MAXIMUM_BID, type Seats } from './seats'

/**
 * A number is a bid, 'apply' asks for the refund, and the other two strings are verdicts of a
 * review.
 */
type Step = [daysAgo: number, userId: number, slotId: number, step: number | 'apply' | 'REFUNDED' | 'REJECTED']

const simulated = (no: number) => 200_000 + no

/** Numbers are bids. The demo user has held seats before and holds none now; seats 4, 7 and 9 stay empty. */
const PAST: Step[] = [
  [30, simulated(3), 1, 2600],
  [28, DEMO, 5, 800],
  [27, DEMO, 5, 1500],
  [26, simulated(8), 5, 2200],
  [25, FRIEND, 2, 5000],
  [24, simulated(5), 3, 12_800],
  [22, DEMO, 6, 5200],
  [21, DEMO, 6, 'apply'],
  [13, DEMO, 6, 'REFUNDED'],
  [12, DEMO, 7, 6000],
  [11, DEMO, 7, 'apply'],
  [10, simulated(11), 7, 6600],
  [9, simulated(11), 7, 'apply'],
  [9, DEMO, 8, 300],
  [8, simulated(12), 8, 400],
  [6, FRIEND, 2, 8000],
  [5, simulated(9), 6, 5600],
  [4, simulated(9), 6, 'apply'],
  [1, simulated(11), 7, 'REFUNDED'],
]

const CONTACTS: [userId: number, wechat: string, qq: string][] = [
  [FRIEND, 'shanjian_qingfeng', '10086001'],
  [simulated(3), 'yanshi003', ''],
  [simulated(5), '', '10086005'],
  [EXTREMES, 'a-very-long-wechat-name-that-fills-all-sixty-four-characters-1234', '12345678901234567890123456789012'],
]

const EXTREME_SEAT = 10
const EXTREME_DAYS = 30
const EXTREME_RAISES_A_DAY = 6
const REASON = '近期押金变动频繁，请在连续持有七天后再次提交申请；如有疑问请联系在线客服。'

export const seedSeats = (world: World, seats: Seats, contacts: Contacts) => {
  const { users } = world
  const past: World['history'] = (...work) => world.history(...work)

  for (const [userId, wechat, qq] of CONTACTS) past(20, '08:00', () => contacts.save(userId, { wechat, qq }))
  for (const [daysAgo, userId, slotId, step] of PAST) {
    past(daysAgo, '19:40', () => {
      const user = users.must(userId)
      // This test must precede the one for strings, or 'apply' would reach the review as a
      // verdict.
      if (step === 'apply') seats.applyForRefund(user, seats.get(slotId))
      else if (typeof step === 'string') seats.review(seats.get(slotId), step, null)
      else seats.bidFor(user, seats.get(slotId), dec(step))
    })
  }

  const extremes = () => users.must(EXTREMES)
  for (let daysAgo = EXTREME_DAYS; daysAgo > 0; daysAgo--) {
    for (let raise = 0; raise < EXTREME_RAISES_A_DAY; raise++) {
      // The raise number is the tens digit of the minute, 21:00 to 21:50, so more than six raises
      // a day would give no valid time.
      past(daysAgo, `21:${raise}0`, () => {
        const seat = seats.get(EXTREME_SEAT)
        seats.bid(extremes(), seat, seat.amount.plus(987_654_321))
        seats.applyForRefund(extremes(), seat)
        seats.review(seat, 'REJECTED', REASON)
      })
    }
  }
  // Comes after that day's last raise at 21:50, so no refund request follows and the seat ends on
  // this bid.
  past(1, '23:00', () => seats.bid(extremes(), seats.get(EXTREME_SEAT), MAXIMUM_BID))
}
