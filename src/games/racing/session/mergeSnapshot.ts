import type { DfjcMe, DfjcPublicState, DfjcSnapshot } from '../protocol/state'

type Held = DfjcPublicState | null

export const roundIdOf = (state: Held) => state?.round?.roundId ?? null

const revisionOf = ({ round }: DfjcPublicState) => round?.revision ?? 0

/** Whether the first of two states of one round is the newer one. */
export const isNewer = (state: DfjcPublicState, than: DfjcPublicState) => {
  const ahead = revisionOf(state) - revisionOf(than)
  return ahead > 0 || (ahead === 0 && state.serverTime > than.serverTime)
}

const newerMe = (held: DfjcMe, reply: DfjcMe) => {
  const losesSettlement = held.settlement !== null && reply.settlement === null
  return held.privateRevision > reply.privateRevision || losesSettlement ? held : reply
}

/**
 * Lays a reply over what is held. Replies overtake one another, and the race and the player's part of it change apart, so
 * each part stays when it is newer. Null when the whole reply belongs to a race that is past.
 */
export const mergeSnapshot = (
  held: DfjcSnapshot | null,
  reply: DfjcSnapshot,
  retired: (roundId: string) => boolean,
) => {
  if (!held) return { snapshot: reply, isReplyNewer: true, isOtherRound: false }
  const roundId = roundIdOf(reply)
  if (roundIdOf(held) !== roundId) {
    const isPast = reply.serverTime < held.serverTime || (roundId !== null && retired(roundId))
    return isPast ? null : { snapshot: reply, isReplyNewer: true, isOtherRound: true }
  }
  const isReplyNewer = !isNewer(held, reply)
  const snapshot = { ...(isReplyNewer ? reply : held), me: newerMe(held.me, reply.me) }
  return { snapshot, isReplyNewer, isOtherRound: false }
}
