import { decimalUnits } from '#/core/backend/gameDecimals'

import { flag, list, oneOf, type Read, record, type Rule, whole } from '../../contract/rules'
import {
  apiVersion,
  BXXZ_OPEN_QUOTAS,
  BXXZ_RULE_VERSION,
  bxxzReader,
  IDENTITY,
  isEqual,
  money,
  text,
} from './fieldRules'

const MULTIPLIERS = [
  ...['0.02', '0.05', '0.10', '0.15', '0.20', '0.25', '0.30', '0.40'],
  ...['0.50', '0.60', '0.75', '1.00', '1.20', '1.50', '2.50', '6.00'],
]

const FIELDS = {
  ...IDENTITY,
  autoSettleEnabled: oneOf(false),
  idleSeconds: oneOf(0),
  apiVersion,
  gameName: text,
  enabled: flag,
  minBet: money(2),
  maxBet: money(2),
  rtp: money(),
  quoteScale: whole(0, 24),
  betScale: whole(0, 8),
  lossCongBaoRate: money(8),
  ecologyBase: text,
  rankingEnabled: flag,
  rankingRewardsEnabled: ((value, at, row) => value !== undefined && flag(value, at, row)) as Rule<boolean>,
  multipliers: list(money(), 0, 100),
  ruleVersion: text,
  boxCount: whole(2, 100),
  stageCount: whole(1, 100),
  openQuotas: list(whole(1, 100), 0, 100),
  maxPayoutMultiplier: money(),
  finalChoiceEnabled: flag,
}

const fields = record(FIELDS, (config, at) => {
  const [lowest, highest] = [decimalUnits(config.minBet), decimalUnits(config.maxBet)]
  const isRate = decimalUnits(config.lossCongBaoRate) <= decimalUnits('1')
  const areBets = lowest >= decimalUnits('0.01') && highest <= decimalUnits('1000000') && highest >= lowest
  at.must(areBets && config.multipliers.length === config.boxCount && isRate, 'config amounts')
  at.must(config.betScale === 2 && isEqual(config.rtp, '0.97') && config.ecologyBase === 'NET_LOSS', 'config rules')
})

/** Whether this client could play by the rules; others are read all the same. */
const isSupported = (config: Read<typeof fields>) =>
  config.ruleVersion === BXXZ_RULE_VERSION &&
  config.boxCount === 16 &&
  config.stageCount === 6 &&
  config.openQuotas.join() === BXXZ_OPEN_QUOTAS.join() &&
  config.finalChoiceEnabled &&
  isEqual(config.maxPayoutMultiplier, '6') &&
  config.multipliers.every((multiplier, index) => isEqual(multiplier, MULTIPLIERS[index] ?? '0'))

export const config: Rule<Read<typeof fields> & { supportedRules: boolean }> = (value, at, row) => {
  const read = fields(value, at, row)
  return { ...read, supportedRules: isSupported(read) }
}

export type BxxzConfig = Read<typeof config>
export const parseBxxzConfig = bxxzReader('config', config)
