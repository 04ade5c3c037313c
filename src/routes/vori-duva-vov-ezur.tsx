import { lazy, Suspense } from 'react'
import { goBackOr } from '#/shell/navigation/paths'

// A game loads when it is opened, so that no start waits for it.
const VoriDuvaVovEzurScreen = lazy(async () => ({
  default: (await import('#/games/racing/VoriDuvaVovEzurScreen')).VoriDuvaVovEzurScreen,
}))

export default function VoriDuvaVovEzurRoute() {
  return (
    <Suspense>
      <VoriDuvaVovEzurScreen onExit={() => goBackOr('/?tab=entertainment')} />
    </Suspense>
  )
}
