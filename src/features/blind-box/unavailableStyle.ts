/** For texts that say that a box can't be had: dark enough for the rosy end of the page's ground. */
export const unavailableStyle = { color: '#7A4A28' }
