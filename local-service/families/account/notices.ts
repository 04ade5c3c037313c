/*
 * Serves a notice board: a paged list, single notices, and those that pop up. All notices sit in
 * one array, and each request first narrows it to what the user may see, newest published first.
 * Opening a notice records it as read for that user, which clears its unread mark in the list and
 * removes it from the pop-ups. The record lives in memory beside the array.
 */
import { family, isoTime, read, refuse, type User } from '../../kit'
import { EXTREMES } from './people'

interface Notice {
  id: bigint
  title: string
  summary: string
  content: string
  publishedAt: number
  /** Shown by itself on the home screen until read. */
  popsUp: boolean
  /**
   * The one user id that may see the notice; left out, everybody sees it.
   */
  onlyFor?: number
}

/**
 * An entry without the last element does not pop up.
 */
const NOTICES: [daysAgo: number, title: string, summary: string, content: string, popsUp?: boolean][] = [
  [
    28,
    '欢迎加入运动生活',
    '走路、攒股权、换好物，从今天开始。',
    '欢迎你！\n\n每天完成目标步数，就能领取当日奖励。\n奖励可以用来提升人物等级，等级越高，每日奖励越多。\n\n祝你走得开心。',
  ],
  [
    17,
    '交易密码安全提醒',
    '工作人员不会向你索要交易密码和验证码。',
    '请妥善保管交易密码。\n\n1. 不要使用生日或连续数字。\n2. 不要把短信验证码告诉任何人。\n3. 连续输错五次，密码会锁定十五分钟。',
  ],
  [
    9,
    '商城上新：夏日运动装备',
    '轻薄外套、速干毛巾和越野跑鞋已经上架。',
    '本期上新的商品可以用购物券兑换。\n\n热门商品库存有限，以下单时的库存为准。',
  ],
  [
    3,
    '分红规则说明',
    '每天零点统计贡献股权，凌晨一点发放分红。',
    '每日零点截止统计，凌晨一点按贡献股权的比例发放糖果。\n\n贡献的股权不可撤回，请按自己的情况参与。',
  ],
  [
    1,
    '周末步行活动开始报名',
    '和好友一起走，完成目标就有礼包。',
    '活动时间：本周六 08:00 至周日 20:00。\n\n完成每日目标步数即算参与，无需另外报名。',
    true,
  ],
]

/**
 * Together with the five general notices this gives that user 245, which is five pages at a limit
 * of 50.
 */
const EXTREME_NOTICES = 240

/** The notice board. */
export const notices = family('notices', world => {
  const all: Notice[] = []
  const alreadyRead = new Set<string>()

  // The key joins user and notice, so one user's reading leaves the notice unread for others.
  const isUnread = (user: User, notice: Notice) => !alreadyRead.has(`${user.id}:${notice.id}`)
  // Reverses the order of publishing without comparing publishedAt, so notices must be pushed
  // oldest first to be listed newest first. toReversed copies, leaving the shared array as it is.
  const boardOf = (user: User) => all.filter(({ onlyFor }) => onlyFor === undefined || onlyFor === user.id).toReversed()

  return {
    commands: {
      100021: read(({ user, input }) => {
        const offset = input.offset()
        const limit = input.integer('limit', 1, 50)
        const board = boardOf(user)
        const items = board.slice(offset, offset + limit).map(notice => ({
          id: notice.id,
          title: notice.title,
          summary: notice.summary,
          publishedAt: isoTime(notice.publishedAt),
          unread: isUnread(user, notice),
        }))
        // The total counts the user's whole board, not the page, so a client can tell whether more
        // follows.
        return { items, offset, limit, total: board.length }
      }),

      100022: read(({ user, input }) => {
        const id = input.id('id')
        // Searching the user's own board means a notice meant for someone else is answered like
        // one that doesn't exist.
        const notice = boardOf(user).find(each => each.id === id) ?? refuse('NOT_FOUND', '公告不存在或已下架')
        // Comes after the lookup, so a refused id leaves no entry. Opening the notice again adds
        // nothing to the set.
        alreadyRead.add(`${user.id}:${id}`)
        return { title: notice.title, publishedAt: isoTime(notice.publishedAt), content: notice.content }
      }),

      100045: read(({ user }) =>
        boardOf(user)
          .filter(notice => notice.popsUp && isUnread(user, notice))
          .map(({ id, title, content, publishedAt }) => ({
            id,
            title,
            content,
            unread: true,
            publishedAt: isoTime(publishedAt),
          })),
      ),
    },
    seed() {
      // Takes the time from the clock at the moment of the call, which is why each call sits
      // inside world.history.
      const publish = (notice: Omit<Notice, 'id' | 'publishedAt'>) =>
        all.push({ ...notice, id: world.newLongId(), publishedAt: world.clock.now() })
      for (const [daysAgo, title, summary, content, popsUp = false] of NOTICES) {
        world.history(daysAgo, '10:00', () => publish({ title, summary, content, popsUp }))
      }
      for (let no = 1; no <= EXTREME_NOTICES; no++) {
        const title = `第${no}期：一条标题写得很长很长以至于一行怎么也放不下的公告`
        const content = '这一段文字很长。'.repeat(200)
        // The sentence has 8 characters, so the summary of 120 is its first 15 repeats out of 200.
        world.history(30, '08:00', () =>
          publish({ title, summary: content.slice(0, 120), content, popsUp: false, onlyFor: EXTREMES }),
        )
      }
    },
  }
})
