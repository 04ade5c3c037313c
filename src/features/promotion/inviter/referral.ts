import { fields } from '#/core/read/fields'

const LONGEST_CODE = 32

/** Who invited the user, and whether the user may still name somebody. */
export const readReferralInfo = (reply: unknown) => {
  const referral = fields(reply, () => new Error('邀请人资料暂未读取完整，请刷新重试'))
  const bound = referral.boolean('bound')
  const canBind = referral.boolean('canBind')
  if (bound && canBind) referral.fail('canBind')
  const boundAt = referral.nullable('boundAt', referral.text)
  const parent = referral.nullable('parent', name =>
    referral.object(name, row => ({
      id: row.id('id'),
      userNo: row.filledText('userNo'),
      nickname: row.text('nickname'),
      avatarUrl: row.nullable('avatarUrl', row.text),
      inviteCode: row.text('inviteCode'),
    })),
  )
  if (parent && !bound) referral.fail('parent')
  return { bound, canBind, boundAt, parent }
}

export type ReferralInfo = ReturnType<typeof readReferralInfo>

/** The code as it is sent; the failure's message is for the user. */
export const inviterCode = (text: string) => {
  const code = text.trim()
  if (!code) throw new Error('请填写推荐邀请码')
  if (Array.from(code).length > LONGEST_CODE) throw new Error('推荐邀请码长度不能超过32个字符')
  return code
}
