/*
 * Words a product's state for display: its progress, what the round waits for, the ribbon and how
 * the user stands. The judgements come from cloudPurchaseRules, and the functions here choose a
 * text by them. Items sold by amount are described in candy, the others in shares. The order of
 * the conditions matters throughout, since the first that applies gives the text.
 */
import type { CloudProduct } from './cloudActivity'
import {
  type CloudOutcome,
  type CloudPhase,
  getCloudProductState,
  getCloudProgress,
  getCloudResult,
} from './cloudPurchaseRules'
import type { BadgeTone } from './card/CloudStatusBadges'

/**
 * Uses || rather than ?? so that a blank text counts as unknown too.
 */
export const orUnknown = (value: string | undefined) => value?.trim() || '待公布'

const progressOf = (product: CloudProduct) => getCloudProgress(product.round, product)

export const progressText = (product: CloudProduct) => {
  const { amounts } = product
  const progress = progressOf(product)
  if (amounts) return `已投入 ${amounts.joinedAmount} / 目标 ${amounts.targetAmount} 糖果`
  return progress.valid ? `已售 ${progress.joined} / ${progress.required} 份` : '进度待公布'
}

const remainingText = (product: CloudProduct) => {
  const progress = progressOf(product)
  if (product.amounts) return `还差 ${product.amounts.remainingAmount} 糖果开奖`
  return progress.valid ? `还差 ${progress.remaining} 份开奖` : '参与信息待确认'
}

/** 0 to 100; undefined when the round can't be read. */
export const progressPercent = (product: CloudProduct) => {
  const progress = progressOf(product)
  if (!progress.valid) return undefined
  // 25 of 40 shares give 62.5. A valid progress has at least 1 required share, so this never
  // divides by zero.
  return product.amounts ? Number(product.amounts.progressPercent) : (progress.joined / progress.required) * 100
}

const roundTexts = {
  card: { refunding: '已关闭，退款中', cancelled: '未筹满取消', completed: '本期结果已公布' },
  sheet: { refunding: '已关闭，退款中', cancelled: '本期已取消', completed: '本期已开奖' },
}

/** What the round waits for, or how it ended. */
export const roundText = (product: CloudProduct, phase: CloudPhase, place: keyof typeof roundTexts) => {
  const status = product.round?.status
  // Open, drawing and a missing round have no ending to tell. Ruling them out also narrows status
  // to the keys of roundTexts.
  const ended = status === 'open' || status === 'drawing' || !status ? undefined : roundTexts[place][status]
  if (ended) return ended
  // Has to come after the endings: full is true for an ended round as well, which would then be
  // said to await its draw.
  if (progressOf(product).full) return '已筹满，等待开奖'
  return phase === 'closed' ? '活动截止，待核对结果' : remainingText(product)
}

/**
 * The round's endings come before full for the same reason as in roundText. Having joined comes
 * before the phase, so a participant still sees "已参与" after the activity has closed.
 */
const ribbonLabel = (product: CloudProduct, phase: CloudPhase) => {
  const { full, valid } = progressOf(product)
  if (!valid) return '待更新'
  if (product.round?.status === 'refunding') return '退款中'
  if (product.round?.status === 'cancelled') return '已取消'
  if (product.round?.status === 'completed') return '已结束'
  if (full) return '待开奖'
  if (product.joinedByMe) return '已参与'
  if (phase === 'closed') return '已结束'
  // The tone is "open" only when the product can be joined.
  if (getCloudProductState(product, phase).tone === 'open') return '进行中'
  return phase === 'scheduled' ? '待开放' : '待更新'
}

/**
 * Keyed by the label itself, so a reworded label must be changed here too. Labels that aren't
 * listed, such as "待开奖" or "已参与", get "pending" in ribbonOf.
 */
const ribbonTones: Partial<Record<string, BadgeTone>> = {
  进行中: 'open',
  已结束: 'closed',
  已取消: 'closed',
  退款中: 'closed',
}

export const ribbonOf = (product: CloudProduct, phase: CloudPhase) => {
  const label = ribbonLabel(product, phase)
  // During a refund even a participant hears the state's label, since the refund matters more than
  // having joined.
  const isJoined = product.joinedByMe && product.round?.status !== 'refunding'
  const spoken = isJoined ? '已参与本期云购' : getCloudProductState(product, phase).label
  return { label, spoken, tone: ribbonTones[label] ?? 'pending' }
}

const outcomeTexts: Record<Exclude<CloudOutcome, 'pending' | 'not-joined'>, string> = {
  won: '已获选',
  lost: '未获选',
  refunding: '退款中',
  cancelled: '本期已取消',
}

/**
 * The user's outcome is looked at first, because a completed round alone doesn't tell whether they
 * won. The round's status follows, then the phase, and only then whether more can be put in.
 */
const explanationOf = (product: CloudProduct, phase: CloudPhase, outcome: CloudOutcome) => {
  const status = product.round?.status
  if (outcome === 'won') return '在参与详情中查看订单并填写收货地址。'
  if (outcome === 'lost') return '筹满开奖未获选，已支付糖果不返还。'
  if (status === 'refunding') return '本期已停止参与，正在逐笔原额退款。已到账金额可使用，其余退款仍在处理中。'
  if (status === 'cancelled') return '本期未筹满取消，实际支付原额退回。'
  if (phase === 'scheduled') return '活动尚未开放。'
  if (phase === 'closed') return '活动已结束，当前不可参与。'
  if (progressOf(product).full) return '本期已筹满，请等待开奖结果。'
  if (product.amounts) return '可继续投入，按持有份数参与开奖。'
  return product.joinedByMe ? '可查看本次记录及后续结果。' : '当前仅支持单份参与。'
}

/** How the user stands in the round. */
export const ownPart = (product: CloudProduct, phase: CloudPhase) => {
  const outcome = getCloudResult(product)
  const joined = product.joinedByMe ? '本期已参与' : '本期未参与'
  // Pending and not-joined have no text in outcomeTexts; for them the status says only whether the
  // user takes part.
  return {
    status: outcome === 'pending' || outcome === 'not-joined' ? joined : outcomeTexts[outcome],
    hasWon: outcome === 'won',
    explanation: explanationOf(product, phase, outcome),
  }
}
