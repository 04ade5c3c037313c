/*
 * Loads the level terms and the user's partner record together, merges them into one table and
 * shows it with its loading, error and empty states.
 */
import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { PanelPage } from '#/ui/page/PanelPage'
import { EmptyState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'

import { readLevelTable } from './levelTable'
import { LevelTableView } from './LevelTableView'

/** What every level of the partner asks and gives. */
export const LevelsPage = ({ onBack }: { onBack: () => void }) => {
  const api = useLifestyleApi()
  // The replies are spread into readLevelTable by position, so the order of the requests must
  // match its parameters: levels, then home. If either request fails, no table is built.
  const { data, initialLoading, refreshing, error, refresh } = useLiveQuery(
    async () =>
      readLevelTable(...(await Promise.all([api.request(CODES.characterLevels), api.request(CODES.movementHome)]))),
    ['levels'],
    { cacheKey: 'movement:levels:v2410' },
  )
  // The empty state needs a finished read without rows and no error; while data is undefined,
  // neither it nor the table appears.
  return (
    <PanelPage title="人物等级" onBack={onBack}>
      <ReadFeedback
        loading={initialLoading || refreshing}
        error={error}
        onRetry={() => void refresh()}
        hasData={data !== undefined}
        waiting="正在同步…"
      />
      {data?.rows.length === 0 && !error ? <EmptyState title="暂无记录" /> : null}
      {data?.rows.length ? <LevelTableView table={data} /> : null}
    </PanelPage>
  )
}
