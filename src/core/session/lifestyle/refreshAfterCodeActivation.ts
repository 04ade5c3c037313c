import { CODES } from '#/core/backend/commands/codes'
import type { LifestyleApi } from './LifestyleApi'

/** An activation changes the home, the own codes and the stock: all three are read again, whatever becomes of each. */
export const refreshAfterCodeActivation = async ({ request }: LifestyleApi): Promise<void> => {
  await Promise.allSettled([
    request(CODES.movementHome),
    request(CODES.activationCodes, { offset: 0 }),
    request(CODES.activationStock, { offset: 0 }),
  ])
}
