import { dec, refuse, type Dec, type Input, type World } from '../../kit'
import { goods, longIds, withdrawn } from './goods'

export interface Product {
  readonly id: bigint
  readonly name: string
  readonly code: string
  readonly description: string
  readonly image: string
  readonly details: readonly string[]
  /** In coupons. */
  price: Dec
  stock: number
  sold: number
  isOnSale: boolean
}

const SORTS = {
  DEFAULT: () => 0,
  PRICE_ASC: (a: Product, b: Product) => a.price.compare(b.price),
  PRICE_DESC: (a: Product, b: Product) => b.price.compare(a.price),
  SALES_ASC: (a: Product, b: Product) => a.sold - b.sold,
  SALES_DESC: (a: Product, b: Product) => b.sold - a.sold,
} satisfies Record<string, (a: Product, b: Product) => number>
type Sort = keyof typeof SORTS
const sorts = Object.keys(SORTS) as Sort[]

const SALE_EVERY_MS = 60_000
/** Others leave the last pieces to the users of the app. */
const LEFT_FOR_USERS = 5

const two = (no: number) => String(no).padStart(2, '0')

/** What the shop sells. */
export class Products {
  readonly all: readonly Product[]

  constructor(private readonly world: World) {
    this.all = goods.map(([name, price, stock, sold, scenes, description], index) => {
      const no = index + 1
      return {
        id: longIds.has(no) ? world.newLongId() : BigInt(no),
        name,
        code: `PW-${two(no)}`,
        description,
        image: world.picture(`products/${two(no)}.webp`),
        details: scenes.map(scene => world.picture(`details/${scene}.webp`)),
        price: dec(price),
        stock,
        sold,
        isOnSale: !withdrawn.has(no),
      }
    })
  }

  /** The one that picture 1 to 60 shows. */
  pictured(no: number): Product {
    const product = this.all[no - 1]
    if (!product) throw new Error(`No product ${no}`)
    return product
  }

  /** Refuses with NOT_FOUND what is off sale. */
  onSale(id: bigint): Product {
    return this.all.find(product => product.id === id && product.isOnSale) ?? refuse('NOT_FOUND', '商品已下架')
  }

  search(keyword: string, sort: Sort): Product[] {
    const wanted = keyword.trim().toLowerCase()
    const matches = ({ name, code }: Product) => `${name} ${code}`.toLowerCase().includes(wanted)
    return this.all.filter(product => product.isOnSale && matches(product)).toSorted(SORTS[sort])
  }

  find(input: Input) {
    return this.search(input.text('keyword', { min: 0, max: 100 }), input.oneOf('sort', sorts))
  }

  /** A negative quantity gives goods back. */
  take(product: Product, quantity: number) {
    product.stock -= quantity
    product.sold += quantity
  }

  /** Other people buy something every minute, in real time, so that each start begins with the same shelves. */
  sellToOthers(turn = 0) {
    this.world.soon(SALE_EVERY_MS, () => {
      const product = this.all[(turn * 7) % this.all.length]
      if (product?.isOnSale && product.stock > LEFT_FOR_USERS) this.take(product, 1)
      this.sellToOthers(turn + 1)
    })
  }

  change(input: Input) {
    // The control door also takes ids as texts.
    const id = String(input.fields.id)
    const product = this.all.find(each => String(each.id) === id) ?? refuse('NOT_FOUND', `No product ${id}`)
    if (input.has('price')) product.price = dec(input.text('price'))
    if (input.has('stock')) product.stock = input.integer('stock')
    if (input.has('enabled')) product.isOnSale = input.flag('enabled')
    return showProduct(product)
  }
}

export const showProduct = (product: Product) => ({
  id: product.id,
  name: product.name,
  product_code: product.code,
  description: product.description,
  thumbnailUrl: product.image,
  image_url: product.image,
  price: product.price,
  priceAssetCode: 'COUPON',
  stock: product.stock,
  sold: product.sold,
})

export const showProductPage = (product: Product) => ({
  ...showProduct(product),
  status: 'ACTIVE',
  carouselImages: [product.image, ...product.details.slice(0, 2)],
  detailImages: product.details,
})
