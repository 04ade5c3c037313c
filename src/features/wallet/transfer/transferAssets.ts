/** The assets that users can transfer to each other. */
export const transferAssets = {
  CANDY: { label: '糖果', asset: 'candy' },
  GOLD: { label: '金币', asset: 'gold' },
} as const

export type TransferAsset = keyof typeof transferAssets

/** The asset that a transfer moves; entries of the journal from before gold could be sent name none. */
export const transferRequestAsset = ({ assetCode }: { assetCode?: unknown }): TransferAsset => {
  const code = typeof assetCode === 'string' ? assetCode.trim().toUpperCase() || 'CANDY' : assetCode
  if (code === undefined || code === 'CANDY') return 'CANDY'
  if (code === 'GOLD') return 'GOLD'
  throw new Error('转赠币种暂时无法确认，请核对原操作。')
}
