import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { isUncertainResult, type LifestyleApi, operationFailureText } from '#/core/session/lifestyle'

import { readRentalClaim, rentalId, type RentalLease } from '../protocol'

export interface LeaseClaimState {
  isBusy: boolean
  /** An earlier claim has an open outcome: the next press settles it. */
  isUncertain: boolean
  message: string
  /** What the last claim brought. */
  receipt: string
}

const UNREADABLE = '暂时无法读取上次领取操作，请重试。'

const mutationMessage = (failure: unknown) =>
  operationFailureText(failure, {
    uncertain: '上次领取结果尚未确认，请点击确认结果。重试不会重复入账。',
    byCode: {
      INSUFFICIENT_BALANCE: '糖果余额不足，请查看当前可用余额。',
      NOT_FOUND: '未找到这笔租机，请返回历史租机刷新。',
      INVALID_ARGUMENT: '当前尚不可领取或领取窗口已结束，请刷新状态。',
      FORBIDDEN: '当前账户暂无法操作，请联系客服。',
    },
    otherwise: '本次操作未完成，请刷新状态后重试。',
  })

const receiptText = (reply: unknown) => {
  const { earningDate, amount } = readRentalClaim(reply)
  return `${earningDate} 收益 ${amount} 糖果已入账`
}

/** Claims the daily shares of one lease, each of them once however often it has to be sent. */
export class LeaseClaim extends Store<LeaseClaimState> {
  private readonly runs = new Runs()
  /** The colon keeps the claims of lease 12 apart from those of lease 123. */
  private readonly scope: string

  constructor(private readonly leaseId: string) {
    super({ isBusy: false, isUncertain: false, message: '', receipt: '' })
    this.scope = `rental:claim:${leaseId}:`
  }

  /** The screen has gone: late answers change nothing any more. */
  leave = () => this.runs.cancel()

  /** Looks for a claim that an earlier visit left open. It may still be on its way, and be settled by itself. */
  recall = async ({ getPending }: Pick<LifestyleApi, 'getPending'>) => {
    if (this.state.isBusy) return
    const run = this.runs.start()
    try {
      const isUncertain = (await getPending(this.scope)).length > 0
      const isNews = isUncertain !== this.state.isUncertain || this.state.message === UNREADABLE
      if (run.stale || !isNews) return
      this.set({ isUncertain, message: isUncertain ? '有一笔领取结果尚未确认，请先确认上次结果。' : '' })
    } catch {
      // The text tells what to do; why the device refused helps nobody.
      if (!run.stale && !this.state.message) this.set({ message: UNREADABLE })
    }
  }

  claim = async (
    api: Pick<LifestyleApi, 'getPending' | 'retryPending' | 'mutate'>,
    { businessDate }: Pick<RentalLease, 'businessDate'>,
    reload: () => Promise<void>,
  ) => {
    if (this.state.isBusy) return
    const run = this.runs.start()
    this.set({ isBusy: true, message: '', receipt: '' })
    const outcome = await this.send(api, businessDate)
    if (run.stale) return
    this.set(outcome)
    if (!outcome.isUncertain) await reload()
    if (!run.stale) this.set({ isBusy: false })
  }

  private async send(
    { getPending, retryPending, mutate }: Pick<LifestyleApi, 'getPending' | 'retryPending' | 'mutate'>,
    businessDate: string,
  ): Promise<Partial<LeaseClaimState>> {
    let reply: unknown
    try {
      const [oldest] = await getPending(this.scope)
      reply = oldest
        ? await retryPending(oldest.scope)
        : await mutate(CODES.claimRental, { leaseId: rentalId(this.leaseId) }, this.scope + businessDate)
    } catch (failure) {
      return { isUncertain: isUncertainResult(failure), message: mutationMessage(failure) }
    }
    try {
      return { isUncertain: false, receipt: receiptText(reply) }
    } catch {
      // The claim went through, only its amount cannot be told.
      return { isUncertain: false, message: '领取已处理，请刷新状态或查看领取记录确认入账金额。' }
    }
  }
}
