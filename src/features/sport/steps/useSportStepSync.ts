/*
 * Ties one StepSync, made once per mounted component, to React: each commit hands it the newest
 * inputs, and its snapshot comes back through the subscription. A snapshot keyed to another
 * session is masked as 'checking' with no sample.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'

import { device } from '#/platform/device'

import { type StepSampleKind, StepSync, type StepSyncInputs, type StepSyncStatus } from './StepSync'

export interface SportStepSync {
  status: StepSyncStatus
  /** Null until a pass of this session and business day has found something. */
  sample: StepSampleKind | null
  onSyncSteps: (counter: boolean) => Promise<void>
}

export const useSportStepSync = (inputs: StepSyncInputs): SportStepSync => {
  const [sync] = useState(() => new StepSync(device))
  const { key, status, sample } = useSyncExternalStore(sync.subscribe, sync.getSnapshot, sync.getSnapshot)

  // There is no dependency list on purpose of freshness: the sync receives the inputs after every
  // commit, so a render can briefly see a snapshot of the previous session key.
  useEffect(() => sync.update(inputs))
  useEffect(() => sync.close, [sync])

  const isOfSession = key === inputs.sessionKey
  return {
    status: isOfSession ? status : 'checking',
    sample: isOfSession && sample && sample.businessDate === inputs.businessDate ? sample.kind : null,
    onSyncSteps: sync.request,
  }
}
