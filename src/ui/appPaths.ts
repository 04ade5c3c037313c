/**
 * Lists the app's route names and builds from them the type of path a screen may open. The lists
 * are constant tuples, so their literal entries flow into `AppPath`, and a misspelt path fails at
 * compile time. The type checks nothing at run time.
 */
export const homeTabs = ['sport', 'incentive', 'shop', 'blind-box', 'entertainment', 'profile'] as const
export type HomeTab = (typeof homeTabs)[number]

/**
 * A name added here is accepted as a path at once.
 */
export const currentAppRouteNames = [
  'index',
  'login',
  'user-agreement',
  'privacy-policy',
  'ri-ded-aziri',
  'rivaderozari-zudezozid',
  'vori-duva-vov-ezur',
  'ai-purchase',
  'cloud-purchase',
  'checkout',
  'flash-sale',
  'product-detail',
  'rentals',
  'rental-product',
  'rental-lease',
  'rental-records',
  'blind-box-zone',
  'blind-box-equipment',
  'blind-box-equipment-detail',
  'blind-box-records',
  'big-player',
  'big-player-records',
  'invite-friends',
  'my-inviter',
  'social-info',
  'flash-exchange',
  'ai-auto-detail',
  'ai-auto-tasks',
  'ai-auto-records',
  'promotion',
  'promotion-team',
  'promotion-income',
  'promotion-friend',
] as const

/** Account pages, which live below "/lifestyle". */
export const lifestylePageKeys = [
  'orders',
  'order',
  'entries',
  'entry',
  'plans',
  'plan',
  'transfer',
  'transfer-records',
  'activation-codes',
  'activation-transfer',
  'activation-records',
  'addresses',
  'address-edit',
  'records',
  'movement-records',
  'incentive-records',
  'ai-records',
  'ai-history',
  'cloud-records',
  'feedback',
  'settings',
  'levels',
  'asset-records',
] as const
export type LifestylePageKey = (typeof lifestylePageKeys)[number]

/** Account services, which live below "/prototype". */
export const accountServicePageKeys = ['support', 'identity', 'avatar', 'announcements', 'announcement-detail'] as const

/**
 * `index` is left out because the home screen is written as "/". Lifestyle keys are accepted both
 * at the root and below "/lifestyle", as in "/entry" and "/lifestyle/entry". What follows the "?"
 * of a page is any string, so parameters are not checked; a home tab must be one of `homeTabs`.
 */
type Page =
  | `/${Exclude<(typeof currentAppRouteNames)[number], 'index'> | LifestylePageKey}`
  | `/lifestyle/${LifestylePageKey}`
  | `/prototype/${(typeof accountServicePageKeys)[number]}`

/** What a screen may ask to open: a page of this build, or a tab of the home screen. */
export type AppPath = Page | `${Page}?${string}` | '/' | `/?tab=${HomeTab}`
