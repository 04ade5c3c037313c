/*
 * Paints a two-step podium as SVG markup from the back forwards: ground shadow, lower step, upper
 * step, glow. In each step the gold rim follows the wall and hides its straight upper edge.
 */
import { down, halo, oval, shape, svg } from '../kit/svg'

/** A round porcelain podium seen from slightly above; its top is an ellipse around 516, 92. */
export const podium = () => {
  // The curve sinks three quarters of the way to its control points, 1.32 × 0.75 = 0.99 of ry, so
  // the foot bulges like the rim's ellipse.
  const wall = (top: number, foot: number, rx: number, ry: number, fill: string) =>
    shape(
      `M${516 - rx} ${top}V${foot}C${516 - rx} ${foot + ry * 1.32} ${516 + rx} ${foot + ry * 1.32} ${516 + rx} ${foot}V${top}Z`,
      fill,
    )
  const gold = ['#FFF3A6', '#FFD84A', '#E79A24'] as const
  return svg(
    1032,
    264,
    `${oval(516, 176, 506, 84, '#5B3FA8', 'opacity=".16"')}
     ${wall(122, 152, 496, 76, down('#FFFFFF', '#E4D8FB', '#B9A2EA'))}${oval(516, 122, 496, 76, down(...gold))}${oval(516, 117, 490, 73, down('#FFFFFF', '#EFE7FF'))}
     ${wall(86, 108, 400, 60, down('#FFFFFF', '#DCCDF9', '#AF96E6'))}${oval(516, 86, 400, 60, down(...gold))}${oval(516, 82, 391, 56, down('#E9DEFF', '#FFFFFF'))}
     ${oval(516, 84, 300, 40, halo('#FFE97A', '#FFF3B800'), 'opacity=".8"')}`,
  )
}
