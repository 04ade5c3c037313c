import { useState } from 'react'

/** A balance that stands still while a result is revealed, so that it does not tell the end before the animation. */
export const useSettlementDelayedBalance = <Balance>(balance: Balance) => {
  const [held, setHeld] = useState({ balance, isDelayed: false })
  if (!held.isDelayed && !Object.is(held.balance, balance)) setHeld({ balance, isDelayed: false })

  return {
    displayedBalance: held.isDelayed ? held.balance : balance,
    beginDelay: () => setHeld(before => ({ ...before, isDelayed: true })),
    finishDelay: () => setHeld(before => ({ ...before, isDelayed: false })),
  }
}
