/*
 * Signs people in with a phone number and SMS code, and registers unknown phones on the way if
 * they bring a valid invite code. The verification family judges the code; the world's sessions
 * issue, refresh and close the tokens. Sign-in and refresh both answer with current team counts
 * and the invite link.
 */
import { family, refuse, type User } from '../../kit'
import { verification } from '../verification'
import { invitationOf } from './invitation'
import { avatarOf } from './people'

/** Sign-in by SMS code, token refresh, socket tickets and sign-out. */
export const signIn = family('sign-in', world => {
  const { users, sessions } = world
  const teamAndInvitation = (user: User) => ({ teamCounts: users.teamCounts(user.id), ...invitationOf(world, user) })

  const register = (phone: string, inviteCode: string | undefined): User => {
    // A missing code gets its own reason, so a client can ask for one instead of reporting a wrong
    // one.
    if (inviteCode === undefined) {
      return refuse('INVALID_ARGUMENT', '新用户注册需要填写邀请码', {
        field: 'inviteCode',
        reason: 'REQUIRED_FOR_REGISTRATION',
      })
    }
    const inviter =
      users.find(user => user.inviteCode === inviteCode) ??
      refuse('INVALID_ARGUMENT', '邀请码不存在，请检查后重试', { field: 'inviteCode' })
    // Phone 13911112222 becomes 用户2222, and 2222 leaves 14 when divided by 24, which picks picture
    // 15.
    const nickname = `用户${phone.slice(-4)}`
    const user = users.add({ phone, nickname, avatarUrl: avatarOf(world, Number(phone.slice(-4))) })
    // Runs after joinTeam has placed the new user, so the pushed counts include them.
    for (const above of users.joinTeam(user, inviter.id)) {
      world.push(above.id, 'updateTeamCounts', { userId: above.id, teamCounts: users.teamCounts(above.id) })
    }
    return user
  }

  return {
    routes: {
      'POST /api/v1/auth/sms/login': ({ input }) => {
        const phone = input.text('phone')
        const deviceId = input.text('deviceId')
        // Checked before the phone is looked up, so a wrong code neither registers anyone nor
        // shows whether the phone is known.
        if (!world.use(verification).isRight(phone, input.text('code'))) {
          refuse('INVALID_ARGUMENT', '验证码错误或已过期')
        }
        const known = users.byPhone(phone)
        // For a known phone the invite code is ignored, even a wrong one.
        const user = known ?? register(phone, input.has('inviteCode') ? input.text('inviteCode').trim() : undefined)
        return {
          ...sessions.open(user.id, deviceId),
          userId: user.id,
          userNo: user.userNo,
          nickname: user.nickname,
          newUser: known === undefined,
          ...teamAndInvitation(user),
          ...world.endpoints,
        }
      },

      'POST /api/v1/auth/token/refresh': ({ input }) => {
        // The user is identified by the refresh token, not by an access token, which may have run
        // out.
        const { userId, tokens } = sessions.refresh(input.text('refreshToken'), input.text('deviceId'))
        return { ...tokens, ...teamAndInvitation(users.must(userId)) }
      },

      'POST /api/v1/auth/ws-ticket': ({ accessToken }) => ({
        ticket: sessions.newTicket(accessToken),
        ...world.endpoints,
      }),

      'POST /api/v1/auth/logout': ({ accessToken }) => {
        sessions.close(accessToken)
        return {}
      },
    },
  }
})
