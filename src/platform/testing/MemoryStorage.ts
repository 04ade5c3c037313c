import type { PersistentStore } from '../storage'

/** Serves as either store. Set `failure` to make every operation fail with it. */
export class MemoryStorage implements PersistentStore {
  readonly values = new Map<string, string>()
  failure: Error | null = null

  private async step<T>(run: () => T) {
    if (this.failure) throw this.failure
    return run()
  }

  get = (key: string) => this.step(() => this.values.get(key) ?? null)
  set = (key: string, value: string) => this.step(() => void this.values.set(key, value))
  delete = (key: string) => this.step(() => void this.values.delete(key))
  keys = (prefix: string) => this.step(() => [...this.values.keys()].filter(key => key.startsWith(prefix)))
}
