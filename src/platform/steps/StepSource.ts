export type SystemStepsStatus =
  | 'ready'
  | 'permission-required'
  | 'counter-permission-required'
  | 'permission-denied'
  | 'provider-required'
  | 'unavailable'

/** One reading of a day's steps, as the module sends it. */
export interface SystemStepsSample {
  /** "2026-05-01" */
  date: string
  steps: number
  /** Health Connect, or the phone's own step counter. */
  source: 'ANDROID_HEALTH' | 'ANDROID_SENSOR'
  sampledAt: string
  /** The module suggests the step counter as the better source. */
  canTryCounter?: boolean
}

type ReadSteps = (businessDate: string) => Promise<SystemStepsSample>

/** The phone's step source. Whatever fails carries one of its codes ("ERR_STEPS_…") in `code`. */
export interface StepSource {
  getStatus(): Promise<SystemStepsStatus>
  /** `automatic`: the app asks on its own, without a press. `counter`: for the step counter's sensor. */
  requestAccess?(automatic: boolean, counter: boolean): Promise<SystemStepsStatus>
  openPermissionSettings?(counter: boolean): Promise<void>
  readTodayIfAuthorized?: ReadSteps
  readCounterIfAuthorized?: ReadSteps
  /** These two may ask the user. */
  readToday?: ReadSteps
  readTodayFromCounter?: ReadSteps
}
