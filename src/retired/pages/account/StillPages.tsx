import { readCurrentVersionLabel } from '#/features/account/frame/appVersion'
import { EmptyState } from '#/ui/state/PageStates'
import { Card, Words } from '../frame/Card'
import { FormPage } from '../frame/FormPage'

export const UpdateScreen = () => (
  <FormPage title="检查更新">
    <EmptyState title="沐禾" note={`当前版本 ${readCurrentVersionLabel()}`} />
    <Card>
      <Words as="title">版本更新</Words>
      <Words as="text">应用内更新服务尚未开放，新版本将在正式发布渠道提供。</Words>
    </Card>
  </FormPage>
)

export const InboxScreen = () => (
  <FormPage title="邮箱">
    <EmptyState title="暂无邮件" note="收到平台通知后，将在这里显示" />
  </FormPage>
)
