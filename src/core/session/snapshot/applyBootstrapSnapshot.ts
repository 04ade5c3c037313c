import type { SessionCore } from '../life/SessionCore'
import { applyTeamCounts } from '../profile/applyTeamCounts'
import { readInviteShareInfo } from '../profile/inviteShare'
import { OtherAccountError } from '../sessionErrors'
import type { BootstrapSnapshot } from '../types'
import { mergeSnapshots, normalizeBootstrapSnapshot } from './normalize'
import { publishedFields } from './publishedFields'

/** Fills the user's shared state at once, from the server or from the device's copy. */
export const applyBootstrapSnapshot = (
  core: SessionCore,
  received: BootstrapSnapshot,
  from: 'server' | 'device',
): BootstrapSnapshot => {
  if (core.userId !== null && core.userId !== String(received.user.id)) throw new OtherAccountError()
  applyTeamCounts(core, received.teamCounts, core.epoch)
  const teamCounts = core.published.teamCounts ?? received.teamCounts
  const snapshot = mergeSnapshots(core.snapshot, { ...normalizeBootstrapSnapshot(received), teamCounts })
  core.snapshot = snapshot
  core.profileWrites++
  core.walletWrites++
  core.publish({
    ...publishedFields(snapshot, core.services.device.clock),
    ...(from === 'server' && { inviteShare: readInviteShareInfo(received) }),
  })
  return snapshot
}

/** The product list of the cong veins, when a configuration carries one; an empty list counts. */
export const congVeinProducts = (config: { data?: unknown } | null | undefined) =>
  Array.isArray(config?.data) ? { congVeinProducts: config.data as unknown[] } : null
