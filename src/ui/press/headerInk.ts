import { createContext } from 'react'

/** What actions in a page's header are drawn in, so that they read on its ground; null elsewhere. */
export const HeaderInk = createContext<string | null>(null)
