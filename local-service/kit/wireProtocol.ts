/** How the realtime channel frames its messages; the app gets it with the endpoints. */
export const WIRE_PROTOCOL = {
  wireVersion: 2,
  compressions: ['gzip'],
  compressionThresholdBytes: 1024,
  compressionMinSavingPercent: 10,
  maxDecompressedBytes: 4_194_304,
  maxWireMessageBytes: 1_048_576,
  heartbeatIntervalSeconds: 20,
  idleTimeoutSeconds: 60,
}
