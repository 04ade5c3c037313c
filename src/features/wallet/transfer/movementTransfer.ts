import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { codedError } from '#/core/journal/codedError'
import { fields, isRecord } from '#/core/read/fields'

import { movementBalance } from '#/core/session/wallets/movementBalance'
import { type TransferAsset, transferAssets, transferRequestAsset } from './transferAssets'

/** The request of a transfer, as it is sent and journalled. */
export type MovementTransfer = {
  userNo: string
  amount: AmountText
  assetCode: TransferAsset
}

export interface TransferReceipt {
  assetCode: TransferAsset
  amount: AmountText
  fee: AmountText
  balance: AmountText
  receiverUserNo: string
}

/** Who sends, and how much there is to send. */
export interface TransferAccount {
  userNo: string
  /** The account may not start new transfers. */
  transferDisabled: boolean
  balances: Record<TransferAsset, AmountText>
}

const WHOLE_AMOUNT = /^[1-9]\d{0,19}$/
const USER_NO = /^\d{1,30}$/

const withoutLeadingZeros = (userNo: string) => userNo.replace(/^0+/, '')

/** From the replies of the movement home and the user snapshot. */
export const readTransferAccount = (home: unknown, snapshot: unknown): TransferAccount => {
  const notSynced = () => new Error('账户资料暂未同步完整，请刷新后重试。')
  return fields(snapshot, notSynced).object('user', user => ({
    userNo: user.filledText('userNo'),
    transferDisabled: user.record.transferDisabled === true,
    balances: {
      CANDY: movementBalance(isRecord(home) ? home : {}, 'CANDY'),
      GOLD: movementBalance(isRecord(home) ? home : {}, 'GOLD'),
    },
  }))
}

/** Turns what the user typed into the request; the failure's message is for the user. */
export const validateMovementTransfer = (
  receiver: string,
  amount: string,
  assetCode: TransferAsset,
  user: Pick<TransferAccount, 'userNo' | 'transferDisabled'>,
  balance: AmountText,
): MovementTransfer => {
  const { label } = transferAssets[transferRequestAsset({ assetCode })]
  if (user.transferDisabled) throw new Error(`当前账户暂不支持转出${label}。`)
  const userNo = receiver.trim()
  if (!USER_NO.test(userNo)) throw new Error('请输入正确的收款人用户编号。')
  if (withoutLeadingZeros(userNo) === withoutLeadingZeros(user.userNo))
    throw new Error(`不能向自己的账户转赠${label}。`)
  if (!WHOLE_AMOUNT.test(amount)) throw new Error(`请输入不小于 1 的整数${label}数量。`)
  if (decimalUnits(amount) > decimalUnits(balance)) throw new Error(`${label}余额不足，请修改转赠数量。`)
  return { userNo, amount, assetCode }
}

const unconfirmed = () => codedError('RESULT_UNKNOWN', '转赠回执暂不完整，请使用原操作核对结果。')

/** A reply confirms a transfer only when it names the same receiver, asset and amount, and no fee. */
export const readTransferReceipt = (reply: unknown, request: Record<string, unknown>): TransferReceipt => {
  try {
    const assetCode = transferRequestAsset(request)
    const receipt = fields(reply, unconfirmed)
    // Receipts from before gold could be sent name no asset.
    const { assetCode: confirmed = 'CANDY' } = receipt.record
    const { amount: asked } = request
    if (confirmed !== assetCode) throw unconfirmed()
    if (typeof asked !== 'string' || !WHOLE_AMOUNT.test(asked)) throw unconfirmed()
    const amount = receipt.amount('amount')
    const fee = receipt.amount('fee')
    const balance = receipt.amount('balance')
    const receiverUserNo = receipt.text('receiverUserNo')
    if (decimalUnits(amount) !== decimalUnits(asked) || decimalUnits(fee) !== 0n) throw unconfirmed()
    if (receiverUserNo !== request.userNo) throw unconfirmed()
    return { assetCode, amount, fee, balance, receiverUserNo }
  } catch {
    // Also for a journalled request that this version can't read: the outcome is open, never denied.
    throw unconfirmed()
  }
}
