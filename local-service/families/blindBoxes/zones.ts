import { dec, refuse, type Dec, type Input, type World } from '../../kit'

export const PAYOUT_DAYS = 20

export interface Prize {
  readonly id: bigint
  readonly quality: number
  readonly name: string
  /** Over all days, the price included. */
  readonly total: Dec
  readonly daily: Dec
  readonly lastDay: Dec
}

export interface Zone {
  readonly id: number
  readonly code: string
  readonly name: string
  readonly description: string
  price: Dec
  prizes: readonly Prize[]
  stock: number
  /** A closed zone is gone for the app. */
  isOpen: boolean
  version: number
  configVersion: number
  /** Decides the next draw. */
  nextQuality?: number
}

const CATALOGUE: [code: string, name: string, thing: string, price: string, stock: number][] = [
  ['HAT', '追风帽盒', '跑帽', '28', 860],
  ['TSHIRT', '晨光衫盒', '运动衫', '68', 426],
  ['SHORTS', '轻羽裤盒', '短裤', '128', 0],
  ['SHOES', '踏云鞋盒', '跑鞋', '268', 158],
  ['WATCH', '星时表盒', '腕表', '688.8', 36],
]

/** Of each quality: its name, how much comes back for the price, and how many of a hundred boxes hold it. */
const QUALITIES: [metal: string, back: string, odds: number][] = [
  ['青铜', '1.04', 46],
  ['白银', '1.08', 28],
  ['黄金', '1.15', 16],
  ['钻石', '1.32', 8],
  ['王者', '1.88', 2],
]

/** Pays whole parts of a candy each day, and what is left over on the last one. */
const instalments = (total: Dec) => {
  const daily = total.over(PAYOUT_DAYS).cut(4)
  return { total, daily, lastDay: total.minus(daily.times(PAYOUT_DAYS - 1)) }
}

/** What boxes there are, what is in them, and what they cost. */
export class Zones {
  private readonly all: readonly Zone[]

  constructor(private readonly world: World) {
    this.all = CATALOGUE.map(([code, name, thing, price, stock], index) => ({
      id: index + 1,
      code,
      name,
      description: `每盒必得一件${thing}`,
      price: dec(price),
      prizes: this.prizesOf(thing, dec(price)),
      stock,
      isOpen: true,
      version: 1,
      configVersion: 1,
    }))
  }

  get open() {
    return this.all.filter(({ isOpen }) => isOpen)
  }

  get(id: bigint): Zone {
    return this.open.find(zone => BigInt(zone.id) === id) ?? refuse('NOT_FOUND', '专区已关闭')
  }

  take(zone: Zone) {
    zone.stock--
    zone.version++
  }

  draw(zone: Zone): Prize {
    const { nextQuality } = zone
    zone.nextQuality = undefined
    let ticket = Math.random() * 100
    const drawn = QUALITIES.findIndex(([, , odds]) => (ticket -= odds) < 0)
    const prize = zone.prizes[(nextQuality ?? drawn + 1) - 1] ?? zone.prizes[0]
    if (!prize) throw new Error(`Zone ${zone.id} has no prizes`)
    return prize
  }

  /** The test switch: {id, price?, stock?, enabled?, bumpVersion?, quality?}. */
  change(input: Input) {
    const zone =
      this.all.find(({ id }) => String(id) === String(input.fields.id)) ?? refuse('NOT_FOUND', 'No such zone')
    if (input.has('price')) {
      zone.price = input.amount('price')
      zone.prizes = zone.prizes.map((prize, index) => ({
        ...prize,
        ...instalments(zone.price.times(QUALITIES[index]?.[1] ?? 1)),
      }))
    }
    if (input.has('stock')) zone.stock = input.integer('stock')
    if (input.has('enabled')) zone.isOpen = input.flag('enabled')
    if (input.has('quality')) zone.nextQuality = input.integer('quality', 1, QUALITIES.length)
    if (input.has('price') || input.has('bumpVersion')) zone.configVersion++
    zone.version++
    return showZone(zone)
  }

  private prizesOf(thing: string, price: Dec): Prize[] {
    return QUALITIES.map(([metal, back], index) => ({
      id: this.world.newLongId(),
      quality: index + 1,
      name: `${metal}${thing}`,
      ...instalments(price.times(back)),
    }))
  }
}

// The app draws boxes and prizes itself where the service has no picture.
const imageUrl = ''

export const showPrize = ({ id, quality, name, total, daily, lastDay }: Prize) => ({
  id,
  quality,
  name,
  imageUrl,
  totalReward: total,
  dailyReward: daily,
  lastDayReward: lastDay,
})

export const showZone = (zone: Zone) => ({
  id: zone.id,
  code: zone.code,
  name: zone.name,
  imageUrl,
  description: zone.description,
  price: zone.price,
  stock: zone.stock,
  status: 'ACTIVE',
  version: zone.version,
  configVersion: zone.configVersion,
  durationDays: PAYOUT_DAYS,
  probabilitiesConfigured: true,
  canOpen: zone.stock > 0,
  unavailableReason: zone.stock > 0 ? '' : '本区盲盒已售罄，补充后即可开启',
  prizes: zone.prizes.map(showPrize),
})
