import type { ReactNode } from 'react'

import type { AccountPartProps } from '../../accountPage'
import { AccountPage } from '../../frame/AccountPage'
import { PageBody } from '../../frame/PageBody'

/** The frame of cloud purchases, under the sky like the activity itself. */
export const CloudPage = ({ title, children, ...page }: { title: string; children: ReactNode } & AccountPartProps) => (
  <AccountPage
    title={title}
    sky
    onBack={page.onBack}
    onRefresh={page.onRefresh}
    refreshLabel="刷新云购记录"
    loading={page.loading}
  >
    <PageBody {...page}>{children}</PageBody>
  </AccountPage>
)
