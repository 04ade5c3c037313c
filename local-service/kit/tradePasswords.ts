/*
 * Keeps a salted hash of each user's trade password, counts wrong tries and locks the password for
 * a while when they run out. No timer ends a lock: `status` and `check` both fetch the entry
 * through `unlocked`, which clears an expired one on the way. Refusals carry their reason in the
 * data too, with the attempts left or the end of the lock where that matters.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { Clock } from './clock'
import type { Input } from './input'
import { refuse } from './refusal'
import { isoTime, MINUTE } from './time'

const ATTEMPTS = 5
const LOCK_MS = 15 * MINUTE
const SIX_DIGITS = /^\d{6}$/

interface Entry {
  salt: Buffer
  hash: Buffer
  /**
   * From 1 to 5 while unlocked, and 0 as long as `lockedUntil` is set.
   */
  remainingAttempts: number
  lockedUntil: number | null
}

// Cheap on purpose: a stand-in's secrets guard nothing, but stay out of the state in clear.
const hashOf = (password: string, salt: Buffer) => scryptSync(password, salt, 32, { N: 1024 })

export class TradePasswords {
  private readonly entries = new Map<number, Entry>()

  constructor(private readonly clock: Clock) {}

  status(userId: number) {
    const entry = this.unlocked(userId)
    return {
      configured: entry !== undefined,
      length: 6,
      remainingAttempts: entry?.remainingAttempts ?? ATTEMPTS,
      lockedUntil: entry?.lockedUntil ? isoTime(entry.lockedUntil) : null,
    }
  }

  /** Also lifts a lock. */
  set(userId: number, password: string) {
    // A new salt each time, so equal passwords don't give equal hashes.
    const salt = randomBytes(16)
    const hash = hashOf(password, salt)
    this.entries.set(userId, { salt, hash, remainingAttempts: ATTEMPTS, lockedUntil: null })
  }

  /** Reads a new password and refuses one that isn't six digits. */
  readNew(input: Input) {
    return this.read(input, 'tradePassword')
  }

  /** Refuses with the reason that the app tells the user, unless the password is right. */
  check(userId: number, input: Input, name = 'tradePassword') {
    const entry = this.unlocked(userId)
    if (!entry) return this.refuse('TRADE_PASSWORD_NOT_SET', '请先设置交易密码')
    // Comes before the password is read, so during a lock even the right one is refused.
    if (entry.lockedUntil) return this.refuseLocked(entry.lockedUntil)
    // A missing or malformed password throws here and costs no attempt.
    const password = this.read(input, name)
    // `timingSafeEqual` throws on buffers of different lengths; `hashOf` makes both 32 bytes long.
    if (timingSafeEqual(hashOf(password, entry.salt), entry.hash)) {
      entry.remainingAttempts = ATTEMPTS
      return
    }
    // Four wrong tries in a row report 4, 3, 2 and 1 left; the fifth reaches 0 and locks for 15
    // minutes.
    entry.remainingAttempts--
    if (entry.remainingAttempts === 0) {
      entry.lockedUntil = this.clock.now() + LOCK_MS
      return this.refuseLocked(entry.lockedUntil)
    }
    const { remainingAttempts } = entry
    return this.refuse('TRADE_PASSWORD_INCORRECT', `交易密码错误，还可尝试${remainingAttempts}次`, {
      remainingAttempts,
    })
  }

  private read(input: Input, name: string): string {
    // Absent, null and "" ask the user to enter a password; other wrong values are told about the
    // format.
    if (!input.has(name) || input.fields[name] === '') return this.refuse('TRADE_PASSWORD_REQUIRED', '请输入交易密码')
    const password = input.fields[name]
    if (typeof password !== 'string' || !SIX_DIGITS.test(password)) {
      return this.refuse('TRADE_PASSWORD_FORMAT', '交易密码必须为6位数字')
    }
    return password
  }

  private unlocked(userId: number) {
    const entry = this.entries.get(userId)
    // The lock is over at the very moment of `lockedUntil`. The attempts must be restored with it:
    // from 0 the next wrong try would give -1, and the test for 0 would never lock again.
    if (entry?.lockedUntil && entry.lockedUntil <= this.clock.now()) {
      entry.lockedUntil = null
      entry.remainingAttempts = ATTEMPTS
    }
    return entry
  }

  private refuseLocked(lockedUntil: number) {
    return this.refuse('TRADE_PASSWORD_LOCKED', '交易密码已锁定，请稍后再试', {
      remainingAttempts: 0,
      lockedUntil: isoTime(lockedUntil),
    })
  }

  private refuse(reason: string, message: string, more?: object): never {
    return refuse(reason, message, { reason, ...more })
  }
}
