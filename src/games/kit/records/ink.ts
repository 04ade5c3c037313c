/** Words on the games' paper. */
export const ink = {
  text: '#3B2A5E',
  muted: '#6C5C8C',
  gain: '#4D7051',
  loss: '#A45740',
  pending: '#8A5A12',
} as const
