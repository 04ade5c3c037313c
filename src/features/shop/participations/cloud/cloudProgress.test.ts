/*
 * Checks the progress text, the percentage and the shown status of a cloud round against plain
 * entry objects, without rendering or requests.
 */
import { progressPercent, progressText, shownStatus } from './cloudProgress'

/**
 * The figures agree with one another: 12.5 of 50 is 25 percent and leaves 37.5.
 */
const cloudAmounts = {
  unitPrice: '0.5',
  targetAmount: '50',
  joinedAmount: '12.5',
  remainingAmount: '37.5',
  progressPercent: '25',
  myAmount: '1',
  myQuantity: 2,
}

// In the row with 9 of 8 the counts contradict each other, so the percentage is null even though
// the amounts offer 25; the text is still given.
test.each([
  ['waiting', 7, 10, undefined, '已售 7 份，还差 3 份，筹满后开奖', 70],
  ['waiting', 10, 10, undefined, '已售 10 份，已筹满，等待开奖', 100],
  ['waiting', 0, 0, undefined, '参与进度待更新，请刷新查看。', null],
  ['waiting', 25, 100, cloudAmounts, '已投入 12.5 / 目标 50 糖果，还差 37.5 糖果', 25],
  ['refunding', 7, 10, undefined, '关闭时已售 7 / 10 份', 70],
  ['cancelled', 9, 8, cloudAmounts, '关闭时已投入 12.5 / 目标 50 糖果', null],
  ['lost', 10, 10, undefined, null, 100],
] as const)('%s with %d of %d shares', (status, joined, capacity, amounts, text, percent) => {
  const entry = { status, joined, capacity, cloudAmounts: amounts }
  expect(progressText(entry)).toBe(text)
  expect(progressPercent(entry)).toBe(percent)
})

test('a purchase that lost counts as won when another one of the user won the round', () => {
  const entry = { status: 'lost', joined: 10, capacity: 10 } as const
  expect(shownStatus({ ...entry, myWon: true })).toBe('won')
  expect(shownStatus({ ...entry, myWon: false })).toBe('lost')
})
