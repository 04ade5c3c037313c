import { lazy, Suspense } from 'react'
import { goBackOr } from '#/shell/navigation/paths'

// A game loads when it is opened, so that no start waits for it.
const RiDedAziriScreen = lazy(async () => ({
  default: (await import('#/games/escape/RiDedAziriScreen')).RiDedAziriScreen,
}))

export default function RiDedAziriRoute() {
  return (
    <Suspense>
      <RiDedAziriScreen onLeave={() => goBackOr('/?tab=entertainment')} />
    </Suspense>
  )
}
