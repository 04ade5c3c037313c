import { useState } from 'react'

import { useAccountRead } from '#/core/commerce/accountRead'
import type { AppPath } from '#/ui/appPaths'

import { CloudEntryDetail } from './cloud/CloudEntryDetail'
import { CloudPage } from './cloud/CloudPage'
import { readEntryPage } from './entryRecord'
import { useEntrySource } from './entrySource'
import { OldEntryDetail } from './OldEntryDetail'

const titles = { CLOUD: '云购参与详情', AI: '历史 AI 购参与详情' }

export interface EntryPageProps {
  id?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** One participation, of whichever kind. */
export const EntryPage = ({ id, onNavigate, onBack }: EntryPageProps) => {
  const source = useEntrySource()
  const [isRefunding, setRefunding] = useState(false)
  const read = useAccountRead(() => readEntryPage(source, id), ['entry', id], { pollMs: isRefunding ? 5_000 : 15_000 })
  // Refunds arrive one by one, so the page follows them closely.
  const refunds = read.data?.status === 'refunding'
  if (refunds !== isRefunding) setRefunding(refunds)
  const kind = read.data?.kind
  return (
    <CloudPage
      title={kind ? titles[kind] : '参与详情'}
      live={kind === 'CLOUD'}
      read={read}
      onNavigate={onNavigate}
      onBack={onBack}
    >
      {entry =>
        entry.kind === 'CLOUD' ? (
          <CloudEntryDetail entry={entry} onNavigate={onNavigate} />
        ) : (
          <OldEntryDetail entry={entry} onNavigate={onNavigate} />
        )
      }
    </CloudPage>
  )
}
