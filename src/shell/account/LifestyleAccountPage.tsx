import { router, useLocalSearchParams, useNavigation } from 'expo-router'
import { useLifestyleApi } from '#/core/session/lifestyle'
import type { LifestylePageKey } from '#/ui/appPaths'
import { PageColumn } from '../navigation/PageColumn'
import { firstParam } from '../navigation/params'
import { replacePath } from '../navigation/paths'
import { accountBack, accountNavigation, type Move, type Place, type StackEntry } from './accountPaths'
import { AccountFlow } from './accountFlows'

const move = (step: Move) => {
  if (step.kind === 'push') router.push(step.path)
  else if (step.kind === 'replace') replacePath(step.path)
  else if (step.kind === 'pop') router.dismiss(step.count)
  else if (step.kind === 'filter') router.setParams({ status: step.status })
}

interface StackRoute {
  name: string
  params?: object
}

/** The screens below and including this one, read when a handler runs: the stack of that moment counts. */
const stackOf = (state: { routes: readonly StackRoute[]; index?: number } | undefined): StackEntry[] | null =>
  state
    ? state.routes.slice(0, (state.index ?? state.routes.length - 1) + 1).map(({ name, params }) => ({
        name,
        page: firstParam((params as { page?: string | string[] } | undefined)?.page),
      }))
    : null

/** Shows an account page by its key and gives every page the same rules of moving on and back. */
export const LifestyleAccountPage = () => {
  const params = useLocalSearchParams()
  const navigation = useNavigation()
  const { sessionKey } = useLifestyleApi()
  const page = firstParam(params.page) ?? ''
  const id = firstParam(params.id)
  const filter = firstParam(params.status) ?? firstParam(params.kind) ?? firstParam(params.filter)

  const here = (): Place => ({ page, filter, stack: stackOf(navigation.getState()) })
  // Another record, filter or sign-in begins afresh; only the order list keeps its state while the filter moves.
  const place = page === 'orders' ? [page, id] : [page, id, filter]

  return (
    <PageColumn>
      <AccountFlow
        key={[sessionKey, ...place].join(':')}
        page={page as LifestylePageKey}
        id={id}
        filter={filter}
        onNavigate={path => move(accountNavigation(here(), path))}
        onBack={() => move(accountBack(here(), router.canGoBack()))}
      />
    </PageColumn>
  )
}
