import { Emitter } from '#/core/async/Emitter'
import { BackendError } from '#/core/backend/errors'
import { assetToScaledUnits } from '#/core/backend/walletAmounts'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import { isRecord } from '#/core/read/fields'
import type { UploadFile } from '#/platform/fetch'

import { ACCOUNT, guarded } from '../life/guarded'
import type { SessionCore } from '../life/SessionCore'
import { OtherAccountError, REOPEN_PAGE, sessionChanged } from '../sessionErrors'
import { readSnapshot } from '../snapshot/normalize'
import { betterServerClock, serverTimeOf, startServerClock } from '../snapshot/serverClock'
import type { BootstrapSnapshot, UserProfile, VanityPurchaseReceipt } from '../types'
import type { Wallets } from '../wallets/Wallets'
import { applyTeamCounts } from './applyTeamCounts'
import { readInviteShareInfo } from './inviteShare'

type ProfileReply = Pick<BootstrapSnapshot, 'user' | 'referral'>

interface VanityOrder {
  userNo: string
  expectedPrice: string
  requestId: string
}

const isPlainDecimal = (value: unknown): value is string =>
  typeof value === 'string' && /^[0-9]+(?:\.[0-9]+)?$/.test(value)

const isPaidPrice = (value: unknown, price: string) =>
  isPlainDecimal(value) &&
  /^[0-9]+(?:\.[0-9]{1,2})?$/.test(value) &&
  assetToScaledUnits(value) > 0n &&
  assetToScaledUnits(value) === assetToScaledUnits(price)

const isReceiptOf = ({ userNo, expectedPrice }: VanityOrder, reply: unknown): reply is VanityPurchaseReceipt =>
  isRecord(reply) &&
  reply.assetCode === 'GEM' &&
  typeof reply.currentUserNo === 'string' &&
  /^[1-9][0-9]{6}$/.test(reply.currentUserNo) &&
  reply.userNo === userNo &&
  typeof reply.orderNo === 'string' &&
  reply.orderNo !== '' &&
  isPaidPrice(reply.paidAmount, expectedPrice) &&
  typeof reply.replayed === 'boolean' &&
  isPlainDecimal(reply.balanceAfter)

export class Profile {
  /** Told after a profile was read from the server and taken. */
  readonly wasRead = new Emitter()
  private vanityPurchases = 0

  constructor(
    private readonly core: SessionCore,
    private readonly wallets: Wallets,
  ) {}

  /** Changes the signed-in user's fields here and on the device; reads that are under way no longer count. */
  change(fields: Partial<UserProfile>) {
    const { core } = this
    const { user } = core.published
    core.profileWrites++
    if (user && String(user.id) === core.userId) core.publish({ user: { ...user, ...fields } })
    core.updateSnapshot(snapshot => ({ ...snapshot, user: { ...snapshot.user, ...fields } }))
  }

  private keepUserNo(userNo: unknown) {
    const { core } = this
    if (!core.held || typeof userNo !== 'string' || core.held.userNo === userNo) return
    core.held = { ...core.held, userNo }
    core.services.storage.saveSession(core.held).catch((failure: unknown) => {
      apiLog('session-number-save-failed', { error: failureForLog(failure) })
    })
  }

  refresh = async (force = false): Promise<ProfileReply> => {
    const { core } = this
    const { profileWrites, epoch } = core
    const { clock } = core.services.device
    const askedAt = clock.monotonic()
    const reply = readSnapshot(await guarded(core, ACCOUNT, () => core.services.client.commands.getUserProfile(force)))
    if (String(reply.user.id) !== core.userId) throw new OtherAccountError()
    applyTeamCounts(core, reply.teamCounts, epoch)
    const serverTime = serverTimeOf(reply)
    if (serverTime) {
      const told = startServerClock(serverTime, clock)
      const wayMs = clock.monotonic() - askedAt
      core.publish({ serverClock: betterServerClock(core.published.serverClock, told, clock, wayMs) })
    }
    if (profileWrites !== core.profileWrites) {
      const { snapshot } = core
      if (String(snapshot?.user.id) !== core.userId || !snapshot) throw sessionChanged('用户资料已更新，请重新刷新')
      return { user: snapshot.user, referral: snapshot.referral }
    }
    const { user, referral = core.snapshot?.referral } = reply
    core.publish({
      user,
      inviteShare: readInviteShareInfo(reply),
      referral: reply.referral ?? core.published.referral,
    })
    this.keepUserNo(user.userNo)
    core.updateSnapshot(snapshot => ({ ...snapshot, user, referral }))
    this.wasRead.emit()
    return reply
  }

  uploadAvatar = async (file: UploadFile) => {
    const { core } = this
    const upload = () => core.services.api.uploadAvatar(core.held?.accessToken ?? '', file)
    const reply = await guarded(core, { needs: 'account', changed: REOPEN_PAGE }, upload)
    this.change({ avatarUrl: reply.avatarUrl })
    core.refreshLifestyle()
    return reply
  }

  purchaseVanityNumber = async (order: VanityOrder): Promise<VanityPurchaseReceipt> => {
    const { core, wallets } = this
    const { walletWrites } = core
    const purchase = ++this.vanityPurchases
    const receipt = await guarded(core, ACCOUNT, () => core.services.client.commands.purchaseVanityNumber(order))
    if (!isReceiptOf(order, receipt)) throw new BackendError('购买结果暂无法确认，请重试当前订单', 'PROTOCOL_ERROR')
    if (purchase !== this.vanityPurchases) return receipt
    const userNo = receipt.currentUserNo
    this.change({ userNo, inviteCode: userNo })
    this.keepUserNo(userNo)
    // A replayed receipt tells the balance of its own time; the refresh below brings today's.
    if (receipt.replayed || walletWrites !== core.walletWrites) core.walletWrites++
    else wallets.applyGems(receipt.balanceAfter)
    for (const refresh of [this.refresh, wallets.refresh]) {
      refresh(true).catch((failure: unknown) => {
        apiLog('vanity-purchase-sync-failed', { code: failure instanceof BackendError ? failure.code : 'UNKNOWN' })
      })
    }
    return receipt
  }
}
