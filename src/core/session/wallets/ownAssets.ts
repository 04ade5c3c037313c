/** The assets whose balances are the user's own to see; everything that follows one of them follows all. */
export const OWN_ASSETS = ['EQUITY', 'CANDY', 'GOLD', 'COUPON'] as const

export type OwnAsset = (typeof OWN_ASSETS)[number]

export const ownAsset = (code: unknown): OwnAsset | undefined => OWN_ASSETS.find(asset => asset === code)
