const MAX_ID = 9223372036854775807n
const REQUEST_ID = /^[\w:-]{1,48}$/
const ID_LIKE = /^(?:id|expectedVersion|configVersion)$|(?:Id|_id)$/

const writeId = (digits: string) => {
  const id = BigInt(digits)
  if (id > MAX_ID) throw new Error('编号超出允许范围')
  return id.toString()
}

const writeRequestId = (value: unknown) => {
  if (typeof value === 'string' && REQUEST_ID.test(value)) return JSON.stringify(value)
  throw new Error('业务请求编号必须为 1～48 位字母、数字、冒号、下划线或短横线')
}

/**
 * The JSON writer of lifestyle and round-game commands. Below `data`, identifiers held as digit texts go out as
 * numbers with every digit, and one that has already lost digits is refused.
 */
export const stringifyLifestyleCommand = (value: unknown, key = '', strict = false): string => {
  if (strict && key === 'requestId') return writeRequestId(value)
  if (typeof value !== 'object' || value === null) {
    if (strict && ID_LIKE.test(key)) {
      if (typeof value === 'number' && !Number.isSafeInteger(value)) throw new Error('编号必须保留完整整数精度')
      if (typeof value === 'string' && /^\d+$/.test(value)) return writeId(value)
    }
    return JSON.stringify(value) ?? 'null'
  }
  if (Array.isArray(value)) {
    return `[${Array.from(value, element => stringifyLifestyleCommand(element, '', strict)).join(',')}]`
  }
  const members: string[] = []
  for (const [name, member] of Object.entries(value)) {
    if (member === undefined) continue
    members.push(`${JSON.stringify(name)}:${stringifyLifestyleCommand(member, name, strict || name === 'data')}`)
  }
  return `{${members.join(',')}}`
}
