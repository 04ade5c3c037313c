import { useLocalSearchParams } from 'expo-router'
import { lazy, Suspense } from 'react'
import { PrototypeScreen } from '#/features/account/PrototypeScreen'
import { isPrototypeScreenKey } from '#/features/account/screenKeys'
import { firstParam } from '#/shell/navigation/params'

// The route gate never lets these through, so nothing of them is loaded before one is drawn.
const RetiredPage = lazy(() => import('#/retired/pages/RetiredPage'))

export default function PrototypeRoute() {
  const params = useLocalSearchParams()
  const asked = firstParam(params.page)
  const page = isPrototypeScreenKey(asked) ? asked : 'park'
  return (
    <PrototypeScreen screen={page}>
      <Suspense>
        <RetiredPage
          page={page}
          params={{
            team: firstParam(params.team),
            tab: firstParam(params.tab),
            addressId: firstParam(params.addressId),
          }}
        />
      </Suspense>
    </PrototypeScreen>
  )
}
