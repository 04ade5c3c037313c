import type { ImageRequireSource } from 'react-native'
import { StyleSheet, View } from 'react-native'

import { CanvasPress } from '#/games/kit/canvas/CanvasPress'

import { SceneText } from '#/games/kit/widgets/SceneText'
import { Picture } from '#/ui/picture/Picture'

const picture = (source: ImageRequireSource) => source

/** Behind the paper, and in the letterbox around it. */
export const vodRecordsBackground = picture(require('@assets/game/ri-ded-aziri/style2/ui/scene.webp'))
export const vodRecordsBackdrop = 'rgba(0,0,0,0.58)'

const paper = picture(require('@assets/game/ri-ded-aziri/style2/ui/records/panel.png'))
const seal = picture(require('@assets/game/ri-ded-aziri/style2/ui/records/close.png'))

/** The scene, darkened. */
export const PaperGround = () => (
  <View style={[StyleSheet.absoluteFill, styles.untouched]}>
    <Picture
      source={vodRecordsBackground}
      contentFit="fill"
      style={StyleSheet.absoluteFill}
      aria-hidden
      accessible={false}
    />
    <View style={[StyleSheet.absoluteFill, { backgroundColor: vodRecordsBackdrop }]} />
  </View>
)

export const Paper = () => (
  <Picture source={paper} contentFit="fill" style={styles.paper} aria-hidden accessible={false} />
)

export const PaperTitle = ({ title }: { title: string }) => (
  <SceneText size={62} accessibilityRole="header" style={styles.title}>
    {title}
  </SceneText>
)

export const PaperSeal = ({ onPress }: { onPress: () => void }) => (
  <CanvasPress left={927} top={480} width={96} height={100} accessibilityLabel="返回vov" onPress={onPress}>
    <Picture source={seal} contentFit="contain" style={StyleSheet.absoluteFill} aria-hidden accessible={false} />
  </CanvasPress>
)

const styles = StyleSheet.create({
  untouched: { pointerEvents: 'none' },
  paper: { position: 'absolute', left: 20, top: 455, width: 1040, height: 1541 },
  title: {
    position: 'absolute',
    left: 225,
    top: 488,
    width: 630,
    lineHeight: 82,
    textAlign: 'center',
    pointerEvents: 'none',
  },
})
