import type { EntryStatus, ParticipationEntry } from '../commerceReaders'

export const ENTRY_STATUS_TEXTS: Record<EntryStatus, string> = {
  waiting: '等待满员',
  won: '已成功',
  lost: '未成功',
  refunding: '已关闭，退款中',
  cancelled: '已取消退款',
}

export const CLOUD_ENTRY_STATUS_TEXTS: Record<EntryStatus, string> = {
  ...ENTRY_STATUS_TEXTS,
  waiting: '等待筹满',
  won: '已获选',
  lost: '未获选',
}

/** As the list of all participations names it: of a cloud purchase only the outcome has words of its own. */
export const listedStatus = ({ kind, status }: ParticipationEntry) =>
  (kind === 'CLOUD' && (status === 'won' || status === 'lost') ? CLOUD_ENTRY_STATUS_TEXTS : ENTRY_STATUS_TEXTS)[status]
