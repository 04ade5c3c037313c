import { family, WIRE_PROTOCOL } from '../../kit'

/** Where the service is found, and which release of the app it wants. */
export const discovery = family('discovery', world => {
  let release: object = { action: 'NONE' }
  const websocketProtocol = world.fast
    ? { ...WIRE_PROTOCOL, heartbeatIntervalSeconds: 5, idleTimeoutSeconds: 10 }
    : WIRE_PROTOCOL

  return {
    routes: {
      'GET /api/v1/bootstrap': () => ({ ...world.endpoints, configVersion: 1, websocketProtocol }),
      'POST /api/v1/app/releases/check': () => release,
    },
    switches: {
      release: input => (release = input.has('action') ? input.fields : { action: 'NONE' }),
    },
  }
})
