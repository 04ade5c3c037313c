import { readInviteShareInfo } from './inviteShare'
import { validateAccountNickname } from './nickname'
import { mergeTeamCounts, readTeamCounts } from './teamCounts'

const counts = { teamTotal: 9, directTotal: 3, indirectTotal: 3, revision: '12' }

test('team counts are taken when they add up, and never go back', () => {
  expect(readTeamCounts({ ...counts, revision: '0012' })).toEqual(counts)
  for (const broken of [{ teamTotal: 5 }, { revision: 7 }, { directTotal: -1 }, { directTotal: '3' }]) {
    expect(readTeamCounts({ ...counts, ...broken })).toBeNull()
  }
  expect(mergeTeamCounts(counts, { ...counts, teamTotal: 10, revision: '011' })).toBe(counts)
  expect(mergeTeamCounts(counts, { ...counts })).toBe(counts)
  expect(mergeTeamCounts(counts, { ...counts, teamTotal: 10 })).toMatchObject({ teamTotal: 10 })
})

test.each([
  [
    { inviteCode: ' AB12 ', inviteLinkPrefix: 'https://a.cn/i?c=' },
    ['AB12', 'https://a.cn/i?c=', 'https://a.cn/i?c=AB12'],
  ],
  [
    { inviteCode: 'AB12', inviteLinkPrefix: 'https://a.cn/', inviteUrl: 'ftp://a.cn' },
    ['AB12', 'https://a.cn/', 'https://a.cn/AB12'],
  ],
  [
    { inviteCode: 'A'.repeat(65), inviteLinkPrefix: 'https://a.cn/', inviteUrl: 'https://a.cn/x' },
    ['', 'https://a.cn/', ''],
  ],
  [{ inviteCode: 'AB12', inviteLinkPrefix: 'https://me:pw@a.cn/' }, ['AB12', '', '']],
  [null, ['', '', '']],
])('invite data of %j', (reply, expected) => {
  expect(Object.values(readInviteShareInfo(reply))).toEqual(expected)
})

test('a nickname is 1 to 32 visible characters', () => {
  expect(validateAccountNickname(` ${'😀'.repeat(32)} `)).toBe('😀'.repeat(32))
  for (const text of ['  ', '字'.repeat(33)])
    expect(() => validateAccountNickname(text)).toThrow('昵称须为 1～32 个字符。')
  for (const text of ['小明\n', '小\u200b明'])
    expect(() => validateAccountNickname(text)).toThrow('昵称不能包含换行或不可见字符。')
})
