import type { Device } from '#/platform/device'

import { BackendApi } from './http/BackendApi'
import { RealtimeClient } from './realtime/RealtimeClient'
import { BackendStorage } from './storage/BackendStorage'

/** The client's three parts on one device: what it keeps, what it asks over HTTP, and the realtime channel. */
export interface Backend {
  storage: BackendStorage
  api: BackendApi
  realtime: RealtimeClient
}

export const createBackend = (device: Omit<Device, 'appState'>): Backend => {
  const storage = new BackendStorage(device)
  return { storage, api: new BackendApi(device, storage), realtime: new RealtimeClient(device) }
}
