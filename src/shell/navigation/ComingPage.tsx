import { EmptyState } from '#/ui/state/PageStates'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { PageColumn } from './PageColumn'
import { returnHome } from './paths'

/** What a route shows until its feature opens. */
export const ComingPage = () => (
  <PageColumn>
    <SkyBackground />
    <EmptyState
      title="这里正在准备中"
      note="功能开放后会在这里与你见面。"
      action={{ label: '返回首页', onPress: () => returnHome('sport') }}
    />
  </PageColumn>
)
