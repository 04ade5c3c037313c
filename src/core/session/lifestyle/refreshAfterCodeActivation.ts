import type { LifestyleApi } from './LifestyleApi'

/** An activation changes the home, the own codes and the stock: all three are read again, whatever becomes of each. */
export const refreshAfterCodeActivation = async ({ request }: LifestyleApi): Promise<void> => {
  await Promise.allSettled([request('210101'), request('210109', { offset: 0 }), request('210112', { offset: 0 })])
}
