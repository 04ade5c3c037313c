import type { SessionCore } from '../life/SessionCore'
import { applyTeamCounts } from '../profile/applyTeamCounts'
import { readInviteShareInfo } from '../profile/inviteShare'
import { OtherAccountError } from '../sessionErrors'
import type { BootstrapSnapshot } from '../types'
import { mergeSnapshots, normalizeBootstrapSnapshot } from './normalize'
import { publishedFields } from './publishedFields'
import { betterServerClock } from './serverClock'

/** Fills the user's shared state at once, from the server or from the device's copy. */
export const applyBootstrapSnapshot = (
  core: SessionCore,
  received: BootstrapSnapshot,
  from: 'server' | 'device',
  /** How long it was on its way, at most. */
  wayMs = 0,
): BootstrapSnapshot => {
  if (core.userId !== null && core.userId !== String(received.user.id)) throw new OtherAccountError()
  applyTeamCounts(core, received.teamCounts, core.epoch)
  const teamCounts = core.published.teamCounts ?? received.teamCounts
  const snapshot = mergeSnapshots(core.snapshot, { ...normalizeBootstrapSnapshot(received), teamCounts })
  core.snapshot = snapshot
  core.profileWrites++
  core.walletWrites++
  const { clock } = core.services.device
  const fields = publishedFields(snapshot, clock)
  const { serverClock: told } = fields
  core.publish({
    ...fields,
    ...(told && { serverClock: betterServerClock(core.published.serverClock, told, clock, wayMs) }),
    ...(from === 'server' && { inviteShare: readInviteShareInfo(received) }),
  })
  return snapshot
}

/** The product list of the cong veins, when a configuration carries one; an empty list counts. */
export const congVeinProducts = (config: { data?: unknown } | null | undefined) =>
  Array.isArray(config?.data) ? { congVeinProducts: config.data as unknown[] } : null
