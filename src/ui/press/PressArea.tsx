import { Press, type PressProps } from './Press'

export interface PressAreaProps extends Omit<PressProps, 'hitSlop'> {
  /** How far a touch may miss the picture on each side. */
  reach?: number
}

/** Takes touches beyond what it shows, also in the browser, and leaves the layout as if it did not. */
export const PressArea = ({ reach = 10, style, ...rest }: PressAreaProps) => (
  <Press {...rest} style={[style, { padding: reach, margin: -reach }]} />
)
