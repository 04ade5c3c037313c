import { router, useLocalSearchParams } from 'expo-router'
import { LiveAutoHistoryScreen } from '#/features/activities/auto/history/LiveAutoHistoryScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr, openPath } from '#/shell/navigation/paths'
import type { AppPath } from '#/ui/appPaths'

/** The page's two views and its filter are parameters of the one route, so that back leaves it at once. */
const showHistory = (path: AppPath) => {
  const [page, query] = path.split('?')
  if (page === '/ai-auto-tasks') router.setParams({ view: 'tasks' })
  else if (page === '/ai-auto-records') {
    router.setParams({ view: 'records', productId: new URLSearchParams(query).get('productId') ?? undefined })
  } else openPath(path)
}

export default function AiAutoRecordsPage() {
  const { view, productId } = useLocalSearchParams()
  return (
    <PageColumn>
      <LiveAutoHistoryScreen
        selected={firstParam(view) === 'tasks' ? 'tasks' : 'records'}
        productId={firstParam(productId)}
        onNavigate={showHistory}
        onBack={() => goBackOr('/ai-purchase')}
      />
    </PageColumn>
  )
}
