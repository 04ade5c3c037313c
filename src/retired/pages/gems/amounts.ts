import { useSessionValue } from '#/core/session/useAppSession'
import { formatAsset } from '../formats'

export const useGemBalance = () =>
  formatAsset(useSessionValue(({ wallets }) => wallets.find(({ assetCode }) => assetCode === 'GEM')?.available))

/** Exact decimal text, as it is sent: no sign, no leading zeros, at most 18 places, above zero. */
export const isPositiveGemAmount = (text: string) => /^(0|[1-9]\d*)(\.\d{1,18})?$/.test(text) && /[1-9]/.test(text)
