import { accountServicePageKeys, type AppPath, currentAppRouteNames, lifestylePageKeys } from '#/ui/appPaths'

/** A route's parameters as the navigator gives them: a parameter given twice arrives as a list. */
export type RouteParams = Readonly<Record<string, string | string[] | undefined>>

export const appPreviewFlags = { dev: false, visual: false, inviteActivity: false }
type AppPreviewFlags = typeof appPreviewFlags

const visualPreviews = ['vedo-dov-ez-ar', 'du-jie-fei-xian', 'chou-qian']
const inviteActivityPreviews = ['invite-gem-activity', 'invite-gem-activity-rules', 'invite-gem-activity-invitees']

const includes = <Key extends string>(keys: readonly Key[], key: unknown): key is Key =>
  typeof key === 'string' && (keys as readonly string[]).includes(key)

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
export const lifestyleRoute = (path: AppPath): AppPath => {
  const [place = ''] = path.split('?', 1)
  const key = place.slice(1)
  if (!includes(lifestylePageKeys, key)) return path
  const query = path.slice(place.length + 1)
  return query ? `/lifestyle/${key}?${query}` : `/lifestyle/${key}`
}
