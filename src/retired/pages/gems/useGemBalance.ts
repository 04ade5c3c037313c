import { formatAsset } from '#/core/session/formatAsset'
import { useSessionValue } from '#/core/session/useAppSession'

export const useGemBalance = () =>
  formatAsset(useSessionValue(({ wallets }) => wallets.find(({ assetCode }) => assetCode === 'GEM')?.available))
