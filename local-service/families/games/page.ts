import { refuse, type Call, type Connection, type World } from '../../kit'

/** Who has a game's page open. One user may have it open on several devices. */
export class GamePage {
  /** How many of the coming pushes reach nobody. */
  lost = 0

  constructor(
    private readonly world: World,
    readonly gameCode: string,
  ) {}

  /** True when the user was not there before. */
  enter({ connection }: Pick<Call, 'connection'>) {
    const isNew = !this.has(connection.userId)
    connection.pages.add(this.gameCode)
    return isNew
  }

  /** True when the user's last device has left. */
  leave(connection: Connection) {
    const wasThere = connection.pages.delete(this.gameCode)
    return wasThere && !this.has(connection.userId)
  }

  /** Only who has entered may play. */
  require({ connection }: Pick<Call, 'connection'>) {
    if (!connection.pages.has(this.gameCode)) refuse('GAME_NOT_JOINED', '请先进入游戏')
  }

  has(userId: number) {
    return this.userIds.has(userId)
  }

  get userIds(): ReadonlySet<number> {
    const devices = Array.from(this.world.pushes.connections).filter(device => device.pages.has(this.gameCode))
    return new Set(devices.map(({ userId }) => userId))
  }

  push(name: 'updateGameInfo' | 'updateGameStatus' | 'gameSettlement', dataFor: (userId: number) => unknown) {
    if (this.lost > 0) this.lost--
    else this.world.pushToPage(this.gameCode, name, dataFor)
  }
}
