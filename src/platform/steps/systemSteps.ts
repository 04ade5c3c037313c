import { requireOptionalNativeModule } from 'expo'

import type { StepSource } from './StepSource'

/** Null in a build that carries no step source. */
export const systemSteps = requireOptionalNativeModule<StepSource>('SystemSteps')
