/** The calls of the install-attribution SDK that the app makes. */
export interface OpeninstallModule {
  init(): void
  /** Hands over the parameters of the link that led to the install, as a record whose `data` holds them. */
  getInstall(waitSeconds: number, callback: (install: unknown) => void): void
  reportRegister(): void
}

const unavailable = () => {
  throw new Error('Install attribution is not part of this build')
}

export const openinstallModule: OpeninstallModule = {
  init: unavailable,
  getInstall: unavailable,
  reportRegister: unavailable,
}
