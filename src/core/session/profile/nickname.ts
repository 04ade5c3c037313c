// Controls, format characters and line breaks as of Unicode 16; spelled out, because engines differ in their tables.
const INVISIBLE =
  /[\u0000-\u001f\u007f-\u009f\u00ad\u0600-\u0605\u061c\u06dd\u070f\u0890\u0891\u08e2\u180e\u200b-\u200f\u2028-\u202e\u2060-\u2064\u2066-\u206f\ufeff\ufff9-\ufffb\u{110bd}\u{110cd}\u{13430}-\u{1343f}\u{1bca0}-\u{1bca3}\u{1d173}-\u{1d17a}\u{e0001}\u{e0020}-\u{e007f}]/u

const MAX_CHARACTERS = 32

/** The nickname to send; the failure's message can be shown to the user. */
export const validateAccountNickname = (text: string): string => {
  const nickname = text.trim()
  const characters = [...nickname].length
  if (characters === 0 || characters > MAX_CHARACTERS) throw new Error('昵称须为 1～32 个字符。')
  if (INVISIBLE.test(text)) throw new Error('昵称不能包含换行或不可见字符。')
  return nickname
}
