/** Ids of commands, traces and devices: prefix, time and up to eight random characters, both in base 36. */
export const createId = (prefix: string): string =>
  `${prefix}_${Date.now().toString(36)}${Math.random().toString(36).slice(2, 10)}`
