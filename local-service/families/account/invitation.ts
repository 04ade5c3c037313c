/*
 * Builds a user's invite link by putting the invite code after the service's register address.
 */
import type { User, World } from '../../kit'

export const invitationOf = (world: World, { inviteCode }: User) => {
  const inviteLinkPrefix = `${world.origin}/register?code=`
  return { inviteCode, inviteLinkPrefix, inviteUrl: inviteLinkPrefix + inviteCode }
}
