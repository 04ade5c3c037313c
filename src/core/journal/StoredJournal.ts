import { SerialQueue } from '#/core/async/SerialQueue'
import type { KeyValueStore } from '#/platform/storage'

import { codedError } from './codedError'

export interface JournalFormat<Entry> {
  /** The entries of the stored JSON value, null when nothing is stored. Throws on anything it does not know. */
  read(content: unknown): Entry[]
  /** The JSON value to store; the list itself when not given. Undefined leaves nothing on the device. */
  write?(entries: readonly Entry[]): unknown
  /** What the user reads when the device fails to give the journal; as for an unreadable one when not given. */
  unread?: string
  /** What the user reads when the stored journal can't be read, or can't be written. */
  unreadable: string
  unsaved: string
}

type Save<Entry> = (entries: readonly Entry[], unsaved?: string) => Promise<void>

// Shared by all journals, so that two objects over one key still take turns.
const steps = new SerialQueue()

const CREDENTIALS = new Set(['tradepassword', 'oldtradepassword', 'smscode'])

const isCredential = (name: string) => CREDENTIALS.has(name.toLowerCase())

/** The data as it comes back from storage, without passwords and SMS codes at any depth. */
export const withoutCredentials = <T>(data: T): T =>
  JSON.parse(JSON.stringify(data), (name, value: unknown) => (isCredential(name) ? undefined : value)) as T

/**
 * A list of operations under way, kept on the device so that none is forgotten. Every step reads the list, checks it,
 * changes it and writes it before the next step begins. A list that can't be read is never written over.
 */
export class StoredJournal<Entry> {
  constructor(
    private readonly storage: KeyValueStore,
    private readonly key: string,
    private readonly format: JournalFormat<Entry>,
  ) {}

  /** Runs one step when every earlier one of this key has finished, whether it succeeded or not. */
  locked = <Result>(step: (entries: Entry[], save: Save<Entry>) => Result | Promise<Result>): Promise<Result> =>
    steps.run(this.key, async () => step(await this.load(), this.save))

  read = (): Promise<Entry[]> => this.locked(entries => entries)

  private save: Save<Entry> = async (entries, unsaved = this.format.unsaved) => {
    const { write = (list: readonly Entry[]) => list } = this.format
    try {
      const content = write(entries)
      if (content === undefined) await this.storage.delete(this.key)
      else await this.storage.set(this.key, JSON.stringify(content))
    } catch {
      // The device's own text is not for users.
      throw codedError('LOCAL_STORAGE_ERROR', unsaved)
    }
  }

  private async load() {
    let holdsCredential = false
    const withoutCredential = (name: string, value: unknown) => {
      if (!isCredential(name)) return value
      holdsCredential = true
      return undefined
    }
    let text: string | null
    try {
      text = await this.storage.get(this.key)
    } catch {
      throw codedError('LOCAL_STORAGE_ERROR', this.format.unread ?? this.format.unreadable)
    }
    let entries: Entry[]
    try {
      entries = this.format.read(text ? JSON.parse(text, withoutCredential) : null)
    } catch {
      throw codedError('LOCAL_STORAGE_ERROR', this.format.unreadable)
    }
    if (holdsCredential) await this.save(entries, '无法清理操作凭据，请重试')
    return entries
  }
}
