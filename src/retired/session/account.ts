import { Runs } from '#/core/async/Runs'
import type { Methods } from '#/core/backend/commands/table'
import { BackendError, NotSentError } from '#/core/backend/errors'
import { lineFailures } from '#/core/backend/realtime/lineFailures'
import { isRecord } from '#/core/read/fields'
import { ACCOUNT, guarded } from '#/core/session/life/guarded'
import type { SessionCore } from '#/core/session/life/SessionCore'
import type { Profile } from '#/core/session/profile/Profile'
import { refreshIdentity } from '#/core/session/profile/verifyFaceIdentity'
import { sessionChanged } from '#/core/session/sessionErrors'
import { mergeWalletSnapshots } from '#/core/session/wallets/walletVersions'
import type { Wallets } from '#/core/session/wallets/Wallets'

import type { CLOSED_COMMANDS } from './commands'

const textOf = (value: unknown) => (typeof value === 'string' ? value : null)

/** Who the user is, who invited them, and how others reach them. */
export const accountOperations = (
  core: SessionCore,
  wallets: Wallets,
  profile: Profile,
  commands: Methods<typeof CLOSED_COMMANDS>,
) => {
  const { client } = core.services
  const { getAssetRecords, getVanityNumbers } = client.commands
  const walletReads = new Runs()

  const getParent = async () => {
    const reply = await core.mark().still(client.commands.getParent())
    return isRecord(reply) ? reply.parent : undefined
  }

  return {
    getAssetRecords,
    getParent,
    getIdentityInfo: () => refreshIdentity(core),
    getVanityNumbers: (...query: Parameters<typeof getVanityNumbers>) =>
      guarded(core, ACCOUNT, () => getVanityNumbers(...query)),

    verifyIdentity: async (realName: string, cardNumber: string) => {
      const identity = await core.mark().still(client.commands.verifyIdentity(realName, cardNumber))
      if (!isRecord(identity)) throw new BackendError('认证结果待确认，请刷新后核对', 'RESULT_UNKNOWN')
      core.publish({ identityInfo: identity })
      profile.change({
        identityVerified: identity.verified === true,
        realNameMasked: textOf(identity.realName) ?? undefined,
        idNumberMasked: textOf(identity.cardNumber) ?? undefined,
      })
      return identity
    },

    getSocialInfo: async () => {
      const reply = await core.mark().still(commands.getSocialInfo())
      if (isRecord(reply)) core.publish({ socialInfo: { wx: textOf(reply.wx), qq: textOf(reply.qq) } })
      return reply
    },

    saveSocialInfo: async (wx: string | null, qq: string | null) => {
      const reply = await core.mark().still(commands.saveSocialInfo(wx, qq))
      core.publish({ socialInfo: { wx, qq } })
      profile.change({ wechat: wx, qq })
      return reply
    },

    bindInviter: async (inviteCode: string) => {
      await core.mark().still(client.commands.bindInviter(inviteCode))
      const [parent] = await Promise.all([getParent(), profile.refresh()])
      if (!parent) throw new BackendError('邀请人资料暂未同步，请稍后刷新', 'SERVER_BUSY')
      return parent
    },

    /** Balances for a round that is being played: only an answer that nothing has overtaken counts. */
    refreshVuzaWallets: async (stillWanted: () => boolean = () => true) => {
      const isReady = () => core.snapshot && core.published.connectionState === 'ready' && client.isReady()
      if (core.disposed || !isReady()) throw new NotSentError(lineFailures.notConnected)
      const mark = core.mark()
      const run = walletReads.start()
      const { walletWrites } = core
      const rows = await client.commands.getWallets(true)
      if (mark.stale || run.stale || !isReady() || walletWrites !== core.walletWrites || !stillWanted()) {
        throw sessionChanged('钱包状态已更新，请重新刷新')
      }
      const merged = mergeWalletSnapshots(core.published.wallets, wallets.readOwn(rows), true)
      wallets.write(merged)
      return merged
    },
  }
}
