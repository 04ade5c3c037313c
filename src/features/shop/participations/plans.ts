/*
 * Reads benefit plans, either as pages of a list or one by its id, and converts the rows with
 * `plan`. A missing id or an unknown plan throws a message for the page to show.
 */
import { CODES } from '#/core/backend/commands/codes'
import type { Request } from '#/core/commerce/pages'

import { findRow, id, plan, readPages, text } from '../commerceReaders'

export const readPlans = async (request: Request, pages: number) => {
  const { rows, total } = await readPages(request, CODES.benefitPlans, {}, pages)
  return { plans: rows.map(row => plan(row)), total }
}

export const readPlan = async (request: Request, planId: string | undefined) => {
  if (!planId) throw new Error('未指定权益计划，请返回列表。')
  const row = await findRow(request, CODES.benefitPlans, 'id', planId)
  if (!row) throw new Error('未找到这份权益计划，请返回列表。')
  // Fetched for the product name. A participation that isn't found leaves the plan readable.
  const joined = await findRow(request, CODES.participations, 'id', id(row.entry_id))
  return plan(row, text(joined?.product_name))
}
