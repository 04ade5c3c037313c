/*
 * Looks up one participation by the page's id and shows the detail that fits its kind.
 */
import { EmptyState } from '#/ui/state/PageStates'

import type { AccountPartProps } from '../accountPage'
import { CloudEntryDetail } from './cloud/CloudEntryDetail'
import { CloudPage } from './cloud/CloudPage'
import { OldEntryDetail } from './OldEntryDetail'

const titles = { CLOUD: '云购参与详情', AI: '历史 AI 购参与详情' }

/** One participation, of whichever kind. */
export const EntryPage = (page: AccountPartProps) => {
  // Not found also while the entries load, so the title is the general one until then; PageBody
  // keeps the empty state back during loading and after an error.
  const entry = page.entries.find(({ id }) => id === page.id)
  return (
    <CloudPage title={entry ? titles[entry.kind] : '参与详情'} {...page}>
      {!entry ? (
        <EmptyState title="未找到参与记录，请返回列表。" />
      ) : entry.kind === 'CLOUD' ? (
        <CloudEntryDetail entry={entry} onNavigate={page.onNavigate} />
      ) : (
        <OldEntryDetail entry={entry} onNavigate={page.onNavigate} />
      )}
    </CloudPage>
  )
}
