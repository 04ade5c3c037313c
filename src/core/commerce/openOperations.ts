import { useOpenOperations } from '#/core/session/lifestyle'

const anyIsSound = () => undefined

/** Operations of the shop whose outcome is open, by the beginning of their scopes. They alone lock a page. */
export const useOpenShopOperations = (prefix: string) =>
  useOpenOperations({ prefix, assertSound: anyIsSound, unreadable: '暂时无法核对上次操作，请重新加载后再操作。' })
