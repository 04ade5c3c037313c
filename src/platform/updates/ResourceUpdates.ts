export type ResourceOffer =
  | { available: true; manifest: unknown }
  /** `unwanted`: there is one, but this phone has no use for it. */
  | { available: false; unwanted: boolean }

/** Replaces the scripts and assets of the installed app, and tells which of them run. */
export interface ResourceUpdates {
  /** False in a build that names no server for them. */
  readonly isEnabled: boolean
  /** What runs was built into the package. */
  readonly isEmbedded: boolean
  readonly manifest: unknown
  /** Resources fit only builds of the same one. */
  readonly runtimeVersion: string
  /** Restarts of the scripts since the app was opened. */
  readonly restartCount: number
  check(): Promise<ResourceOffer>
  /** Downloads what `check` offered, and verifies its signature. False when there was nothing new. */
  fetch(onProgress: (fraction: number) => void): Promise<boolean>
  /** Starts the newest resources; whatever runs now ends here. */
  reload(): Promise<void>
}
