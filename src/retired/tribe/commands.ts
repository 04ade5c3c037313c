/*
 * Pairs each tribe and market request with the reader that checks its reply. Paging arguments get
 * their defaults here, and the bonfire history, ledger and market queries are also checked, so a
 * bad one throws INVALID_ARGUMENT instead of going out. Page and action requests take their
 * command code from tables kept in pages.ts and actions.ts.
 */
import { type Command, read, request } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { isWhole } from '#/core/read/fields'

import { readBy } from '../contract/readBy'
import { contract, each, record } from '../contract/rules'
import { TRIBE_ACTION_COMMANDS } from './actions'
import { shortDecimal, TRIBE_ASSETS, type TribeAssetCode } from './fieldRules'
import {
  parseTribeBonfireHistory,
  parseTribeFriends,
  parseTribeLedger,
  parseTribeMarketListings,
  parseTribeMarketTrades,
  parseTribeMyListings,
  parseTribeRecords,
} from './lists'
import type { TribeOperation } from './operation'
import { parseTribePage, TRIBE_PAGE_COMMANDS, type TribePage, type TribePageKind } from './pages'
import { parseTribeReceipt, type TribeReceipt } from './receipts'

interface Page {
  offset?: number
  limit?: number
}

const page = (offset = 0, limit = 20) => ({ offset, limit })
const friendsPage = (type: 1 | 2, offset = 0, limit = 20) => ({ type, offset, limit })

/**
 * Takes the error text first and returns the function that builds the page. Limits of 1 and 100
 * pass, 0 and 101 are refused.
 */
const checkedPage =
  (refusal: string) =>
  (offset = 0, limit = 20) => {
    if (!isWhole(offset) || !isWhole(limit, 1, 100)) throw new BackendError(refusal, 'INVALID_ARGUMENT')
    return { offset, limit }
  }

/**
 * Missing properties arrive as undefined, which lets the defaults of checkedPage apply.
 */
const historyPage = ({ offset, limit }: Page = {}) => checkedPage('篝火历史分页条件无效')(offset, limit)

const LEDGER_REFUSAL = '资产明细筛选条件无效'
const ledgerQuery = ({ assetCode, offset, limit }: Page & { assetCode?: string } = {}) => {
  const checked = checkedPage(LEDGER_REFUSAL)(offset, limit)
  // The cast proves nothing; the includes test below does. "hide" is accepted and sent as "HIDE".
  const asset = assetCode?.toUpperCase() as TribeAssetCode | undefined
  // Without a filter the key is left out altogether.
  if (asset === undefined) return checked
  if (!TRIBE_ASSETS.includes(asset)) throw new BackendError(LEDGER_REFUSAL, 'INVALID_ARGUMENT')
  return { ...checked, assetCode: asset }
}

/**
 * Sends the fields listed for the action and drops whatever else the operation holds. BUY gives
 * requestId, configVersion, quantity, unitPrice and listingId, while CANCEL gives requestId and
 * listingId even if a configVersion was recorded.
 */
const operationData = ({ action, requestId, configVersion, ...operation }: TribeOperation) => ({
  requestId,
  ...(configVersion !== undefined && action !== 'CANCEL' && { configVersion }),
  ...Object.fromEntries(TRIBE_ACTION_COMMANDS[action].fields.map(name => [name, operation[name]])),
})

const ALTAR = ['available', 'todayIn', 'todayOut', 'fireAvailable', 'todayFireIn', 'todayFireOut'] as const
/**
 * The six altar amounts share one rule, so a single one that is missing or has more than eight
 * decimals fails the whole reply.
 */
const readAltar = contract({
  error: () => new BackendError('祭坛数据暂时无法读取，请重新加载', 'PROTOCOL_ERROR'),
})('altar', record(each(ALTAR, shortDecimal)))

/**
 * The kind that was asked for also picks how the reply is parsed, since a reply is not trusted to
 * name its own shape.
 */
const getTribePage: Command<[kind: TribePageKind], TribePage> = {
  send: (channel, kind) => channel.request(TRIBE_PAGE_COMMANDS[kind], {}),
  reader: (reply, kind) => parseTribePage(kind, reply),
}

/**
 * Code and fields come from the same table entry, so they can't belong to different actions.
 */
const executeTribeOperation: Command<[operation: TribeOperation], TribeReceipt> = {
  send: (channel, operation) => channel.request(TRIBE_ACTION_COMMANDS[operation.action].code, operationData(operation)),
  reader: parseTribeReceipt,
}

export const TRIBE_COMMANDS = {
  getTribePage,
  executeTribeOperation,
  getTribeFriends: readBy(parseTribeFriends, request('100065', friendsPage)),
  getTribeRecords: readBy(parseTribeRecords, request('100066', page)),
  getTribeLedger: readBy(parseTribeLedger, request('100075', ledgerQuery)),
  getTribeBonfireHistory: readBy(parseTribeBonfireHistory, request('100076', historyPage)),
  getTribeMarketListings: readBy(parseTribeMarketListings, request('100077', checkedPage('挂单分页条件无效'))),
  getTribeMyListings: readBy(parseTribeMyListings, request('100078', checkedPage('挂单分页条件无效'))),
  getTribeMarketTrades: readBy(parseTribeMarketTrades, request('100079', checkedPage('成交记录分页条件无效'))),
  getTribeAltarOverview: readBy(readAltar, read('100047')),
}
