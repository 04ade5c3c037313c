import { beijingDateTime } from '#/core/time/beijing'

/** Such as "05/01 08:30", in Beijing time. */
export const dayTime = (ms: number) => beijingDateTime(ms).slice(5).replace('-', '/')
