import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { maintenanceMessage } from '#/core/backend/errors'
import { isQueryBusy, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'

import { type BigPlayerRecordKind, readBigPlayerRecords } from '../protocol'
import { BigPlayerRecordsScreen } from './BigPlayerRecordsScreen'

const POLL_MS = 8000

const Records = ({ onBack }: { onBack: () => void }) => {
  const { request } = useLifestyleApi()
  const [{ kind, offset }, show] = useState({ kind: 'bids' as BigPlayerRecordKind, offset: 0 })
  const query = useLiveQuery(
    async () => readBigPlayerRecords(await request(CODES.seatRecords, { kind, offset }), kind),
    [kind, offset],
    { cacheKey: 'big-player:records', pollMs: POLL_MS },
  )
  const { data, error, refresh } = query
  return (
    <BigPlayerRecordsScreen
      kind={kind}
      onKindChange={chosen => show({ kind: chosen, offset: 0 })}
      page={data}
      onPage={next => show({ kind, offset: next })}
      loading={isQueryBusy(query)}
      error={error && (maintenanceMessage(error) ?? '记录暂时未能更新，请重新加载。')}
      onRetry={() => void refresh()}
      onBack={onBack}
    />
  )
}

export const LiveBigPlayerRecordsScreen = ({ onBack }: { onBack: () => void }) => {
  const { sessionKey } = useLifestyleApi()
  return <Records key={sessionKey} onBack={onBack} />
}
