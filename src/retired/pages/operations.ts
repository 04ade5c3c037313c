import { useSessionValue } from '#/core/session/useAppSession'
import { retiredSession } from '../session/retiredSession'

/** Lives as long as the session, so a page may hold on to what it takes from it. */
export const useRetiredSession = () => useSessionValue(retiredSession)
