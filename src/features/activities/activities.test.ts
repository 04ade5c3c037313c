/*
 * Checks the rules of the cloud purchase and flash sale activities against small fixtures. The
 * fixtures build on each other: amounts goes into round and byAmount, and share is the same round
 * without amounts. Most product cases pass through productOf, which reads a raw row with
 * cloudActivity before the state, outcome or progress rules look at it. A change to a shared
 * fixture therefore reaches many tables at once.
 */
import { errorCode } from '#/core/journal/codedError'
import { cloudActivity } from './cloud/cloudActivity'
import { cloudJoinQuantity, cloudMaximumInput } from './cloud/cloudJoin'
import {
  canJoinCloudProduct,
  formatCloudCountdown,
  getCloudEntryPath,
  getCloudPhase,
  getCloudProductState,
  getCloudProgress,
  getCloudResult,
} from './cloud/cloudPurchaseRules'
import { assertCloudMutationReceipt } from './cloud/cloudReceipt'
import { roundText } from './cloud/cloudTexts'
import { flashDescriptions, preferredFlashActivity } from './flash/flashSessions'

describe('candy put into a round', () => {
  // A number is the count of shares bought, such as 10 / 0.5 = 20; a text is the refusal. At 2 a
  // share, 102 makes 51 whole shares, so it fails only because 100 is free.
  test.each([
    ['10', '0.5', '100', 20],
    ['100', '0.5', '100', 200],
    ['3', '2', '100', '投入糖果须为每份 2 的整数倍。'],
    ['0', '2', '100', '投入糖果必须大于0。'],
    ['1000001', '1', '9999999', '每次最多购买100万份。'],
    ['102', '2', '100', '本期最多还可投入 100 糖果，请调整数量。'],
    ...['0010', '10.', '.5', '-1', '1e3', '1'.repeat(16)].map(
      typed => [typed, '1', '9', '请输入有效糖果数量，最多15位整数和18位小数。'] as const,
    ),
  ] as const)('%s at %s a share and %s free', (amount, unitPrice, maximum, result) => {
    // Wrapped in a function, because toThrow has to make the call itself to catch the error.
    const join = () => cloudJoinQuantity(amount, unitPrice, maximum)
    if (typeof result === 'number') expect(join()).toBe(result)
    else expect(join).toThrow(result)
  })

  // The result is the largest whole multiple of the price that fits: 3 × 0.3 = 0.9 within 1. At
  // 0.000001 the limit of a million shares stops it at 1, although 100 is free. In the last row a
  // second share would need 16 integer digits, one more than the input takes. A price of 0 gives
  // 0.
  test.each([
    ['0.3', '1', '0.9'],
    ['2', '1', '0'],
    ['0.000001', '100', '1'],
    ['0', '5', '0'],
    ['999999999999999', '99999999999999999999', '999999999999999'],
  ])('at %s a share and %s free, the most is %s', (unitPrice, limit, most) =>
    expect(cloudMaximumInput(unitPrice, limit)).toBe(most),
  )
})

/**
 * The figures must agree with each other: 40 joined and 60 remaining make the target of 100, and 3
 * shares at 2 make 6.
 */
const amounts = {
  unitPrice: '2',
  targetAmount: '100',
  joinedAmount: '40',
  remainingAmount: '60',
  progressPercent: '40',
  myAmount: '6',
  myQuantity: 3,
}
/**
 * The id is 2^53 + 1, which a JavaScript number can't hold; read as one, it would become
 * 9007199254740992. It has to stay text all the way through.
 */
const round = {
  ...amounts,
  id: '9007199254740993',
  item_id: 7,
  kind: 'CLOUD',
  status: 'OPEN',
  round_no: 2,
  capacity: 50,
  joined: 20,
  winner_entry_id: null,
  myEntries: [{ id: 5, group_id: '9007199254740993', user_id: 1, quantity: 3, candy_paid: '6.0' }],
  myEntryCount: 1,
  myEntriesTruncated: false,
  myWon: false,
}

describe('the receipt of a join', () => {
  const request = { itemId: '7', amount: '6' }
  const receipt = {
    entryId: 5,
    groupId: round.id,
    group: round,
    quantity: 3,
    unitPrice: '2',
    candyPaid: '6',
    couponPaid: '0.00',
  }
  // Gives an empty string when the receipt is accepted, otherwise the code of the error, so one
  // helper serves both kinds of case.
  const failureOf = (given: object, reply: unknown) => {
    try {
      assertCloudMutationReceipt({ ...given }, reply)
      return ''
    } catch (error) {
      return errorCode(error)
    }
  }

  it('is accepted when it adds up; a fixed share needs only its ids', () => {
    expect(failureOf(request, receipt)).toBe('')
    expect(failureOf({ itemId: '7' }, { entryId: 5, groupId: 6 })).toBe('')
  })

  // Each row breaks one link of the receipt. Entry 6 isn't among myEntries, 9223372036854775808 is
  // one above the largest signed 64-bit integer, and the group id ending in 992 is the rounded
  // neighbour of the real one. A remainder of 61 no longer makes 100 with the 40 joined.
  test.each([
    [{ group: undefined }],
    [{ entryId: '05' }],
    [{ entryId: 6 }],
    [{ entryId: '9223372036854775808' }],
    [{ groupId: '9007199254740992' }],
    [{ quantity: 2 }],
    [{ unitPrice: '3' }],
    [{ candyPaid: '6.01' }],
    [{ couponPaid: '0.01' }],
    [{ group: { ...round, item_id: 8 } }],
    [{ group: { ...round, status: 'SETTLED' } }],
    [{ group: { ...round, remainingAmount: '61' } }],
    [{ group: { ...round, myEntries: [] } }],
  ])('%# leaves the outcome open when it doesn’t', change =>
    expect(failureOf(request, { ...receipt, ...change })).toBe('RESULT_UNKNOWN'),
  )

  // The second case is the reverse: a receipt with amounts doesn't answer a request that sent
  // none.
  it('must be for the amount that was sent', () => {
    expect(failureOf({ ...request, amount: '8' }, receipt)).toBe('RESULT_UNKNOWN')
    expect(failureOf({ itemId: '7' }, receipt)).toBe('RESULT_UNKNOWN')
  })
})

const item = {
  id: 7,
  group_id: round.id,
  product_name: '跑步鞋',
  original_price: '329',
  price: '2',
  participants: 50,
  product_status: 'ACTIVE',
  stock: 1,
}
/**
 * The maximum 60.0 agrees with the round's remaining 60 despite the different spelling, so the two
 * must be compared by value and not as text.
 */
const byAmount = { ...item, ...amounts, canJoin: true, maxJoinAmount: '60.0' }
const activity = { state: 'OPEN', serverTime: '2026-03-04T12:00:00Z', starts_at: '2026-03-04T08:00:00Z' }
/**
 * Reads one row together with the round it refers to. Passing null leaves the map empty, so a row
 * that names a group_id finds no round for it.
 */
const productOf = (row: object, current: object | null = round) => {
  const rounds = new Map<string, unknown>(current ? [[round.id, current]] : [])
  const [product] = cloudActivity({ ...activity, items: [row] }, rounds, '1').products
  if (!product) throw new Error('No product')
  return product
}
/**
 * Without the amount fields the round goes by shares, and a user who already has an entry can't
 * join it again.
 */
const share = {
  id: round.id,
  item_id: 7,
  kind: 'CLOUD',
  status: 'OPEN',
  round_no: 2,
  capacity: 50,
  joined: 20,
  myEntries: round.myEntries,
}
const settled = { ...share, status: 'SETTLED', winner_entry_id: 5 }
const withoutRound = { ...item, group_id: null }
const SYNCING = '本期参与信息正在同步，请刷新后重试。'

describe('a cloud product', () => {
  // No round yet and a round that can't be found are different cases: a null group_id still allows
  // joining, while a group_id without its matching round shows the syncing text and blocks it.
  test.each([
    ['may take more candy', productOf(byAmount), '本期已参与', '继续投入', true],
    ['sells one share each', productOf(item, share), '本期已参与', '查看参与详情', false],
    ['is open to others', productOf(item, { ...share, myEntries: [] }), '本期进行中', '查看并参与', true],
    ['has no round yet', productOf(withoutRound), '新期待开启', '查看并参与', true],
    ['has no goods left', productOf({ ...withoutRound, stock: 0 }), '当前无可开团库存', '查看商品', false],
    ['lacks its round', productOf(item, null), SYNCING, '查看商品', false],
    ['has another item’s round', productOf(item, { ...share, item_id: 8 }), SYNCING, '查看商品', false],
    ['is paid back', productOf(item, { ...share, status: 'REFUNDING' }), '已关闭，退款中', '查看退款进度', false],
    ['is decided', productOf(item, settled), '本期已结束', '查看结果', false],
  ])('that %s says so', (_, product, label, actionLabel, canJoin) => {
    expect(getCloudProductState(product, 'open')).toMatchObject({ label, actionLabel })
    expect(canJoinCloudProduct(product)).toBe(canJoin)
  })

  // Won and lost need a settled round with a winner; a settled round without one stays pending. So
  // does one whose myEntries also holds an entry with user_id 2.
  test.each([
    ['won', settled],
    ['lost', { ...settled, winner_entry_id: 6 }],
    ['not-joined', { ...settled, myEntries: [] }],
    ['cancelled', { ...share, status: 'CANCELLED' }],
    ['pending', share],
    ['pending', { ...settled, winner_entry_id: null }],
    ['pending', { ...settled, myEntries: [...round.myEntries, { id: 6, group_id: round.id, user_id: 2 }] }],
  ])('tells the outcome %s', (outcome, current) => expect(getCloudResult(productOf(item, current))).toBe(outcome))

  it('that is paid back waits for no draw', () => {
    const product = productOf(item, { ...share, status: 'REFUNDING' })
    expect(roundText(product, 'open', 'card')).toBe('已关闭，退款中')
  })

  // The result names round 4 while the product shows another one, so it must not be taken for the
  // current outcome.
  it('tells no outcome of an earlier round, and no entry without a round', () => {
    const product = productOf(item, settled)
    expect(getCloudResult({ ...product, result: { roundId: '4', outcome: 'won' } })).toBe('pending')
    expect(getCloudEntryPath(product)).toBe('/entry?id=5')
    expect(getCloudEntryPath({ ...product, round: null })).toBeNull()
  })

  // A missing canJoin counts as a contradiction too, and a maximum of 59 disagrees with the 60
  // still free.
  test.each([{ canJoin: false }, { maxJoinAmount: '59' }, { canJoin: undefined }])(
    'fails to read when the join rules contradict the round: %p',
    change => expect(() => productOf({ ...byAmount, ...change })).toThrow('本期投入规则尚未同步，请刷新。'),
  )

  // The untouched round has a capacity of 50, so 51 joined is one too many.
  test.each([{ winnerCount: 2 }, { number: 0 }, { joinedCount: 51 }, { id: ' ' }])(
    'has no progress with %p',
    change => {
      const { round: current } = productOf(item, share)
      expect(getCloudProgress(current && { ...current, ...change }).valid).toBe(false)
    },
  )
})

/**
 * Small numbers replace the real times to keep the edges readable: it opens at 1000 and the
 * server's clock stands at 1500.
 */
const opened = { ...cloudActivity(activity, new Map()), opensAt: 1000, serverTime: 1500 }
// The opening moment belongs to the open phase and the closing moment doesn't: 1000 is open, 2000
// is closed. An end equal to the start is unavailable. A scheduled status still holds at 9000,
// long after the opening time.
test.each([
  [undefined, undefined, 'none'],
  [opened, undefined, 'open'],
  [opened, 1000, 'open'],
  [opened, 999, 'scheduled'],
  [opened, NaN, 'unavailable'],
  [{ ...opened, endsAt: 2000 }, 2000, 'closed'],
  [{ ...opened, endsAt: 1000 }, 1000, 'unavailable'],
  [{ ...opened, status: 'scheduled' as const }, 9000, 'scheduled'],
  [{ ...opened, status: 'closed' as const }, 500, 'closed'],
])('%# an activity stands where its times and its status agree', (given, now, phase) =>
  expect(getCloudPhase(given, now)).toBe(phase),
)

// The month in Date.UTC counts from 0, so 2 is March and the expected opening equals serverTime.
// The unfamiliar state NEW reads as closed.
test('an activity without a start opens now', () => {
  const { opensAt, openingLabel, status } = cloudActivity({ ...activity, starts_at: '', state: 'NEW' }, new Map())
  expect([opensAt, openingLabel, status]).toEqual([Date.UTC(2026, 2, 4, 12), '未设置开始时间', 'closed'])
})

// Times are rounded down to the minute and never go below zero. 90,061,000 ms is one day, one
// hour, one minute and one second, and the second is dropped.
test.each([
  [-5, '00时00分'],
  [59_999, '不到1分钟'],
  [3_599_999, '00时59分'],
  [90_061_000, '1天01时01分'],
])('%p ms until the opening read %p', (ms, text) => expect(formatCloudCountdown(ms)).toBe(text))

// An open sale wins even from the last place. Among upcoming ones the earlier start wins, under
// either spelling of the field, and an ended sale is chosen only when nothing else is left.
test('the flash sale to show first is open, or the next to begin', () => {
  const later = { id: 1, state: 'UPCOMING', startsAt: '2026-03-06T00:00:00Z' }
  const sooner = { id: 2, state: 'UPCOMING', starts_at: '2026-03-05T00:00:00Z' }
  const ended = { id: 3, state: 'ENDED' }
  expect(preferredFlashActivity([ended, later, sooner, { id: 4, state: 'OPEN' }])).toBe('4')
  expect(preferredFlashActivity([ended, later, sooner])).toBe('2')
  expect(preferredFlashActivity([ended])).toBe('3')
  expect(preferredFlashActivity([])).toBeUndefined()
})

test('a description that can’t be read leaves the others', async () => {
  const replies = [
    { id: 1, status: 'ACTIVE', description: ' 好 ' },
    { id: 9, status: 'ACTIVE', description: '别的' },
  ]
  // Id 2 gets a reply that carries id 9, and id 3 has no reply and throws.
  const request = jest.fn(async (_code: string, data?: Record<string, unknown>) => {
    const reply = replies[Number(data?.id) - 1]
    if (!reply) throw new Error('offline')
    return reply
  })
  // Only the reply whose id matches is kept, with its text trimmed. Four ids lead to three calls
  // because the repeated 1 is asked for once.
  expect(await flashDescriptions(request, ['1', '2', '3', '1'])).toEqual(new Map([['1', '好']]))
  expect(request).toHaveBeenCalledTimes(3)
})
