/*
 * Creates the people the service starts with: five main accounts with fixed ids and a crowd of
 * simulated ones. Numbers, phones and pictures are derived from the id or a running counter, so
 * each start gives the same people. Inviters are added before those they invited, since the new
 * user's record carries the inviter's id.
 */
import { DAY, type User, type World } from '../../kit'

/** The accounts to sign in with, 13800000001 to 13800000005. */
export const DEMO = 100001
export const FRIEND = 100002
const NEWCOMER = 100003
export const RESTRICTED = 100004
export const EXTREMES = 100005

const AVATARS = 24
const DEMO_FRIENDS = 14
const EXTREME_FRIENDS = 260

/**
 * Wraps round after 24 pictures: 24 gives 01.webp, and user 100001 has remainder 17 and so gets
 * 18.webp.
 */
export const avatarOf = (world: World, no: number) =>
  world.picture(`avatars/${String((no % AVATARS) + 1).padStart(2, '0')}.webp`)

/** Everyone with a name like this is made up by the service. */
const simulatedName = (no: number) => `演示玩家${String(no).padStart(3, '0')}`

export const seedPeople = (world: World) => {
  const { users, clock } = world
  let simulated = 0

  // The counter makes each one distinct: the first has id 200001, userNo 2000001 and phone
  // 19900000001, and registered one day ago.
  const addSimulated = (inviterId: number | null): User => {
    const no = ++simulated
    return users.add({
      id: 200_000 + no,
      userNo: String(2_000_000 + no),
      phone: `199${String(no).padStart(8, '0')}`,
      nickname: simulatedName(no),
      avatarUrl: avatarOf(world, no),
      inviterId,
      registeredAt: clock.now() - no * DAY,
      simulated: true,
    })
  }
  // Id 100001 gives userNo 1000001 and phone 13800000001; the phone has the right length only for
  // ids up to 100009. Whatever is in more wins over the derived values.
  const addMain = (id: number, nickname: string, more: Partial<User> = {}) =>
    users.add({
      id,
      userNo: String(900_000 + id),
      phone: `1380000000${id - 100_000}`,
      nickname,
      avatarUrl: avatarOf(world, id),
      ...more,
    })
  // Direct friends bring 0, 1, 2, 0, 1, 2 and so on of their own. A size of 14 thus adds 13
  // indirect members, and 260 adds 259.
  const addTeam = (inviterId: number, size: number) => {
    for (let friend = 0; friend < size; friend++) {
      const { id } = addSimulated(inviterId)
      for (let each = 0; each < friend % 3; each++) addSimulated(id)
    }
  }

  const mentor = addSimulated(null)
  addMain(DEMO, '晨跑的小鹿', { inviterId: mentor.id })
  addMain(FRIEND, '山间清风', { inviterId: DEMO })
  addMain(NEWCOMER, '新来的朋友', { avatarUrl: '' })
  addMain(RESTRICTED, '安静的湖', { transferDisabled: true })
  addMain(EXTREMES, '名字特别特别长的用户从来不肯把昵称改短一点所以每个页面都要放得下')
  addTeam(DEMO, DEMO_FRIENDS)
  addTeam(EXTREMES, EXTREME_FRIENDS)
}
