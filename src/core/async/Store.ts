import { Emitter } from './Emitter'

/** State outside React: read through `useSyncExternalStore`, changed by its owner only. */
export class Store<State extends object> {
  private readonly changed = new Emitter()

  constructor(protected state: State) {}

  subscribe = this.changed.subscribe
  getSnapshot = () => this.state

  protected set(change: Partial<State>) {
    const keys = Object.keys(change) as (keyof State)[]
    if (keys.every(key => Object.is(this.state[key], change[key]))) return
    this.state = { ...this.state, ...change }
    this.changed.emit()
  }
}
