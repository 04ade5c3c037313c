import { addresses } from './addresses'
import { notices } from './notices'
import { profile } from './profile'
import { signIn } from './signIn'
import { support } from './support'
import { uploads } from './uploads'

/** Everything about the person; `profile` comes first, since it makes the people. */
export const account = [profile, signIn, addresses, notices, support, uploads]
