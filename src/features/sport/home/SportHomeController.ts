/*
 * Runs activation, reward claim, upgrade, step sync and refresh for the sport tab and holds the
 * state of its dialogs. An operation checks its flags, calls an action from the newest render, and
 * turns the reply or failure into the text of a dialog. A failure coded RESULT_UNKNOWN leaves the
 * operation unconfirmed, which blocks a repeat until an update brings a home that settles it. The
 * view must therefore pass each new home to the update method; without that, an unconfirmed result
 * would stay open.
 */
import { Store } from '#/core/async/Store'
import { errorCode, failureText } from '#/core/journal/codedError'
import { isRecord } from '#/core/read/fields'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { haptics } from '#/platform/haptics'

import { canClaim, sportFigures, type SportHomeState } from './sportHome'

/** What the sport tab does for its view; each operation fails with an error whose message the user reads. */
export interface SportActions {
  onActivate: (code: string) => Promise<unknown>
  onClaimReward: () => Promise<unknown>
  onUpgrade: () => Promise<unknown>
  /**
   * The argument tells whether the phone's step counter may be tried; it is true only for an
   * active home that allows it.
   */
  onSyncSteps: (counter: boolean) => Promise<void>
  onRefresh: () => Promise<void>
}

type SportDialog = 'activate' | 'upgrade' | 'rules' | 'steps' | 'feedback' | 'success'

export interface SportScreenState {
  /** Stays while the dialog fades out. */
  dialog: SportDialog
  /**
   * Kept apart from the dialog name, so closing does not lose which dialog was last shown.
   */
  isOpen: boolean
  code: string
  activating: boolean
  activationError: string
  activationUnconfirmed: boolean
  claiming: boolean
  claimError: string
  claimUnconfirmed: boolean
  upgrading: boolean
  upgradeError: string
  upgradeUnconfirmed: boolean
  /** A step sync or a refresh that the user asked for. */
  refreshing: boolean
  feedback: string
  success: string
}

const initial: SportScreenState = {
  dialog: 'activate',
  isOpen: false,
  code: '',
  activating: false,
  activationError: '',
  activationUnconfirmed: false,
  claiming: false,
  claimError: '',
  claimUnconfirmed: false,
  upgrading: false,
  upgradeError: '',
  upgradeUnconfirmed: false,
  refreshing: false,
  feedback: '',
  success: '',
}

const ACTIVATION_CODE = /^[A-Z0-9]{32}$/

const normalCode = (text: string) => text.trim().toUpperCase()

/**
 * Tests the normalised text, the same form that is sent, so lower case and outer spaces pass while
 * a space inside fails.
 */
export const isActivationCode = (text: string) => ACTIVATION_CODE.test(normalCode(text))

const isUnknown = (failure: unknown) => errorCode(failure) === 'RESULT_UNKNOWN'

/** A field of a reply as text, none when the reply does not tell it. */
const told = (reply: unknown, name: string) => {
  // A zero is a told value and becomes '0'; only null, undefined and empty text count as missing.
  const value = isRecord(reply) ? reply[name] : null
  return value == null || value === '' ? null : String(value)
}

/**
 * Dialogs, inputs and operations under way of the sport tab. A flag that says that an operation runs is also its lock:
 * it is set before the first wait, so a double tap starts it once.
 */
export class SportHomeController extends Store<SportScreenState> {
  /**
   * The business day of the last failed claim and the read time of the home known then; a later
   * home is compared with both.
   */
  private claimedOn: { businessDate: string; readAt: unknown } | null = null
  /**
   * The level before the last upgrade; a home above it proves that the upgrade took place.
   */
  private upgradedFrom: number | null = null

  constructor(
    private home: SportHomeState,
    private actions: SportActions,
  ) {
    super(initial)
  }

  /** Takes what the newest render knows; a newer home settles what was unconfirmed. */
  update = (home: SportHomeState, actions: SportActions) => {
    this.home = home
    this.actions = actions
    // An inactive home settles nothing, so an unconfirmed activation keeps its card and code. Any
    // active home, in turn, proves the activation.
    if (home.status === 'inactive') return
    const { activationUnconfirmed, claimUnconfirmed, upgradeUnconfirmed } = this.state
    if (activationUnconfirmed) {
      this.set({ activationUnconfirmed: false, activationError: '', code: '' })
      this.hide('activate')
    }
    if (claimUnconfirmed && this.claimedOn) {
      const { businessDate, readAt } = this.claimedOn
      // A home read after the claim tells whether it happened; the service refuses a second claim of the day.
      if (home.rewardClaimed || home.businessDate !== businessDate || home.readAt !== readAt) {
        const reward = home.claimedReward ?? home.dailyReward
        // The claim counts only for its own day. If it was made on 2026-03-02 and the home now
        // shows 2026-03-03, the question closes without feedback, even if that later day is
        // claimed.
        const isClaimed = home.rewardClaimed && home.businessDate === businessDate
        this.set({ claimUnconfirmed: false, claimError: '', feedback: isClaimed ? `已领取 ${reward} 股权` : '' })
      }
    }
    // Started at level 7, a home at 7 leaves the result open and one at 8 closes the card.
    if (upgradeUnconfirmed && this.upgradedFrom !== null && home.level > this.upgradedFrom) {
      this.set({ upgradeUnconfirmed: false, upgradeError: '' })
      this.hide('upgrade')
    }
  }

  open = (dialog: SportDialog) => {
    // Drops the outcome of an earlier operation before a new one begins.
    if (dialog === 'activate' || dialog === 'upgrade') this.set({ feedback: '' })
    this.set({ dialog, isOpen: true })
  }

  /** An activation or upgrade under way keeps its card, so that its outcome is seen. */
  close = () => {
    const { activating, upgrading, activationUnconfirmed, upgradeUnconfirmed } = this.state
    if (activating || upgrading) return
    // What belongs to an unconfirmed operation survives closing, so that its card still has the
    // code or message when opened again.
    this.set({
      isOpen: false,
      ...(!activationUnconfirmed && { code: '', activationError: '' }),
      ...(!upgradeUnconfirmed && { upgradeError: '' }),
    })
  }

  enterCode = (code: string) => this.set({ code, activationError: '' })

  activate = async () => {
    const { activating, activationUnconfirmed, code } = this.state
    if (activating || activationUnconfirmed) return
    if (!isActivationCode(code)) {
      this.set({ activationError: '请输入 32 位字母或数字组成的激活码' })
      return
    }
    this.set({ activating: true, activationError: '' })
    try {
      await this.actions.onActivate(normalCode(code))
      haptics.success()
      // The flag must fall before the close, which returns early while an activation runs and
      // would leave the used code in the state. The feedback then opens the dialog again with its
      // own face.
      this.set({ activating: false })
      this.close()
      this.showFeedback('伙伴已激活，完成每日步数即可领取股权')
    } catch (failure) {
      this.set({
        activating: false,
        activationError: failureText(failure, '激活失败，请稍后重试'),
        activationUnconfirmed: isUnknown(failure),
      })
    }
  }

  claimReward = async () => {
    // Holds on to the home at the start, since an update may replace it during the wait.
    const { home } = this
    const { claiming, claimUnconfirmed } = this.state
    if (claiming || home.status === 'inactive' || !canClaim(home, claimUnconfirmed)) return
    this.set({ claiming: true, claimError: '' })
    try {
      const reward = told(await this.actions.onClaimReward(), 'reward')
      haptics.success()
      this.showFeedback(reward ? `已领取 ${reward} 股权` : '领取成功，到账金额请查看领取记录')
    } catch (failure) {
      // Takes the newest home for the read time but the first one for the day. If a home arrived
      // during the wait, it may have been read before the claim was booked, so only a read after
      // it may settle the result.
      const latest = this.home.status === 'active' ? this.home : home
      this.claimedOn = { businessDate: home.businessDate, readAt: latest.readAt }
      this.showFailure(failureText(failure, '领取失败，请稍后重试'))
      // Set after the day and read time are stored, because an update needs both to settle the
      // claim.
      this.set({ claimUnconfirmed: isUnknown(failure) })
    } finally {
      this.set({ claiming: false })
    }
  }

  upgrade = async () => {
    const { home } = this
    const { upgrading, upgradeUnconfirmed } = this.state
    // An unaffordable upgrade ends here without a message; the card has already disabled its
    // button.
    if (upgrading || upgradeUnconfirmed || home.status === 'inactive' || !sportFigures(home).affordable) return
    // Stored before the wait, so that an update has a level to compare with as soon as the result
    // is left open.
    this.upgradedFrom = home.level
    // The trade-password panel has the screen from here on.
    this.set({ upgrading: true, upgradeError: '', isOpen: false })
    try {
      const reply = await this.actions.onUpgrade()
      // Both figures are needed for the detailed message; if either is missing, the general one
      // sends the user to the updated home.
      const [level, cost] = [told(reply, 'level'), told(reply, 'cost')]
      const success =
        level && cost ? `伙伴已升至 Lv.${level}\n消耗 ${cost} 股权` : '升级成功，请以更新后的人物等级与可用股权为准'
      haptics.success()
      this.set({ success, dialog: 'success', isOpen: true })
    } catch (failure) {
      // Cancelling is no failure: the card stays closed and no error is set. The finally block
      // still runs and releases the lock.
      if (isTradePasswordCancelled(failure)) return
      this.set({
        dialog: 'upgrade',
        isOpen: true,
        upgradeError: failureText(failure, '暂时无法确认升级结果，请刷新后查看等级'),
        upgradeUnconfirmed: isUnknown(failure),
      })
    } finally {
      this.set({ upgrading: false })
    }
  }

  syncSteps = () =>
    this.refreshing(
      () => {
        // Removes an old claim error first, so that a sync that succeeds does not leave it
        // standing.
        this.set({ claimError: '' })
        return this.actions.onSyncSteps(this.home.status === 'active' && this.home.canTryCounter)
      },
      failure => this.showFailure(failureText(failure, '步数暂未同步，请稍后重试')),
    )

  refreshHome = () =>
    this.refreshing(this.actions.onRefresh, failure => {
      // The message goes to the field that the waiting card shows. The unconfirmed flag stays set,
      // since a failed refresh proves nothing about the operation.
      const message = failureText(failure, '暂时无法确认结果，请稍后再刷新')
      if (this.state.activationUnconfirmed) this.set({ activationError: message })
      else if (this.state.upgradeUnconfirmed) this.set({ upgradeError: message })
      else this.showFailure(message)
    })

  private async refreshing(run: () => Promise<void>, onFailure: (failure: unknown) => void) {
    // Step sync and home refresh share this lock: while one runs, a call for the other returns at
    // once and does nothing.
    if (this.state.refreshing) return
    this.set({ refreshing: true })
    try {
      await run()
    } catch (failure) {
      onFailure(failure)
    } finally {
      this.set({ refreshing: false })
    }
  }

  /**
   * Clears the error because the result card shows an error before feedback; an old one would hide
   * the success.
   */
  private showFeedback = (feedback: string) => this.set({ feedback, claimError: '', dialog: 'feedback', isOpen: true })

  private showFailure = (claimError: string) => this.set({ claimError, feedback: '', dialog: 'feedback', isOpen: true })

  private hide(dialog: SportDialog) {
    // Closes just the named dialog, so settling an upgrade in the background does not shut the
    // rules that the user is reading.
    if (this.state.dialog === dialog) this.set({ isOpen: false })
  }
}
