/** Words on the game's paper. */
export const ink = {
  text: '#3B2A5E',
  muted: '#6C5C8C',
  holy: '#2766A3',
  gain: '#4D7051',
  loss: '#A45740',
} as const
