/** A route's parameters as the navigator gives them: a parameter given twice arrives as a list. */
export type RouteParams = Readonly<Record<string, string | string[] | undefined>>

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

const lifestylePageKeys = [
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

export const accountServicePageKeys = ['support', 'identity', 'avatar', 'announcements', 'announcement-detail'] as const

export const appPreviewFlags = { dev: false, visual: false, inviteActivity: false }
type AppPreviewFlags = typeof appPreviewFlags

const visualPreviews = ['vedo-dov-ez-ar', 'du-jie-fei-xian', 'chou-qian']
const inviteActivityPreviews = ['invite-gem-activity', 'invite-gem-activity-rules', 'invite-gem-activity-invitees']

const includes = (keys: readonly string[], key: unknown) => typeof key === 'string' && keys.includes(key)

export const isAppPreviewRoute = (name: string, params?: RouteParams, flags: AppPreviewFlags = appPreviewFlags) =>
  flags.dev &&
  ((flags.visual &&
    (visualPreviews.includes(name) || (name === 'prototype/[page]' && params?.page === 'share-poster'))) ||
    (flags.inviteActivity && inviteActivityPreviews.includes(name)))

/** Whether this build shows the route; the navigator sends every other one home. */
export const isCurrentAppRoute = (name: string, params?: RouteParams, flags: AppPreviewFlags = appPreviewFlags) =>
  includes(currentAppRouteNames, name) ||
  isAppPreviewRoute(name, params, flags) ||
  (name === 'lifestyle/[page]' && includes(lifestylePageKeys, params?.page)) ||
  (name === 'prototype/[page]' && includes(accountServicePageKeys, params?.page))

/** "/orders?status=SHIPPED" lives at "/lifestyle/orders?status=SHIPPED"; every other path stays as it is. */
export const lifestyleRoute = (path: string) => {
  const [place = ''] = path.split('?', 1)
  const key = place.slice(1)
  return includes(lifestylePageKeys, key) ? `/lifestyle/${key}${path.slice(place.length)}` : path
}
