/*
 * Turns the error code and data of a refused tribe action into text for the user, with a hint
 * where to go next. tribeFailure looks up data.reason in REASONS and accepts the entry only when
 * the error code is the one listed beside it. The journal runs a stored rejection through the same
 * lookup when it is read back, so removing a reason or changing its code also drops the detail
 * from entries saved earlier, though the entries themselves stay readable.
 */
import { isRecord } from '#/core/read/fields'

import { TRIBE_ASSETS, type TribeAssetCode } from './fieldRules'

/** Where the user can put it right. */
type Recovery = 'refresh' | 'totem' | 'orders' | 'cards' | 'identity' | 'ledger'

/**
 * The names reason, assetCode and poolCode are those read from the server's data, which lets a
 * stored failure be passed to tribeFailure again as if it had just arrived. Renaming one here
 * without the lookup would lose it on the next read.
 */
export interface TribeFailure {
  reason: string
  recovery?: Recovery
  assetCode?: TribeAssetCode
  poolCode?: 'TRIBE'
}

/** A reason counts only under its own error code. */
const REASONS: Readonly<Record<string, readonly [code: string, message: string, recovery?: Recovery]>> = {
  USER_BALANCE_INSUFFICIENT: ['INSUFFICIENT_BALANCE', '余额不足，请调整数量', 'refresh'],
  POOL_BALANCE_INSUFFICIENT: ['INSUFFICIENT_BALANCE', '部落池余额不足，请稍后再试', 'refresh'],
  POOL_FIRE_INSUFFICIENT: ['INSUFFICIENT_BALANCE', '库存不足，请减少数量或前往交易行', 'refresh'],
  CONFIG_CHANGED: ['CONFLICT', '配置已更新，请重新确认', 'refresh'],
  TOTEM_REQUIRED: ['CONFLICT', '请先升级图腾', 'totem'],
  NOTHING_TO_CLAIM: ['CONFLICT', '暂无可领取收益', 'refresh'],
  CARD_NOT_PICKED_UP: ['CONFLICT', '请先完成订单提货', 'orders'],
  CARD_ORDER_REQUIRED: ['CONFLICT', '缺少提货订单，请联系店长', 'orders'],
  LISTING_NOT_FOUND: ['NOT_FOUND', '挂单不存在，请重新选择', 'refresh'],
  LISTING_CLOSED: ['CONFLICT', '挂单已售完或取消', 'refresh'],
  LISTING_LIMIT: ['CONFLICT', '在售挂单数量已达上限，请先处理已有挂单', 'refresh'],
  LISTING_QUANTITY_INSUFFICIENT: ['CONFLICT', '余量不足，请调整数量', 'refresh'],
  PRICE_CHANGED: ['CONFLICT', '价格已变化，请重新选择', 'refresh'],
  OPEN_MARKET_LISTINGS: ['CONFLICT', '请先撤回全部在售挂单，再注销账号', 'refresh'],
  NOT_LISTING_OWNER: ['FORBIDDEN', '只能撤回自己的挂单，请刷新列表', 'refresh'],
  INVALID_LISTING_ID: ['INVALID_ARGUMENT', '挂单编号无效，请刷新后重新选择', 'refresh'],
  INVALID_QUANTITY: ['INVALID_ARGUMENT', '数量需大于 0、最多 8 位小数且不超过 10 亿'],
  INVALID_PRICE: ['INVALID_ARGUMENT', '单价需大于 0、最多 2 位小数且不超过 10 亿'],
  UNEXPECTED_FIELD: ['INVALID_ARGUMENT', '交易参数不正确，请重新进入页面后确认', 'refresh'],
  PRICE_OUT_OF_RANGE: ['INVALID_ARGUMENT', '单价不在当前允许范围，请刷新后重新确认', 'refresh'],
  SELF_PURCHASE: ['INVALID_ARGUMENT', '不能购买自己的挂单，请选择其他挂单', 'refresh'],
  CARD_ALREADY_USED: ['CONFLICT', '此卡已使用，请查看卡片', 'cards'],
  CARD_PRODUCT_DISABLED: ['CONFLICT', '篝火卡暂不能激活', 'refresh'],
  ACTIVATION_LIMIT_REACHED: ['CONFLICT', '已达激活上限，请等待卡片到期', 'refresh'],
  CARD_STATE_CHANGED: ['CONFLICT', '卡片状态已变化，请重新选择', 'cards'],
  WALLET_STATE_CHANGED: ['CONFLICT', '钱包状态已变化，请刷新余额后重新确认', 'refresh'],
  TRIBE_DISABLED: ['FORBIDDEN', '部落操作暂时关闭，仍可查看资产和记录', 'refresh'],
  EXCHANGE_DISABLED: ['FORBIDDEN', '交易厅兑换暂时关闭，仍可查看资产和记录', 'refresh'],
  REAL_NAME_REQUIRED: ['FORBIDDEN', '请先完成实名认证', 'identity'],
  ACCOUNT_UNAVAILABLE: ['FORBIDDEN', '当前账号暂时不能参与部落，请联系客服核对'],
  WORKSHOP_MAX_LEVEL: ['INVALID_ARGUMENT', '工坊已满级', 'refresh'],
  TOTEM_MAX_LEVEL: ['INVALID_ARGUMENT', '图腾已满级', 'refresh'],
  INVALID_AMOUNT: ['INVALID_ARGUMENT', '数量无效，请修改为大于 0、最多 8 位小数且不超过 10 亿的数字'],
  AMOUNT_TOO_SMALL: ['INVALID_ARGUMENT', '数量过小，无法形成有效到账，请调整数量后再确认'],
  INVALID_CARD_ID: ['INVALID_ARGUMENT', '卡片编号无效，请重新读取本人篝火卡', 'cards'],
  CARD_NOT_OWNED_OR_WRONG_TYPE: ['INVALID_ARGUMENT', '此卡不属于当前账号或不是篝火卡，请重新选择', 'cards'],
  INVALID_REQUEST_ID: ['INVALID_ARGUMENT', '操作编号无效，请重新进入页面后确认', 'refresh'],
  INVALID_ASSET: ['INVALID_ARGUMENT', '当前资产不支持此操作，请重新进入页面', 'refresh'],
  REQUEST_ID_REUSED: [
    'DUPLICATE_BUSINESS',
    '原请求编号已被处理或占用，请核对资产明细并联系客服；请勿重复发起交易',
    'ledger',
  ],
  RECEIPT_UNAVAILABLE: [
    'DUPLICATE_BUSINESS',
    '原操作回执暂时无法取得，请保留原请求并核对资产明细，不要重复交易',
    'ledger',
  ],
}

const ASSET_NAMES: Record<TribeAssetCode, string> = {
  GEM: '宝石',
  FIRE_CRYSTAL: '火晶',
  HIDE: '兽皮',
  TRIBE_POINT: '积分',
}

/** What the server said about a refused action, or null when it gave no reason that is known for the code. */
export const tribeFailure = (code: unknown, data: unknown): { failure: TribeFailure; message: string } | null => {
  // The own-property test matters because the reason comes from outside: "constructor" would
  // otherwise find something inherited. On null the caller has to supply its own message.
  if (!isRecord(data) || typeof data.reason !== 'string' || !Object.hasOwn(REASONS, data.reason)) return null
  const { reason, poolCode } = data
  // The fallback to an empty list satisfies the index type, as the test above has already found
  // the entry. A reason such as INVALID_QUANTITY has no third element, which leaves recovery
  // undefined.
  const [expected, text, recovery] = REASONS[reason] ?? []
  // LISTING_CLOSED under CONFLICT gives its message, but under NOT_FOUND it gives null.
  if (code !== expected || text === undefined) return null
  // Returning the list's own member gives the value its type without a cast. An unknown asset
  // becomes undefined and is left out, and the reason still counts.
  const assetCode = TRIBE_ASSETS.find(asset => asset === data.assetCode)
  // A short balance of HIDE reads "兽皮不足", and without a known asset the general text stays.
  // POOL_BALANCE_INSUFFICIENT keeps its general text even when an asset is named, because it isn't
  // the user's balance that falls short.
  const isOwnBalance = reason === 'USER_BALANCE_INSUFFICIENT' && assetCode
  // Spreading undefined or false adds nothing, so details that don't apply are absent keys and not
  // undefined values.
  return {
    failure: {
      reason,
      ...(recovery && { recovery }),
      ...(assetCode && { assetCode }),
      ...(poolCode === 'TRIBE' && { poolCode }),
    },
    message: isOwnBalance ? `${ASSET_NAMES[assetCode]}不足` : text,
  }
}
