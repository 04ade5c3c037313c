/*
 * Renders a retired page against a session that needs no server. A table of fixed answers, keyed
 * by command code, stands behind a fake command channel; the real command table, session core,
 * wallets and profile are built on top of it. What the core publishes is merged with a few stubbed
 * operations into the snapshot that the page reads through context. The address picks the screen
 * and the state of the session.
 */
import { useState } from 'react'

import { COMMANDS } from '#/core/backend/commands'
import { type CommandChannel, commandsOf } from '#/core/backend/commands/table'
import type { AppSession, SessionExtension } from '#/core/session/AppSession'
import { SessionCore, type SessionServices } from '#/core/session/life/SessionCore'
import { AppSessionContext, type AppSessionSource } from '#/core/session/useAppSession'
import { Profile } from '#/core/session/profile/Profile'
import { Wallets } from '#/core/session/wallets/Wallets'
import { isPrototypeScreenKey } from '#/features/account/screenKeys'
import { device } from '#/platform/device'
import RetiredPage from '#/retired/pages/RetiredPage'
import { AppUpdateCheckContext } from '#/updater/useAppUpdateCheck'

/**
 * One fixed moment for the records, so that dates look the same from run to run.
 */
const at = '2026-05-01T08:30:00+08:00'
const LONG = '一个非常非常非常长的昵称用来看看会怎样'
/**
 * Rows are numbered from 0. The comma in the type parameter keeps TSX from reading it as a tag.
 */
const many = <Row,>(count: number, row: (no: number) => Row) => Array.from({ length: count }, (_, no) => row(no))
/**
 * Number 1 gets the overlong nickname, so a list of two or more people shows how a long name fits.
 * Number 0 has the user number '1000000'.
 */
const person = (no: number) => ({
  userId: 100 + no,
  userNo: String(1_000_000 + no),
  nickname: no === 1 ? LONG : `山间清风${no}`,
  avatarUrl: '',
  registeredAt: at,
})
/**
 * Orders 0 and 1 wait for pickup and have no shipping time; from 2 on they are shipped. The
 * amounts agree: 2 pieces at 299 make 598.00. The number is put last in orderNo, so one digit
 * keeps its length.
 */
const order = (no: number) => ({
  orderNo: `CO2026050108300000${no}`,
  status: no < 2 ? 1 : 3,
  statusName: no < 2 ? '待提货' : '已发货',
  productCode: no % 2 ? 'BONFIRE' : 'GEM_MINE',
  quantity: 2,
  unitPrice: '299',
  paidAmount: '598.00',
  managerName: no === 1 ? LONG : '林店长',
  managerUserNo: '1000007',
  createdAt: at,
  updatedAt: at,
  shippedAt: no < 2 ? undefined : at,
  receiverName: '林小鹿',
  receiverPhone: '13800000001',
  receiverAddress: '浙江省 杭州市 西湖区 文三路 100 号 3 幢 502 室',
  trackingNo: no < 2 ? '' : 'SF1234567890',
})
/**
 * Ticket 0 is still open and may be closed, the later ones are finished. The text grows with the
 * number: ticket 2 repeats it three times.
 */
const ticket = (no: number) => ({
  ticketNo: `FB${no}`,
  problemType: '问题/BUG',
  problemText: '打开商城之后图片一直在加载，退出再进入也没有变化，请帮忙看看是什么原因。'.repeat(no + 1),
  statusText: no ? '已结束' : '处理中',
  createdAt: at,
  canClose: !no,
  images: [],
  messages: [{ senderName: '客服小禾', content: '已经收到，正在处理。', createdAt: at }],
})
/**
 * The outcome is given, not worked out from the two amounts, so keep them in agreement by hand: 45
 * of 100 goes with false.
 */
const requirement = (current: string, required: string, met: boolean) => ({ current, required, met })

/**
 * Answers by command code. Object keys are strings, so the number 100003 is found by the code
 * '100003'. Totals may exceed the rows given, as in 8 of 120, which makes a list look as if more
 * were to come. Amounts are strings because some, such as 987654321098765.12345678, have more
 * digits than a number can hold.
 */
const answers: Record<string, unknown> = {
  100003: { directCount: 12, indirectCount: 345 },
  100004: {
    items: many(8, no => ({ ...person(no), contributionDailyRate: '0.12345678', contributedGem: `${no * 1234}.5` })),
    total: 120,
  },
  100006: person(0),
  100008: {
    items: many(6, no => ({
      giftNo: no,
      recordType: no % 2 ? 'OUT' : 'IN',
      title: no % 2 ? '赠出宝石' : '收到宝石',
      counterpartyNickname: person(no).nickname,
      counterpartyUserNo: person(no).userNo,
      amount: `${no + 1}.50`,
      occurredAt: at,
    })),
    total: 40,
  },
  100009: {
    items: [
      {
        addressId: 1,
        recipientName: '林小鹿',
        phone: '13800000001',
        region: '浙江省 杭州市',
        detailAddress: '文三路 100 号',
        isDefault: true,
      },
      {
        addressId: 2,
        recipientName: LONG,
        phone: '13800000001',
        region: '四川省 成都市',
        detailAddress: LONG.repeat(3),
      },
    ],
  },
  100013: { verified: true },
  100015: {
    items: [
      { assetCode: 'GEM', assetName: '宝石', balance: '18.46' },
      { assetCode: 'CONG_BAO', assetName: '琮宝', balance: '3' },
      { assetCode: 'WU_CAI_SHI', assetName: '五彩石', balance: '12345678901234.12345678' },
      { assetCode: 'FIRE_CRYSTAL', assetName: '火晶', balance: '0' },
    ],
  },
  100017: { wx: 'muhe_lin', qq: null },
  100018: { items: many(3, ticket), total: 3, processingCount: 1 },
  100020: {
    directCount: 12,
    indirectCount: 0,
    todayReward: '123.45678901',
    yesterdayReward: '987654321098765.12345678',
    total: 45,
    items: many(20, no => ({
      ...person(no),
      todayContributedReward: `${no}.120`,
      yesterdayContributedReward: '0.00000001',
    })),
  },
  100036: {
    isChannel: false,
    directValid: requirement('12', '10', true),
    indirectValid: requirement('45', '100', false),
    promotionGem: requirement('120.500', '100', true),
  },
  100043: { ...person(1), referralLevel: 2, contributionDailyRate: '0.1', contributedGem: '12.5' },
  200002: {
    items: many(6, no => ({
      businessNo: no,
      title: '探矿收益',
      counterpartyNickname: no % 3 ? '' : LONG,
      giftDirection: no % 3 ? '' : 'IN',
      availableDelta: no % 2 ? '-1.2' : '0.500',
      occurredAt: at,
    })),
    hasMore: true,
  },
  300002: many(5, no => ({
    id: no === 2 ? 0.5 : no + 1,
    cardNo: `MH-2026-00${no}`,
    productCode: ['GEM_MINE', 'BONFIRE', 'GEM_MINE', 'OTHER', 'GEM_MINE'][no],
    status: no === 4 ? 'CONSUMED' : 'PICKED_UP',
  })),
  300007: [{ id: 1, cardId: 5, status: 'ACTIVE', baseDailyRate: '0.25', expiresAt: at }],
  300009: {
    items: many(2, no => ({
      ...person(no),
      displayName: person(no).nickname,
      province: '浙江省',
      city: '杭州市',
      managerLevel: no + 1,
      qqGroup: '123456',
    })),
  },
  300013: { items: many(4, order), hasMore: true },
  300015: order(0),
}

/**
 * Builds the source that the session context expects: first the channel and the commands, then the
 * core with its published state, then wallets and profile on that core, and last the snapshot that
 * joins state and operations.
 */
const fakeSession = (): AppSessionSource => {
  // Stands in for each way of asking the server. The data asked with is ignored, except for the
  // team's income.
  const answer = async (code: string, data?: object) => {
    // The function is async, so a code without an answer becomes a rejected promise, not an
    // exception at the call. A page that uses another command needs an entry in the table.
    if (!(code in answers)) throw new Error(`No answer for ${code}`)
    // The income of a team repeats what was asked for.
    return code === '100020' ? { ...Object(answers[code]), ...data } : answers[code]
  }
  // Requests, reads and game calls share one answer function, so a code gets the same reply
  // whichever way it is sent.
  const channel: CommandChannel = {
    request: answer,
    read: answer,
    gameRequest: answer,
    gamePage: answer,
    // Nothing is cached here, so there is nothing to forget.
    forgetReads: () => undefined,
  }
  // The real command table runs over the fake channel, so the answers must have the shape that its
  // commands expect from the server.
  const commands = commandsOf(channel, COMMANDS)
  const client = { ...channel, commands, isReady: () => true, close: () => undefined }
  // The cast turns off the check that these three services are enough. If the core comes to need
  // another one, the compiler will not tell; it has to be added here.
  const core = new SessionCore({ device, client, features: {} } as unknown as SessionServices)
  core.start()
  // 'offline' changes the connection and 'huge' the gem balance; another value, or none, gives a
  // ready session with 18.46 gems.
  const state = new URLSearchParams(window.location.search).get('state')
  core.publish({
    connectionState: state === 'offline' ? 'offline' : 'ready',
    user: { id: 1, userNo: '1000001', nickname: '林小鹿', inviteCode: 'MUHE88', phone: '13800000001' },
    wallets: [{ assetCode: 'GEM', available: state === 'huge' ? '12345678901234.12345678' : '18.46' }],
    friendCount: { direct: 12, indirect: 345, total: 357 },
    downloadUrl: 'https://muhe.test/invite/',
  })
  const wallets = new Wallets(core)
  const profile = new Profile(core, wallets)
  // Extensions by the function that builds them, so that callers passing the same function share
  // one instance. A function created anew for each call would get a new instance each time.
  const built = new Map<unknown, unknown>()
  const extend = <T,>(build: SessionExtension<T>) => {
    // Asks whether the key is there and not whether the value is truthy, so a builder that returns
    // undefined still runs only once.
    if (!built.has(build)) built.set(build, build(core, wallets, profile))
    return built.get(build) as T
  }
  // The entries after the spread win over commands of the same name.
  const operations = {
    ...commands,
    extend,
    // Resolves to an empty list and leaves the published wallets as they are.
    refreshWallets: async () => [],
    // Reads the core when called, so it gives the user published by then.
    refreshUserProfile: async () => ({ user: core.published.user }),
    retryRealtime: async () => undefined,
    getFeedbackImageSource: (uri: string) => ({ uri, headers: {} }),
  }
  // The snapshot is kept together with the state it was made from. Operations are spread last and
  // so win over a published field of the same name.
  let shown = { state: core.published, session: { ...core.published, ...operations } }
  const getSnapshot = () => {
    // A new object is made only when the core has put another one in its place. Handing out a
    // fresh object on each call would look like a change each time, and a React external store
    // would render without end. The comparison is by identity, so a published object changed in
    // place would go unnoticed.
    if (shown.state !== core.published) shown = { state: core.published, session: { ...core.published, ...operations } }
    return shown.session as unknown as AppSession
  }
  return { features: {}, subscribe: core.subscribe, getSnapshot }
}

/**
 * Made outside the component, so that the context value stays the same object from render to
 * render.
 */
const noCheck = { checking: false, checkForUpdates: async () => undefined }

/** `?page=retired&screen=gift`: a page that the route gate never shows, before a scripted session. */
export const Retired = () => {
  // The function itself is passed, not its result: React calls it for the first render and keeps
  // that session. Calling it here would build another session on each render.
  const [session] = useState(fakeSession)
  // A missing or unknown screen falls back to 'park'.
  const screen = new URLSearchParams(window.location.search).get('screen')
  return (
    <AppSessionContext value={session}>
      <AppUpdateCheckContext value={noCheck}>
        <RetiredPage page={isPrototypeScreenKey(screen) ? screen : 'park'} params={{}} />
      </AppUpdateCheckContext>
    </AppSessionContext>
  )
}
