/*
 * Reads the reply to a tribe action into a receipt typed by that action. `receipt` looks at the
 * action first and hands the whole reply to the matching entry of `RECEIPTS`, which checks the
 * fields one by one and then, for claims and trades, against each other. Wallet versions need more
 * than their own field, so their rules also look into the raw balances. Amounts stay decimal
 * strings throughout and are compared by value.
 */
import { isRecord } from '#/core/read/fields'

import { each, flag, named, oneOf, optional, type Read, record, type Rule, together } from '../contract/rules'
import { isTribeAction, type TribeAction } from './actions'
import { compareTribeAmounts, isAboveZero, isTribeSum } from './amounts'
import {
  BALANCES,
  count,
  decimal,
  filled,
  positiveId,
  time,
  TRIBE_ASSETS,
  tribeReader,
  type TribeWalletVersions,
  walletVersions,
} from './fieldRules'

/**
 * This works on the raw reply, so it does not depend on `balances` having been checked. Balances
 * that are not an object give undefined.
 */
const besideBalances = ({ balances }: Record<string, unknown>) =>
  isRecord(balances) ? balances.walletVersions : undefined

/** Versions stand with the balances, beside them, or in both places, which must then agree. */
const agreedVersions: Rule<TribeWalletVersions | undefined> = (value, at, receipt) => {
  const within = optional(walletVersions)(besideBalances(receipt), at, receipt)
  const beside = optional(walletVersions)(value, at, receipt)
  // With versions in one place only there is nothing to compare; with none the result is
  // undefined.
  if (!within || !beside) return within ?? beside
  for (const asset of TRIBE_ASSETS) {
    const [one, other] = [within[asset], beside[asset]]
    // An asset named in one place only is not compared. `BigInt` makes '05' equal '5' and stays
    // exact for versions too long for a number.
    at.must(!one || !other || BigInt(one) === BigInt(other), `walletVersions.${asset}`)
  }
  // The order matters: for an asset in both places the text beside the balances is kept.
  return { ...within, ...beside }
}

const BASE = { requestId: filled, configVersion: count, balances: record(BALANCES), walletVersions: agreedVersions }

/**
 * Stricter than `agreedVersions`: the versions must stand within the balances and name both gems
 * and fire crystals. Versions beside the balances are ignored.
 */
const tradeVersions: Rule<TribeWalletVersions> = (_value, at, receipt) => {
  const versions = walletVersions(besideBalances(receipt), at, receipt)
  at.must(versions.GEM !== undefined && versions.FIRE_CRYSTAL !== undefined, 'market receipt')
  return versions
}

/**
 * A wrong asset or an unknown status is reported as 'market receipt'. Which of the three statuses
 * fits is decided for each action below.
 */
const TRADE = {
  walletVersions: tradeVersions,
  assetCode: named('market receipt', oneOf('FIRE_CRYSTAL')),
  status: named('market receipt', oneOf('ACTIVE', 'SOLD', 'CANCELLED')),
  requestId: filled,
  configVersion: count,
  balances: record({ gemBalance: decimal, fireBalance: decimal, fireFrozen: decimal }),
  listingId: positiveId,
  remainingQuantity: decimal,
  itemName: filled,
}

const EXCHANGE = { ...BASE, gemAmount: decimal, assetAmount: decimal, feeGem: decimal }
const FIRE = { ...EXCHANGE, assetCode: oneOf('FIRE_CRYSTAL') }
const HIDE = { ...EXCHANGE, assetCode: oneOf('HIDE') }

/**
 * CLAIM_HIDE takes these through `together`, so both may be absent; CLAIM_CAMP takes them through
 * `each` and needs both.
 */
const PARTS = ['claimedWorkshopHide', 'claimedContributionHide'] as const
const CLAIM = { ...BASE, claimedHide: decimal, hasMore: flag }

/**
 * Every `TribeAction` needs an entry here, since `TribeReceipt` and `receipt` index the table by
 * action. Each entry accepts only its own action, which lets that field tell the receipts apart.
 */
const RECEIPTS = {
  ACTIVATE: record({ ...BASE, action: oneOf('ACTIVATE'), cardId: filled, dailyFireRate: decimal, expiresAt: time }),
  TOTEM_UPGRADE: record({
    ...BASE,
    action: oneOf('TOTEM_UPGRADE'),
    totemLevel: count,
    spentFire: decimal,
    grantedPoints: decimal,
    workshopMaxLevel: count,
  }),
  WORKSHOP_UPGRADE: record({
    ...BASE,
    action: oneOf('WORKSHOP_UPGRADE'),
    workshopLevel: count,
    spentHide: decimal,
    grantedPoints: decimal,
    dailyHide: decimal,
  }),
  CLAIM_HIDE: record(
    { ...CLAIM, action: oneOf('CLAIM_HIDE'), ...together(PARTS, decimal) },
    ({ claimedHide, claimedWorkshopHide: workshop, claimedContributionHide: contribution }, at) =>
      at.must(!workshop || !contribution || isTribeSum(claimedHide, workshop, contribution), 'claimedHide'),
  ),
  CLAIM_CAMP: record(
    { ...CLAIM, action: oneOf('CLAIM_CAMP'), ...each(PARTS, decimal) },
    ({ claimedHide, hasMore, claimedWorkshopHide: workshop, claimedContributionHide: contribution }, at) => {
      at.must(isTribeSum(claimedHide, workshop, contribution), 'claimedHide')
      // With nothing from the workshop and the sum above holding, the whole claim is contribution.
      // It must be more than zero and leave nothing to claim.
      at.must(!isAboveZero(workshop) && isAboveZero(claimedHide) && !hasMore, 'camp claim')
    },
  ),
  BUY_FIRE: record({ ...FIRE, action: oneOf('BUY_FIRE') }),
  SELL_FIRE: record({ ...FIRE, action: oneOf('SELL_FIRE') }),
  BUY_HIDE: record({ ...HIDE, action: oneOf('BUY_HIDE') }),
  SELL_HIDE: record({ ...HIDE, action: oneOf('SELL_HIDE') }),
  LIST: record(
    { ...TRADE, action: oneOf('LIST'), quantity: decimal, unitPrice: decimal },
    ({ quantity, unitPrice, status, remainingQuantity }, at) => {
      at.must(isAboveZero(quantity) && isAboveZero(unitPrice), 'market amount')
      // A fresh listing has sold nothing yet. Comparing by value lets '3.0' remain of '3'.
      at.must(status === 'ACTIVE' && compareTribeAmounts(remainingQuantity, quantity) === 0, 'status')
    },
  ),
  BUY: record(
    {
      ...TRADE,
      action: oneOf('BUY'),
      quantity: decimal,
      unitPrice: decimal,
      feeGem: decimal,
      tradeId: positiveId,
      gemAmount: decimal,
    },
    ({ quantity, unitPrice, status, feeGem }, at) => {
      at.must(isAboveZero(quantity) && isAboveZero(unitPrice), 'market amount')
      // ACTIVE is allowed beside SOLD, as a purchase may leave part of the listing open. The fee
      // must be zero.
      at.must(status !== 'CANCELLED' && !isAboveZero(feeGem), 'market receipt')
    },
  ),
  CANCEL: record(
    { ...TRADE, action: oneOf('CANCEL'), returnedQuantity: decimal },
    ({ status, remainingQuantity }, at) => at.must(status === 'CANCELLED' && !isAboveZero(remainingQuantity), 'status'),
  ),
}

export type TribeReceipt = { [Action in TribeAction]: Read<(typeof RECEIPTS)[Action]> }[TribeAction]

const receipt: Rule<TribeReceipt> = (value, at, row) => {
  const action = isRecord(value) ? value.action : at.fail()
  // The action is checked before it is used as a key, so an unknown one such as 'UPGRADE' fails
  // under 'action' and never reaches the table.
  const read: Rule<TribeReceipt> = isTribeAction(action) ? RECEIPTS[action] : at.as('action').fail()
  return read(value, at, row)
}

export const parseTribeReceipt = tribeReader('receipt', receipt)
