import { AccountBody, type AccountBodyProps } from '#/ui/account/AccountBody'
import { AccountPage } from '#/ui/account/AccountPage'

export interface CloudPageProps<T> extends Omit<AccountBodyProps<T>, 'offersRefresh'> {
  title: string
  /** Offers the refresh in the header, as running purchases need it often; otherwise it stands at the foot. */
  live?: boolean
  onBack: () => void
}

/** The frame of participations, under the sky like the cloud purchase itself. */
export const CloudPage = <T,>({ title, live = false, onBack, ...body }: CloudPageProps<T>) => (
  <AccountPage
    title={title}
    sky
    onBack={onBack}
    onRefresh={live ? body.read.refresh : undefined}
    refreshLabel="刷新云购记录"
    loading={body.read.loading}
  >
    <AccountBody offersRefresh={!live} {...body} />
  </AccountPage>
)
