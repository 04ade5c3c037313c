import { transferRequestAsset } from './transferAssets'

test('knows what a transfer moves', () => {
  const assets = [{}, { assetCode: ' ' }, { assetCode: ' gold ' }, { assetCode: 'CANDY' }].map(transferRequestAsset)
  expect(assets).toEqual(['CANDY', 'CANDY', 'GOLD', 'CANDY'])
  for (const assetCode of [null, 5, 'COUPON']) {
    expect(() => transferRequestAsset({ assetCode })).toThrow('转赠币种暂时无法确认，请核对原操作。')
  }
})
