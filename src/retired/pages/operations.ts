import { isRecord } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import { useSessionValue } from '#/core/session/useAppSession'
import { retiredSession } from '../session/retiredSession'
import { AddressBook } from './addresses/AddressBook'

const accountOperations = (core: SessionCore) => {
  const { getIdentityInfo, getAssetRecords } = core.services.client.commands
  return {
    addressBook: new AddressBook(core),
    getAssetRecords,
    getIdentityInfo: async () => {
      const identity = await core.mark().still(getIdentityInfo())
      if (!isRecord(identity)) return null
      core.publish({ identityInfo: identity })
      return identity
    },
  }
}

/** Both live as long as the session, so a page may hold on to what it takes from them. */
export const useRetiredSession = () => useSessionValue(retiredSession)
export const useAccountOperations = () => useSessionValue(({ extend }) => extend(accountOperations))
