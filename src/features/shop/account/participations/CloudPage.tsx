/*
 * Frames cloud records with the sky background and a refresh in both the pull and the header. The
 * loading flag goes to both parts: AccountPage blocks a refresh with it, and PageBody shows the
 * loading state. When outdated is set, a fixed alert stands above the content, which remains
 * readable.
 */
import type { ReactNode } from 'react'
import { StyleSheet, Text } from 'react-native'

import { glaze, homeTextStyle } from '#/ui/theme'

import type { AccountPartProps } from '../accountPage'
import { AccountPage } from '../frame/AccountPage'
import { PageBody } from '../frame/PageBody'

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
    {page.outdated ? (
      <Text role="alert" accessibilityRole="alert" style={styles.error}>
        暂时无法更新记录，请稍后重试。
      </Text>
    ) : null}
    <PageBody {...page}>{children}</PageBody>
  </AccountPage>
)

const styles = StyleSheet.create({
  error: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.danger },
})
