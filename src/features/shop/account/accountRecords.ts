import { rememberEntry } from '#/core/commerce/entryRoutes'

import {
  address,
  entry,
  findRow,
  id,
  items,
  order,
  plan,
  readPages,
  resolveEntryImages,
  text,
  type BenefitPlan,
  type CommerceOrder,
  type ShippingAddress,
} from '../commerceReaders'
import { readEntryPage, type AccountEntry, type RecordSource } from './entryRecord'

/** What an account page shows; each fills only its own part. */
export interface AccountRecords {
  readonly orders: readonly CommerceOrder[]
  readonly entries: readonly AccountEntry[]
  readonly plans: readonly BenefitPlan[]
  readonly addresses: readonly ShippingAddress[]
  /** How many rows the list has on the server. */
  readonly total: number
}

export const noRecords: AccountRecords = { orders: [], entries: [], plans: [], addresses: [], total: 0 }

export interface AccountPlace {
  readonly page: string
  readonly id?: string
  readonly filter?: string
}

export const showsPlans = ({ page, filter }: AccountPlace) =>
  page === 'plans' || (page === 'ai-history' && filter === 'plans')

const readAddresses = async ({ request }: RecordSource) => items(await request('100009')).map(address)

const readOrders = async ({ request }: RecordSource, filter: string | undefined, pages: number) => {
  const status = filter && filter !== 'all' ? { status: filter } : {}
  const { rows, total } = await readPages(request, '220109', status, pages)
  return { orders: rows.map(order), total }
}

const readOrderPage = async (source: RecordSource, orderId: string | undefined) => {
  if (!orderId) throw new Error('未指定订单，请返回订单列表。')
  const [row, addresses] = await Promise.all([source.request('220110', { id: orderId }), readAddresses(source)])
  return { orders: [order(row)], addresses }
}

const entryKinds: Record<string, string | undefined> = { 'ai-history': 'AI', 'cloud-records': 'CLOUD' }

const readEntries = async ({ request, sessionKey, pictures }: RecordSource, page: string, pages: number) => {
  const kind = entryKinds[page]
  const { rows, total } = await readPages(request, '220108', {}, pages)
  const shown = await resolveEntryImages(
    request,
    rows.filter(row => !kind || row.kind === kind),
    pictures,
  )
  for (const row of shown) {
    if (row.kind !== 'CLOUD') continue
    const [productName, image] = [text(row.product_name), text(row.image_url)]
    rememberEntry(sessionKey, id(row.id), { groupId: id(row.group_id), productName, image })
  }
  return { entries: shown.map(row => entry(row)), total }
}

const readPlans = async ({ request }: RecordSource, pages: number) => {
  const { rows, total } = await readPages(request, '220114', {}, pages)
  return { plans: rows.map(row => plan(row)), total }
}

const readPlanPage = async ({ request }: RecordSource, planId: string | undefined) => {
  if (!planId) throw new Error('未指定权益计划，请返回列表。')
  const row = await findRow(request, '220114', 'id', planId)
  if (!row) throw new Error('未找到这份权益计划，请返回列表。')
  const joined = await findRow(request, '220108', 'id', id(row.entry_id))
  return { plans: [plan(row, text(joined?.product_name))] }
}

const readPart = async (source: RecordSource, place: AccountPlace, pages: number): Promise<Partial<AccountRecords>> => {
  if (showsPlans(place)) return readPlans(source, pages)
  switch (place.page) {
    case 'orders':
      return readOrders(source, place.filter, pages)
    case 'order':
      return readOrderPage(source, place.id)
    case 'addresses':
    case 'address-edit':
      return { addresses: await readAddresses(source) }
    case 'entries':
    case 'ai-history':
    case 'cloud-records':
      return readEntries(source, place.page, pages)
    case 'entry':
      return { entries: [await readEntryPage(source, place.id)] }
    case 'plan':
      return readPlanPage(source, place.id)
    default:
      return {}
  }
}

/** Reads what one page shows; lists grow by pages of 50 rows. */
export const readAccountRecords = async (
  source: RecordSource,
  place: AccountPlace,
  pages = 1,
): Promise<AccountRecords> => ({ ...noRecords, ...(await readPart(source, place, pages)) })
