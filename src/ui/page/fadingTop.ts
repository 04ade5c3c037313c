import type { ScrollViewProps, ViewStyle } from 'react-native'

const FADE = 12
/** Begins this much higher than the header ends, so that content at rest stands clear of the fade. */
const RISE = 8

// Phones fade by the length, browsers by the mask.
const style = { flex: 1, marginTop: -RISE, maskImage: `linear-gradient(transparent, #000 ${FADE}px)` } as ViewStyle

/** For a scroller right below a page's header: what leaves it fades out instead of being cut off in mid-letter. */
export const fadingTop = { fadingEdgeLength: { start: FADE, end: 0 }, style } satisfies ScrollViewProps

/** The same below a home tab's header, whose buttons reach down to the scroller. */
export const fadingTabTop = { ...fadingTop, style: { ...style, marginTop: 0 } } satisfies ScrollViewProps
