/*
 * Keeps the contact names that users save, one entry per user with the time of saving, and merges
 * them with the account into the profile shown to others.
 */
import { type Clock, isoTime, type User } from '../../kit'

interface Contact {
  wechat: string
  qq: string
}

/** The WeChat and QQ names that users show to others. */
export class Contacts {
  private readonly saved = new Map<number, Contact & { at: number }>()

  constructor(private readonly clock: Clock) {}

  has = (userId: number) => this.saved.has(userId)

  save(userId: number, contact: Contact) {
    this.saved.set(userId, { ...contact, at: this.clock.now() })
  }

  profile({ id, nickname, updatedAt }: User) {
    // Without an entry, both names are empty and the time is 0, so the account's own update time
    // wins below.
    const { wechat = '', qq = '', at = 0 } = this.saved.get(id) ?? {}
    return {
      displayName: nickname,
      nickname,
      profileUpdatedAt: isoTime(Math.max(at, updatedAt)),
      wechat,
      qq,
    }
  }
}
