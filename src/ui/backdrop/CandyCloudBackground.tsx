import { StyleSheet, View } from 'react-native'
import Svg, { Defs, LinearGradient, Path, RadialGradient, Rect, Stop } from 'react-native-svg'

const glows = [
  { id: 'candy-cloud-pink', cx: '100%', cy: '5%', r: '90%', color: '#FBDDF9', opacity: 0.9 },
  { id: 'candy-cloud-light', cx: '5%', cy: '67%', r: '65%', color: '#FFF9FF', opacity: 0.85 },
  { id: 'candy-cloud-lilac', cx: '100%', cy: '65%', r: '65%', color: '#DECDF9', opacity: 0.65 },
]

const banks = [
  'M0 772C18 748 52 744 72 758C92 736 132 736 150 756C176 738 214 742 230 762C254 740 296 740 314 758C334 746 360 750 375 764V814H0Z',
  'M0 800C22 782 54 780 76 792C104 776 140 778 160 794C186 780 222 778 246 794C274 778 312 778 334 792C350 786 364 788 375 794V814H0Z',
]

export const CandyCloudBackground = () => (
  <View
    style={StyleSheet.absoluteFill}
    pointerEvents="none"
    aria-hidden
    importantForAccessibility="no-hide-descendants"
  >
    <Svg width="100%" height="100%" viewBox="0 0 375 814" preserveAspectRatio="none">
      <Defs>
        <LinearGradient id="candy-cloud-ground" x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#ECECFF" />
          <Stop offset="0.5" stopColor="#F3E7FD" />
          <Stop offset="1" stopColor="#F1DFFD" />
        </LinearGradient>
        {glows.map(({ id, cx, cy, r, color, opacity }) => (
          <RadialGradient key={id} id={id} cx={cx} cy={cy} r={r}>
            <Stop offset="0" stopColor={color} stopOpacity={opacity} />
            <Stop offset="1" stopColor={color} stopOpacity={0} />
          </RadialGradient>
        ))}
        <LinearGradient id="candy-cloud-bank" x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0.76} />
          <Stop offset="1" stopColor="#F2E5FD" stopOpacity={0.24} />
        </LinearGradient>
      </Defs>
      {['candy-cloud-ground', ...glows.map(glow => glow.id)].map(id => (
        <Rect key={id} width={375} height={814} fill={`url(#${id})`} />
      ))}
      {banks.map(bank => (
        <Path key={bank} d={bank} fill="url(#candy-cloud-bank)" />
      ))}
    </Svg>
  </View>
)
