import { dec, refuse, type Dec, type Input, type World } from '../../kit'
import { goods, longIds, withdrawn } from '../commerce/goods'

export const DAILY_LIMIT = 15

interface Reward {
  readonly candy: Dec
  readonly coupon: Dec
}

/** What one run pays to the player and to the two above. */
export interface Payout {
  readonly player: Reward
  readonly parent: Reward
  readonly grandparent: Reward
}

export interface AutoProduct {
  readonly id: bigint
  readonly code: string
  readonly zone: string
  readonly name: string
  readonly description: string
  readonly image: string
  readonly firstWin: boolean
  readonly winInterval: number
  readonly sortOrder: number
  /** Candy for one run. */
  price: Dec
  isEnabled: boolean
  /** Rises with every change of the rules. */
  version: number
}

const DEAR_FROM = 100
const INTERVALS = [5, 6, 8, 10]

/** In percent of the price. */
const SHARES = {
  win: { player: [180, 20], parent: [3, 1], grandparent: [1, 0] },
  lose: { player: [60, 45], parent: [1, 0.5], grandparent: [0.5, 0] },
} as const

export const payoutOf = ({ price }: AutoProduct, won: boolean): Payout => {
  const share = ([candy, coupon]: readonly [number, number]) => ({
    candy: price.percent(String(candy)).cut(4),
    coupon: price.percent(String(coupon)).cut(4),
  })
  const { player, parent, grandparent } = SHARES[won ? 'win' : 'lose']
  return { player: share(player), parent: share(parent), grandparent: share(grandparent) }
}

/** Whether the user's run of this number wins. */
export const isWinning = ({ firstWin, winInterval }: AutoProduct, sequence: number) =>
  (firstWin ? sequence - 1 : sequence) % winInterval === 0

export const nextWin = (product: AutoProduct, runs: number) => {
  let sequence = runs + 1
  while (!isWinning(product, sequence)) sequence++
  return sequence
}

/** Every article of the shop, for a tenth of its price a run. */
export class Catalogue {
  readonly all: readonly AutoProduct[]

  constructor(private readonly world: World) {
    this.all = goods.map(([name, price, , , , description], index) => {
      const no = index + 1
      const isDear = Number(price) >= DEAR_FROM
      return {
        id: longIds.has(no) ? world.newLongId() : BigInt(no),
        code: `AUTO-${String(no).padStart(2, '0')}`,
        zone: isDear ? '臻选专区' : '轻享专区',
        name,
        description,
        image: world.picture(`products/${String(no).padStart(2, '0')}.webp`),
        firstWin: no % 3 !== 0,
        winInterval: INTERVALS[no % INTERVALS.length] ?? 5,
        sortOrder: no,
        price: dec(price).over(10),
        isEnabled: !withdrawn.has(no),
        version: 1,
      }
    })
  }

  get zones() {
    return [...new Set(this.all.map(({ zone }) => zone))]
  }

  inZone(zone?: string) {
    return this.all.filter(product => zone === undefined || product.zone === zone)
  }

  get(id: bigint): AutoProduct {
    return this.all.find(product => product.id === id) ?? refuse('NOT_FOUND', '商品不存在')
  }

  /** The test switch: {id, price?, enabled?, bumpVersion?}. */
  change(input: Input): AutoProduct {
    // The control door also takes ids as texts.
    const product =
      this.all.find(({ id }) => String(id) === String(input.fields.id)) ?? refuse('NOT_FOUND', 'No product')
    if (input.has('price')) product.price = input.amount('price')
    if (input.has('enabled')) product.isEnabled = input.flag('enabled')
    if (input.has('price') || input.has('bumpVersion')) product.version++
    return product
  }
}
