/*
 * Provides what participations are read with and reads their list. `useEntrySource` gathers the
 * request, session and user with a map of pictures, and `readEntries` uses these to load pages,
 * filter them by kind and complete their images. As a side effect it remembers each cloud row's
 * round under the session key, which `readEntryPage` later relies on.
 */
import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { rememberEntry } from '#/core/commerce/entryRoutes'
import type { Request } from '#/core/commerce/pages'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'

import {
  entry,
  id,
  readPages,
  resolveEntryImages,
  text,
  type ParticipationEntry,
  type RecordId,
} from '../commerceReaders'

/** What participations are read with. */
export interface EntrySource {
  readonly request: Request
  readonly sessionKey: string
  readonly userId?: RecordId
  /** Pictures found for participations so far, by their group. */
  readonly pictures: Map<RecordId, string>
}

export const useEntrySource = (): EntrySource => {
  const { request, sessionKey } = useLifestyleApi()
  const user = useSessionValue(session => session.user)
  // Created once per mounted component, so the map outlives renders and repeated reads; adding to
  // it causes no render.
  const [pictures] = useState(() => new Map<RecordId, string>())
  return { request, sessionKey, userId: user ? String(user.id) : undefined, pictures }
}

/** Participations of one kind, or of all. The total counts all kinds, so that earlier ones can be loaded. */
export const readEntries = async (
  { request, sessionKey, pictures }: EntrySource,
  pages: number,
  kind?: ParticipationEntry['kind'],
) => {
  const { rows, total } = await readPages(request, CODES.participations, {}, pages)
  const wanted = rows.filter(row => !kind || row.kind === kind)
  const shown = await resolveEntryImages(request, wanted, pictures)
  // Runs on the rows with resolved images, so the remembered route holds the picture shown in the
  // list.
  for (const row of shown) {
    if (row.kind !== 'CLOUD') continue
    const [productName, image] = [text(row.product_name), text(row.image_url)]
    rememberEntry(sessionKey, id(row.id), { groupId: id(row.group_id), productName, image })
  }
  return { entries: shown.map(row => entry(row)), total }
}

export const LOADED_ROWS_ONLY = '当前按已加载记录筛选，可继续加载更早的参与记录。'
