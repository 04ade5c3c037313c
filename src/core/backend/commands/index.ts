import { ACCOUNT_COMMANDS } from './account'
import { GAME_COMMANDS } from './games'
import { RACING_COMMANDS } from './racing'

/** The commands that the session sends by name. Another family brings its table and goes through `commandsOf` too. */
export const COMMANDS = { ...ACCOUNT_COMMANDS, ...GAME_COMMANDS, ...RACING_COMMANDS }
