/*
 * Keeps each user's delivery addresses in memory and answers the commands that list, save, delete
 * and choose the default. Commands find an address through get, which looks only in the user's own
 * book, so an id from another book is not found. Saving and deleting both end by restoring one
 * rule: a book that isn't empty has exactly one default. Other families can use the same lookups
 * through the api, and the seed fills the books through the same save as the command.
 */
import { family, read, refuse, write, type Input } from '../../kit'
import { DEMO, EXTREMES, FRIEND, RESTRICTED } from './people'

export interface Address {
  addressId: number
  recipientName: string
  phone: string
  region: string
  detailAddress: string
  isDefault: boolean
}

export interface Addresses {
  /** Refuses with NOT_FOUND what isn't the user's own. */
  get(userId: number, input: Input): Address
  /** None while the book is empty. */
  defaultOf(userId: number): Address | undefined
}

const MOST = 20

/** Delivery addresses. */
export const addresses = family<Addresses>('addresses', () => {
  const books = new Map<number, Address[]>()
  let lastId = 500

  // The empty array is not stored, so a new book exists only once save puts one into the map.
  const bookOf = (userId: number) => books.get(userId) ?? []

  const get = (userId: number, input: Input) => {
    const id = input.integer('addressId', 1)
    return bookOf(userId).find(({ addressId }) => addressId === id) ?? refuse('NOT_FOUND', '收货地址不存在')
  }

  const makeDefault = (userId: number, chosen: Address) => {
    // Compares by identity, so the chosen object must already be in the book; otherwise every
    // address would lose its mark.
    for (const address of bookOf(userId)) address.isDefault = address === chosen
  }

  const save = (userId: number, given: Omit<Address, 'addressId'>, known?: Address): Address => {
    // An edit changes the stored object in place and keeps its id and position; a new address gets
    // a copy and the next id, 501 for the first.
    const address = known ?? { ...given, addressId: ++lastId }
    // Read before Object.assign overwrites the mark with the given one.
    const staysDefault = address.isDefault
    Object.assign(address, given)
    if (!known) books.set(userId, [...bookOf(userId), address])
    const hasOtherDefault = bookOf(userId).some(other => other !== address && other.isDefault)
    // Sending isDefault false for the current default changes nothing, because staysDefault puts
    // the mark back; only choosing or deleting can move it. A first address becomes the default
    // even when not asked to.
    if (given.isDefault || !hasOtherDefault || (known && staysDefault)) makeDefault(userId, address)
    return address
  }

  return {
    commands: {
      100009: read(({ user }) => ({ items: bookOf(user.id) })),

      100010: write(({ user, input }) => {
        const address = get(user.id, input)
        makeDefault(user.id, address)
        return address
      }),

      100011: write(({ user, input }) => {
        const gone = get(user.id, input)
        const left = bookOf(user.id).filter(address => address !== gone)
        books.set(user.id, left)
        // The book is in order of insertion, so the oldest remaining address takes over.
        if (gone.isDefault && left[0]) left[0].isDefault = true
        const defaultAddressId = left.find(({ isDefault }) => isDefault)?.addressId ?? null
        return { deletedAddressId: gone.addressId, defaultAddressId }
      }),

      100012: write(({ user, input }) => {
        const known = input.has('addressId') ? get(user.id, input) : undefined
        // Applies to new addresses only: with 20 saved, a 21st is refused but any of the 20 can
        // still be edited.
        if (!known && bookOf(user.id).length >= MOST) refuse('FORBIDDEN', `最多保存${MOST}个收货地址`)
        const given = {
          recipientName: input.text('recipientName', { max: 64 }),
          phone: input.text('phone', { max: 32 }),
          region: input.text('region', { max: 255 }),
          detailAddress: input.text('detailAddress', { max: 500 }),
          isDefault: input.flag('isDefault'),
        }
        return save(user.id, given, known)
      }),
    },
    seed() {
      const at = (recipientName: string, phone: string, region: string, detailAddress: string, isDefault = false) => ({
        recipientName,
        phone,
        region,
        detailAddress,
        isDefault,
      })
      save(DEMO, at('林小鹿', '13800000001', '浙江省 杭州市 西湖区', '文三路 100 号 3 幢 502 室', true))
      save(DEMO, at('林小鹿（公司）', '13800000001', '浙江省 杭州市 滨江区', '江南大道 88 号 12 楼前台'))
      save(DEMO, at('林妈妈', '13800000011', '四川省 成都市 武侯区', '人民南路四段 27 号'))
      save(FRIEND, at('山间清风', '13800000002', '云南省 大理白族自治州 大理市', '古城路 6 号', true))
      save(RESTRICTED, at('安静的湖', '13800000004', '青海省 西宁市 城中区', '湖滨路 1 号', true))
      // Fills the book exactly to the limit. None asks to be the default, so the first gets the
      // mark.
      for (let no = 1; no <= MOST; no++) {
        const detail = `名字很长的大街与同样很长的小巷交叉口向北步行三百米后右转的第${no}栋楼`.repeat(4)
        save(
          EXTREMES,
          at(
            `收件人姓名也可以非常非常长${no}`,
            '13800000005',
            '新疆维吾尔自治区 克孜勒苏柯尔克孜自治州 阿合奇县',
            detail,
          ),
        )
      }
    },
    api: { get, defaultOf: userId => bookOf(userId).find(({ isDefault }) => isDefault) },
  }
})
