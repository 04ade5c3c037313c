import { SkyPage, type SkyPageProps } from '#/ui/page/SkyPage'
import { IconButton } from '#/ui/press/Buttons'
import { palette } from '#/ui/theme'

import { usePull } from './usePull'

export interface TeamFrameProps extends Pick<SkyPageProps, 'title' | 'onBack' | 'children'> {
  loading: boolean
  /** Spoken by the button. */
  refreshLabel?: string
  onRefresh: () => void
}

/** The frame of the pages about people, which can be refreshed at their head too. */
export const TeamFrame = ({ loading, refreshLabel = '刷新', onRefresh, ...page }: TeamFrameProps) => (
  <SkyPage
    {...page}
    {...usePull(loading, onRefresh)}
    action={
      <IconButton
        icon="refresh-outline"
        label={refreshLabel}
        color={palette.white}
        busy={loading}
        onPress={onRefresh}
      />
    }
  />
)
