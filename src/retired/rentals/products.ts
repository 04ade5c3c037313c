import { readRentalLease, rentalFields } from '#/features/rentals/protocol'

export const readRentalProduct = (reply: unknown) => {
  const { row, amount, text } = rentalFields(reply)
  return {
    id: row.id('id'),
    name: text('name'),
    image_url: text('image_url'),
    project_name: text('project_name'),
    running_status: text('running_status'),
    description: text('description'),
    price: amount('price'),
    duration_days: row.integer('duration_days'),
    total_reward: amount('total_reward'),
    stock: row.integer('stock'),
    /** "ACTIVE" when it can be rented. */
    status: text('status'),
    dailyReward: amount('dailyReward'),
    lastDayReward: amount('lastDayReward'),
    serverTime: text('serverTime'),
  }
}

export type RentalProduct = ReturnType<typeof readRentalProduct>

export const readRentalPurchase = (reply: unknown) => {
  const { row, amount } = rentalFields(reply)
  return {
    lease: readRentalLease(row.record.lease),
    paid: amount('paid'),
    balance: amount('balance'),
  }
}
