/** What a user shows of themselves to other users; an empty text shows nothing. */
export interface BigPlayerContacts {
  wechat: string
  qq: string
}

export const WECHAT_LENGTH = 64
export const QQ_LENGTH = 32

const CONTROL = /[\u0000-\u001f\u007f-\u009f]/

/** In characters as a reader counts them, not in the units of the text. */
export const lengthOf = (text: string) => Array.from(text).length

export const validateBigPlayerProfile = (contacts: BigPlayerContacts): BigPlayerContacts => {
  // Before trimming, which would take a line break at the end away unseen.
  if (CONTROL.test(contacts.wechat) || CONTROL.test(contacts.qq)) throw new Error('联系方式不能包含换行或控制字符。')
  const wechat = contacts.wechat.trim()
  const qq = contacts.qq.trim()
  if (lengthOf(wechat) > WECHAT_LENGTH) throw new Error('公开微信最多 64 个字符。')
  if (lengthOf(qq) > QQ_LENGTH) throw new Error('公开 QQ 最多 32 个字符。')
  return { wechat, qq }
}
