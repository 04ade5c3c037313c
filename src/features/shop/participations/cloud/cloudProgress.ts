import type { ParticipationEntry } from '../../commerceReaders'

type Entry = Pick<ParticipationEntry, 'status' | 'joined' | 'capacity' | 'cloudAmounts' | 'myWon'>

const hasCounts = ({ joined, capacity }: Entry) => capacity > 0 && joined <= capacity

export const isFull = (entry: Entry) => hasCounts(entry) && entry.joined === entry.capacity

/** Another purchase of the user in the same round may hold the winning share. */
export const shownStatus = ({ myWon, status }: Entry) => (myWon && status === 'lost' ? 'won' : status)

/** How far the round is filled, in words; none once it is drawn. */
export const progressText = (entry: Entry): string | null => {
  const { status, joined, capacity, cloudAmounts } = entry
  if (status === 'won' || status === 'lost') return null
  const invested = cloudAmounts && `已投入 ${cloudAmounts.joinedAmount} / 目标 ${cloudAmounts.targetAmount} 糖果`
  if (status !== 'waiting') {
    return cloudAmounts
      ? `关闭时已投入 ${cloudAmounts.joinedAmount} / 目标 ${cloudAmounts.targetAmount} 糖果`
      : `关闭时已售 ${joined} / ${capacity} 份`
  }
  if (isFull(entry)) return invested ? `${invested}，已筹满，等待开奖` : `已售 ${joined} 份，已筹满，等待开奖`
  if (invested) return `${invested}，还差 ${cloudAmounts.remainingAmount} 糖果`
  return hasCounts(entry)
    ? `已售 ${joined} 份，还差 ${capacity - joined} 份，筹满后开奖`
    : '参与进度待更新，请刷新查看。'
}

/** How far the round is; null when its counts can't be right. */
export const progressPercent = (entry: Entry): number | null => {
  if (!hasCounts(entry)) return null
  return entry.cloudAmounts ? Number(entry.cloudAmounts.progressPercent) : (entry.joined / entry.capacity) * 100
}
