import { View } from 'react-native'
import Svg, { Circle, Path, Rect } from 'react-native-svg'

/** Somebody with a card to hand over. */
export const InviterIcon = ({ size = 30 }: { size?: number }) => (
  <View pointerEvents="none" aria-hidden importantForAccessibility="no-hide-descendants">
    <Svg width={size} height={size} viewBox="0 0 32 32">
      <Circle cx={12} cy={11} r={5.5} fill="#8B6FE0" />
      <Path d="M2.5 28Q3 18.5 12 18.5Q21 18.5 21.5 28Q12 31 2.5 28Z" fill="#8B6FE0" />
      <Rect x={18} y={3.5} width={12} height={10} rx={2.4} fill="#FFD65C" stroke="#D99A1E" strokeWidth={1.2} />
      <Path
        d="M20.6 8.5H26.6M24.4 6L26.9 8.5L24.4 11"
        fill="none"
        stroke="#FFFDF2"
        strokeWidth={1.7}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  </View>
)
