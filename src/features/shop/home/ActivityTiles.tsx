import { type ImageRequireSource, StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import type { AppPath } from '#/ui/appPaths'
import { Picture } from '#/ui/picture/Picture'
import { Press } from '#/ui/press/Press'
import { cardPressedStyle, glaze, homeDisplayStyle, homeLabelStyle } from '#/ui/theme'

const NARROW_WINDOW = 340
const FONT_GROWTH = 1.25

const tiles = {
  ai: {
    title: 'Ai购',
    caption: '自动参与',
    path: '/ai-purchase',
    picture: require('@assets/lifestyle/shop/ai-market.webp') as ImageRequireSource,
  },
  cloud: {
    title: '糖果云购',
    caption: '满员开奖',
    path: '/cloud-purchase',
    picture: require('@assets/lifestyle/shop/cloud-market.webp') as ImageRequireSource,
  },
  flash: {
    title: '秒杀',
    caption: '限时抢购',
    path: '/flash-sale',
    picture: require('@assets/lifestyle/shop/flash-market.webp') as ImageRequireSource,
  },
} as const

// There is room for the largest text; a higher tile would draw its picture over the words.
const tileRowHeight = (width: number) => (width <= NARROW_WINDOW ? 178 : 196)

interface TileProps {
  tile: (typeof tiles)[keyof typeof tiles]
  titleSize: number
  onNavigate: (path: AppPath) => void
}

const Tile = ({ tile: { title, caption, path, picture }, titleSize, onNavigate }: TileProps) => {
  const [latin = '', chinese = title] = /^([A-Za-z]+)(.+)$/.exec(title)?.slice(1) ?? []
  return (
    <Press label={title} onPress={() => onNavigate(path)} style={styles.tile} pressedStyle={cardPressedStyle}>
      <Picture source={picture} style={styles.picture} contentFit="cover" contentPosition="right" aria-hidden />
      <Text maxFontSizeMultiplier={FONT_GROWTH} style={[styles.title, { fontSize: titleSize }]}>
        {latin ? <Text style={[styles.latin, { fontSize: titleSize + 6 }]}>{latin}</Text> : null}
        {chinese}
      </Text>
      <Text maxFontSizeMultiplier={FONT_GROWTH} style={styles.caption}>
        {caption}
      </Text>
    </Press>
  )
}

/** The ways into the purchase activities. */
export const ActivityTiles = ({ onNavigate }: { onNavigate: (path: AppPath) => void }) => {
  const { width } = useWindowDimensions()
  return (
    <View style={[styles.row, { height: tileRowHeight(width) }]}>
      <View style={styles.half}>
        <Tile tile={tiles.ai} titleSize={24} onNavigate={onNavigate} />
      </View>
      <View style={styles.half}>
        <Tile tile={tiles.cloud} titleSize={width <= NARROW_WINDOW ? 15 : 17} onNavigate={onNavigate} />
        <Tile tile={tiles.flash} titleSize={19} onNavigate={onNavigate} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10 },
  half: { flex: 1, gap: 10 },
  tile: {
    flex: 1,
    gap: 2,
    padding: 12,
    borderRadius: 20,
    overflow: 'hidden',
    backgroundColor: glaze.lilacPale,
  },
  // Drawn a little over the right edge, so that the words keep their calm ground.
  picture: { ...StyleSheet.absoluteFill, right: -12 },
  title: { ...homeDisplayStyle, color: glaze.plum },
  latin: { fontWeight: '900', fontStyle: 'italic', fontFamily: 'sans-serif' },
  caption: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: glaze.plum },
})
