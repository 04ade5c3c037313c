/** A browser's own back can't be taken. */
export const onBackButton = (_listener: () => boolean) => () => undefined
