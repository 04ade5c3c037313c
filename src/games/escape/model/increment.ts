/*
 * Merges single changes into the page that is already held, and says when a whole page has to be
 * fetched instead. An increment passes the checks of period and revision first, then its spectator
 * part is applied, and a stake is merged on top of that. States are copied, not changed in place,
 * so a caller can keep the old one.
 */
import { addAmount, compareAmount, subtractAmount } from '#/core/backend/gameDecimals'
import { applyAuthoritativeRoomOptions } from '#/games/kit/page/roomOptions'

import { sumOf, type VodPageState, type VodParticipant } from './page'
import {
  amountValue,
  asRecord,
  betAsset,
  countValue,
  isDigits,
  namelessPlayer,
  playerNameOf,
  revisionValue,
  stringValue,
  userIdOf,
  type LooseRecord,
  vodRoomIndex,
} from './readers'
import { roomKeys } from './rooms'

/** One change of the page: somebody's new total, or somebody who comes to watch or leaves. */
export type VodPageIncrement = LooseRecord

interface Merged {
  snapshot: VodPageState
  /** The page may have missed something: ask for a whole one. */
  needsRefresh: boolean
}

/**
 * Gives back the very same state when there is no id or the action is neither ADD nor REMOVE.
 */
const withSpectator = (state: VodPageState, increment: VodPageIncrement): VodPageState => {
  const action = stringValue(increment.spectatorAction).toUpperCase()
  const spectator = asRecord(increment.spectator)
  const id = userIdOf(spectator) || stringValue(increment.userId)
  if (!id || (action !== 'ADD' && action !== 'REMOVE')) return state
  const { spectators } = state
  if (action === 'REMOVE') return { ...state, spectators: spectators.filter(known => known.id !== id) }
  const added = { id, name: playerNameOf(spectator, stringValue(increment.name) || namelessPlayer(id)) }
  const isKnown = spectators.some(known => known.id === id)
  // A known spectator is replaced in place, so the order of the list holds and repeating an ADD
  // makes no duplicate.
  return {
    ...state,
    spectators: isKnown ? spectators.map(known => (known.id === id ? added : known)) : [...spectators, added],
  }
}

const notBelowZero = (amount: string) => (amount.startsWith('-') ? '0' : amount)

/** Moves a player's stake between the totals of the rooms. */
const movedPools = (pools: readonly string[], before: VodParticipant, after: VodParticipant) => {
  const next = [...pools]
  // Takes the old amount out before the new one goes in, because both may concern the same room: a
  // pool of 100 with a stake going from 30 to 50 becomes 70, then 120. An old amount larger than
  // the pool leaves 0.
  next[before.roomIndex] = notBelowZero(subtractAmount(next[before.roomIndex] ?? '0', before.amount))
  next[after.roomIndex] = addAmount(next[after.roomIndex] ?? '0', after.amount)
  return next
}

const mergeStake = (
  state: VodPageState,
  increment: VodPageIncrement,
  revision: string,
  hasGap: boolean,
  userId: string | undefined,
): Merged => {
  const id = stringValue(increment.userId)
  const room = vodRoomIndex(increment.roomId)
  // The revision is not taken over here, so the page does not claim to contain a stake it could
  // not place.
  if (!id || room === null) return { snapshot: state, needsRefresh: true }

  const before = state.participants.get(id)
  const name = stringValue(increment.name, before?.name ?? namelessPlayer(id))
  // The amount is the player's new total and replaces the earlier one; it is not added to it.
  const after = { id, name, roomIndex: room, amount: amountValue(increment.betAmount) }
  const next: VodPageState = { ...state, revision, participants: new Map(state.participants).set(id, after) }
  if (userId === id) {
    next.selectedRoom = room
    next.myAssetCode = betAsset(increment.assetCode) ?? state.myAssetCode
    // A stake can't be taken back, so a smaller total is an older one.
    if (compareAmount(after.amount, state.totalBet) > 0) next.totalBet = after.amount
  }

  const { roomCounts, pools, participantCount } = state
  const value = increment.betOptionsInfo
  const told = applyAuthoritativeRoomOptions({ value, counts: roomCounts, pools, roomKeys, formatAmount: amountValue })
  // Totals that come with the increment win over our own sums. They already include this stake, so
  // moving the pools as well would count it twice.
  if (told.applied) {
    const totals = { pools: told.pools, roomCounts: told.counts, participantCount: sumOf(told.counts) }
    return { snapshot: { ...next, ...totals }, needsRefresh: hasGap }
  }
  // A newcomer raises only the number of participants; the pools and room counts wait for the
  // whole page.
  if (!before) return { snapshot: { ...next, participantCount: participantCount + 1 }, needsRefresh: true }
  return { snapshot: { ...next, pools: movedPools(pools, before, after) }, needsRefresh: hasGap }
}

/** Asks for a whole page rather than guess; what is already known changes nothing. */
export const mergeVodIncrement = (state: VodPageState, increment: VodPageIncrement, userId?: string): Merged => {
  // An increment without a period is taken to belong to the current one.
  const period = stringValue(increment.periodsNum)
  if (period && period !== state.period) return { snapshot: state, needsRefresh: true }

  const isOrdered = increment.revision != null
  if (isOrdered && !isDigits(stringValue(increment.revision))) return { snapshot: state, needsRefresh: true }
  const revision = revisionValue(increment.revision, state.revision)
  // Revisions are digit texts compared as BigInt, so large ones lose no precision. From 41, a 42
  // is the next step, a 43 is merged but leaves a gap and asks for a refresh, and a 41 or lower is
  // already known.
  const step = BigInt(revision) - BigInt(state.revision)
  if (isOrdered && step <= 0n) return { snapshot: state, needsRefresh: false }
  const hasGap = step > 1n

  // Done for each type, so a stake can also take its player off the spectators in the same
  // increment.
  const watched = withSpectator(state, increment)
  const type = countValue(increment.type)
  if (type === 1) return mergeStake(watched, increment, revision, hasGap, userId)
  // An unknown type keeps the old revision, since what it meant has not been merged.
  if (type !== 2 && type !== 3) return { snapshot: watched, needsRefresh: true }
  const isClear = /^(add|remove)$/i.test(stringValue(increment.spectatorAction))
  return { snapshot: { ...watched, revision }, needsRefresh: hasGap || !isClear }
}
