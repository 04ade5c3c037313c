import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { useOpenShopOperations } from '#/core/commerce/openOperations'
import { isQueryBusy, useLifestyleApi, useLiveQuery, useRetainedData } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import { PendingCommerce } from '#/ui/commerce/PendingCommerce'
import { TextButton } from '#/ui/press/Buttons'

import { text } from '../commerceReaders'
import { AccountFlowScreen } from './AccountFlowScreen'
import { type AccountPlace, noRecords, readAccountRecords, showsPlans } from './accountRecords'
import { Pager } from './frame/Pager'
import { useAccountOperations } from './useAccountOperations'

export interface LiveCommerceAccountFlowProps {
  page: string
  id?: string
  filter?: string
  onNavigate: (path: string) => void
  onBack: () => void
}

const PAGE_SIZE = 50
const forms = ['address-edit', 'settings', 'feedback']
const refreshable = ['order', 'orders', 'addresses', 'cloud-records']
const changing = ['entry', 'plan', 'cloud-records']

const filtersLoadedRows = (place: AccountPlace) =>
  ['entries', 'cloud-records', 'ai-history'].includes(place.page) && !showsPlans(place)

/** Nothing of one sign-in is shown in the next. */
export const LiveCommerceAccountFlow = (props: LiveCommerceAccountFlowProps) => {
  const { sessionKey } = useLifestyleApi()
  return <AccountFlow key={sessionKey} {...props} />
}

const AccountFlow = ({ page, id, filter, onNavigate, onBack }: LiveCommerceAccountFlowProps) => {
  const { request, sessionKey } = useLifestyleApi()
  const user = useSessionValue(session => session.user)
  const [pages, setPages] = useState(1)
  const [pictures] = useState(() => new Map<string, string>())
  const [isRefunding, setRefunding] = useState(false)

  const userId = user ? String(user.id) : undefined
  const place = { page, id, filter }
  const isForm = forms.includes(page)
  const query = useLiveQuery(
    () => readAccountRecords({ request, sessionKey, userId, pictures }, place, pages),
    ['commerce-account', page, id ?? '', filter ?? '', pages],
    {
      pollMs: isRefunding ? 5_000 : changing.includes(page) ? 15_000 : 60_000,
      cacheKey: isForm ? undefined : 'commerce:account:v248',
    },
  )
  const records = useRetainedData(query.data, `${page}:${id ?? ''}:${filter ?? ''}`, query.errorCode)
  const shownEntry = page === 'entry' ? records?.entries.find(entry => entry.id === id) : undefined
  // Refunds arrive one by one, so the page follows them closely.
  const refunds = shownEntry?.status === 'refunding'
  if (refunds !== isRefunding) setRefunding(refunds)

  const { pending, refreshPending } = useOpenShopOperations('commerce:')
  const operations = useAccountOperations(query.refresh, refreshPending)
  const onRefresh = refreshable.includes(page) || shownEntry?.kind === 'CLOUD' ? query.refresh : undefined
  const refresh = () => void query.refresh()

  const footer =
    page === 'settings' ? null : (
      <>
        <View style={styles.pending}>
          <PendingCommerce onNavigate={onNavigate} />
        </View>
        <Pager
          hasMore={pages * PAGE_SIZE < (records?.total ?? 0)}
          loading={isQueryBusy(query)}
          onMore={() => setPages(pages + 1)}
          note={filtersLoadedRows(place) ? '当前按已加载记录筛选，可继续加载更早的参与记录。' : undefined}
        />
        {records && !onRefresh && !isForm ? (
          <TextButton label="刷新记录" icon="refresh-outline" onPress={refresh} />
        ) : null}
      </>
    )

  return (
    <AccountFlowScreen
      {...(records ?? noRecords)}
      {...operations}
      page={page}
      id={id}
      filter={filter}
      account={{
        nickname: user?.nickname ?? '',
        id: user?.userNo ?? '',
        phone: text(user?.phone),
        avatarUrl: user?.avatarUrl,
      }}
      loading={page !== 'settings' && !records && (query.loading || !query.error)}
      error={page === 'settings' || records ? undefined : query.error}
      onRetry={refresh}
      onRefresh={onRefresh}
      outdated={records && query.error}
      changeOpen={page === 'order' && pending.some(({ scope }) => scope.endsWith(`:${id}`))}
      footer={footer}
      onFilterChange={value => {
        setPages(1)
        if (page === 'orders') onNavigate(`/orders?status=${value}`)
      }}
      onNavigate={onNavigate}
      onBack={onBack}
    />
  )
}

const styles = StyleSheet.create({ pending: { marginTop: 8, borderRadius: 16, overflow: 'hidden' } })
