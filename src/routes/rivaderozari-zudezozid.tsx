import { lazy, Suspense } from 'react'
import { goBackOr } from '#/shell/navigation/paths'

// A game loads when it is opened, so that no start waits for it.
const RivaderozariZudezozidScreen = lazy(async () => ({
  default: (await import('#/games/arena/RivaderozariZudezozidScreen')).RivaderozariZudezozidScreen,
}))

export default function RivaderozariZudezozidRoute() {
  return (
    <Suspense>
      <RivaderozariZudezozidScreen onLeave={() => goBackOr('/?tab=entertainment')} />
    </Suspense>
  )
}
