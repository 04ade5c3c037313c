import type { ReactNode } from 'react'

import { Alert } from '#/ui/feedback/Alert'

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
    {page.outdated ? <Alert>暂时无法更新记录，请稍后重试。</Alert> : null}
    <PageBody {...page}>{children}</PageBody>
  </AccountPage>
)
