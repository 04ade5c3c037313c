/*
 * Draws an asset's picture in a square, hidden from screen readers because the text beside it must
 * name the asset.
 */
import { Picture } from '../picture/Picture'
import { assetPictures } from '../pictures'
import type { DisplayAsset } from './displayAsset'

export const AssetIcon = ({ asset, size = 20 }: { asset: DisplayAsset; size?: number }) => (
  <Picture
    source={assetPictures[asset]}
    style={{ width: size, height: size }}
    contentFit="contain"
    accessible={false}
    aria-hidden
    pointerEvents="none"
  />
)
