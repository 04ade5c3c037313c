/*
 * Answers with the snapshot of the signed-in user, changes the nickname, and shows or sets who
 * invited them. The users themselves live in the world's shared store, which this family's seed
 * fills. The snapshot gathers its parts from that store, the movement family and the invitation
 * helper. Binding an inviter changes the team first and then tells everyone above the user their
 * new counts.
 */
import { family, isoTime, read, refuse, write, type User } from '../../kit'
import { movement } from '../movement'
import { invitationOf } from './invitation'
import { seedPeople } from './people'

const OFFICIAL_QQ_GROUP = '123456789'

/** The user snapshot, the nickname, and who invited whom. */
export const profile = family('profile', world => {
  const { users } = world
  // Holds only bindings made by the bind command. For an inviter set by the seed or at
  // registration, referralOf falls back to the time of registration.
  const boundAt = new Map<number, number>()

  const referralOf = (user: User) => {
    // Everything below follows from this one value: without an inviter the user can still bind,
    // and both boundAt and parent are null.
    const inviter = user.inviterId === null ? undefined : users.must(user.inviterId)
    return {
      bound: inviter !== undefined,
      canBind: inviter === undefined,
      boundAt: inviter ? isoTime(boundAt.get(user.id) ?? user.registeredAt) : null,
      parent: inviter
        ? {
            id: inviter.id,
            userNo: inviter.userNo,
            nickname: inviter.nickname,
            avatarUrl: inviter.avatarUrl || null,
            inviteCode: inviter.inviteCode,
          }
        : null,
    }
  }

  return {
    commands: {
      '001001': read(({ user }) => {
        const teamCounts = users.teamCounts(user.id)
        const invitation = invitationOf(world, user)
        return {
          user: {
            id: user.id,
            userNo: user.userNo,
            nickname: user.nickname,
            avatarUrl: user.avatarUrl,
            phone: user.phone,
            updatedAt: isoTime(user.updatedAt),
            inviteCode: user.inviteCode,
            identityVerified: false,
            faceVerified: false,
            realNameMasked: '',
            idNumberMasked: '',
            wechat: '',
            qq: '',
            transferDisabled: user.transferDisabled,
          },
          home: world.use(movement).home(user.id),
          teamCounts,
          ...invitation,
          referral: { directCount: teamCounts.directTotal, indirectCount: teamCounts.indirectTotal },
          downloadUrl: `${world.origin}/download?user=`,
          officialQqGroup: OFFICIAL_QQ_GROUP,
          publicConfig: { 'app.official-qq-group': OFFICIAL_QQ_GROUP, 'store.card.max-player-issue-count': 100 },
          pendingPickupOrderBadge: 0,
          internalTestActivityVisible: 0,
        }
      }),

      100002: write(({ user, input }) => {
        const inviteCode = input.text('inviteCode', { max: 32 }).trim()
        // An inviter is bound once; there is no command here to change or remove one.
        if (user.inviterId !== null) refuse('FORBIDDEN', '您已绑定邀请人')
        const inviter =
          users.find(other => other.inviteCode === inviteCode) ?? refuse('INVALID_ARGUMENT', '邀请码不存在')
        // Without this the chain of inviters could become a loop: if A invited B, A entering B's
        // code would put each above the other.
        if (inviter === user || users.above(inviter).includes(user)) {
          refuse('INVALID_ARGUMENT', '不能绑定自己或自己的好友')
        }
        // Written only after all the checks, so a refused attempt leaves no time behind.
        boundAt.set(user.id, world.clock.now())
        // The counts are taken after joining, so they already include the new member. Each person
        // above gets their own numbers, as the same join counts as direct for one and indirect for
        // another.
        for (const above of users.joinTeam(user, inviter.id)) {
          world.push(above.id, 'updateTeamCounts', { userId: above.id, teamCounts: users.teamCounts(above.id) })
        }
        return referralOf(user)
      }),

      100005: read(({ user }) => referralOf(user)),

      100040: write(({ user, input }) => {
        const nickname = input.text('nickname', { max: 32 })
        // Trimming serves only to refuse blank names; the stored nickname keeps any outer spaces
        // it came with.
        if (!nickname.trim()) refuse('INVALID_ARGUMENT', '昵称不能为空')
        user.nickname = nickname
        user.updatedAt = world.clock.now()
        return { nickname, updatedAt: isoTime(user.updatedAt) }
      }),
    },
    seed: () => seedPeople(world),
  }
})
