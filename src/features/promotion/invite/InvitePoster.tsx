import { type Ref, useId } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import Svg, {
  Defs,
  Ellipse,
  G,
  Image as DrawnImage,
  LinearGradient,
  Path,
  Rect,
  Stop,
  Text as DrawnText,
} from 'react-native-svg'

import { qrCode, qrPath } from '#/ui/picture/qrCode'
import { palette } from '#/ui/theme'

export const POSTER_ASPECT = 440 / 320

const pictures = {
  sky: require('@assets/sport-home/scene-sky.webp') as number,
  character: require('@assets/sport-home/character-active-cutout.webp') as number,
}
export type PosterPicture = keyof typeof pictures

const QR_SIZE = 100
const QR_QUIET = 14

const Qr = ({ text }: { text: string }) => {
  const matrix = qrCode(text)
  return (
    <G transform="translate(16 327)">
      <Rect width={QR_SIZE} height={QR_SIZE} rx={4} fill="#FFFFFF" />
      <G transform={`translate(${QR_QUIET} ${QR_QUIET}) scale(${(QR_SIZE - 2 * QR_QUIET) / matrix.length})`}>
        <Path d={qrPath(matrix)} fill="#30203F" />
      </G>
    </G>
  )
}

const bold = { fontFamily: 'sans-serif', fontWeight: 'bold' } as const
const plain = { fontFamily: 'sans-serif' } as const

export interface InvitePosterProps {
  ref: Ref<Svg>
  inviteCode: string
  inviteUrl: string
  width: number
  /** The poster is complete once both have come. */
  onPicture: (picture: PosterPicture) => void
}

export const InvitePoster = ({ ref, inviteCode, inviteUrl, width, onPicture }: InvitePosterProps) => {
  const sky = `poster-${useId().replace(/[^\w-]/g, '')}`
  const codeSize = Math.min(22, 172 / Math.max(1, Array.from(inviteCode).length) / 0.7)
  return (
    <View>
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={`沐禾邀请海报，邀请码${inviteCode}`}
        style={{ width, height: width * POSTER_ASPECT }}
      >
        <Svg ref={ref} width="100%" height="100%" viewBox="0 0 320 440">
          <Defs>
            <LinearGradient id={sky} x1="0" y1="0" x2="0" y2="1">
              <Stop offset="0" stopColor="#8B83F5" />
              <Stop offset="1" stopColor="#B9EEFF" />
            </LinearGradient>
          </Defs>
          <Rect width={320} height={440} fill={`url(#${sky})`} />
          <DrawnImage href={pictures.sky} width={320} height={440} preserveAspectRatio="xMidYMid slice" />
          <DrawnText {...bold} x={160} y={44} textAnchor="middle" fontSize={25} fill={palette.white}>
            沐禾
          </DrawnText>
          <Path d="M126 55.4Q158 48.6 195 47.4Q160 51.4 129 57Q124.6 57.4 126 55.4Z" fill="#FFEA61" />
          <DrawnText {...plain} x={160} y={88} textAnchor="middle" fontSize={15} fill={palette.white}>
            邀请你，一起发现生活的甜
          </DrawnText>
          <Ellipse cx={160} cy={303} rx={101} ry={13} fill="#658CD3" fillOpacity={0.18} />
          <DrawnImage
            href={pictures.character}
            x={42}
            y={99}
            width={236}
            height={222}
            preserveAspectRatio="xMidYMid meet"
          />
          <Path d="M0 325Q160 301 320 325V440H0Z" fill="#FFFCF4" />
          <Qr text={inviteUrl} />
          <DrawnText {...bold} x={132} y={348} fontSize={17} fill="#513275">
            扫码加入沐禾
          </DrawnText>
          <DrawnText {...plain} x={132} y={372} fontSize={11} fill="#756184">
            我的邀请码
          </DrawnText>
          <DrawnText {...bold} x={132} y={397} fontSize={codeSize} fill="#513275">
            {inviteCode}
          </DrawnText>
          <DrawnText {...plain} x={132} y={419} fontSize={11} fill="#756184">
            和我一起，发现生活的甜
          </DrawnText>
        </Svg>
      </View>
      {/* A drawing tells nothing of a picture that is still in memory; an image view always does. */}
      <View style={styles.watch} pointerEvents="none" aria-hidden importantForAccessibility="no-hide-descendants">
        {(Object.keys(pictures) as PosterPicture[]).map(name => (
          <Image key={name} source={pictures[name]} style={styles.watched} onLoad={() => onPicture(name)} />
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  watch: { position: 'absolute', bottom: 0, right: 0, opacity: 0 },
  watched: { width: 1, height: 1 },
})
