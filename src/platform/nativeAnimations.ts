/** Whether animations can run off the script's thread. A loop that asks for it where they can't plays only once. */
export const nativeAnimations: boolean = true
