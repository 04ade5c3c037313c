/*
 * Scales a canvas of fixed size into the safe area and carries its background on to the screen
 * edges in mirrored copies. DesignCanvas measures its root view, gives that size and the insets to
 * fitVodCanvas, and uses the resulting frame both for the clipped box around the children and for
 * the tiles of vodBackgroundTiles. Children are laid out in canvas units inside one scaled view
 * and can read the same scale from CanvasScaleContext. Later siblings paint over earlier ones, so
 * the order is tiles, shade, press area, canvas.
 */
import { type ReactNode, useState } from 'react'
import {
  type ImageRequireSource,
  type LayoutChangeEvent,
  PixelRatio,
  Pressable,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Picture } from '#/ui/picture/Picture'

import { type BackgroundTile, DESIGN_HEIGHT, DESIGN_WIDTH, fitVodCanvas, vodBackgroundTiles } from './canvasFit'
import { CanvasScaleContext } from './canvasScale'

const DIMMED = 'rgba(0,0,0,0.8)'
/**
 * One physical pixel in dp, for example 1/3 at a pixel ratio of 3.
 */
const SEAM = 1 / PixelRatio.get()

interface Backdrop {
  source: ImageRequireSource
  /** Units cut off the picture at either side, and at its top. */
  insetX: number
  /**
   * Must stay below DESIGN_HEIGHT, because CanvasPicture divides by the height that is left.
   */
  insetTop: number
}

/**
 * Sizes are percentages of the parent, so the same crop works in a tile measured in dp and in the
 * canvas measured in units. With insetTop 400, 2000 units are kept: top becomes -20% and height
 * 120%, which pushes the cut strip above the clipped edge. With insetX 108, left is -10% and width
 * 120%.
 */
const CanvasPicture = ({ source, insetX, insetTop }: Backdrop) => {
  const kept = DESIGN_HEIGHT - insetTop
  return (
    <Picture
      source={source}
      contentFit="fill"
      aria-hidden
      accessible={false}
      style={{
        position: 'absolute',
        left: `${(-100 * insetX) / DESIGN_WIDTH}%`,
        width: `${100 + (200 * insetX) / DESIGN_WIDTH}%`,
        top: `${(-100 * insetTop) / kept}%`,
        height: `${(100 * DESIGN_HEIGHT) / kept}%`,
      }}
    />
  )
}

/** A pixel larger on every side than its place, so that no seam shows between two tiles. */
const Tile = ({ tile, picture }: { tile: BackgroundTile; picture: Backdrop }) => (
  <View
    style={[
      styles.tile,
      {
        left: tile.left - SEAM,
        top: tile.top - SEAM,
        width: tile.width + 2 * SEAM,
        height: tile.height + 2 * SEAM,
        transform: [{ scaleX: tile.scaleX }, { scaleY: tile.scaleY }],
      },
    ]}
  >
    <CanvasPicture {...picture} />
  </View>
)

export interface DesignCanvasProps {
  /** Laid out in units of the canvas. */
  children?: ReactNode
  /** Covers the canvas, and goes on in mirrored copies to the edges of the screen. */
  bleedBackground?: ImageRequireSource
  backgroundInsetX?: number
  backgroundInsetTop?: number
  /** Darkens the background around the canvas, with a colour of its own when one is given. */
  dimLetterbox?: boolean | string
  /** A press beside the canvas. */
  onBackdropPress?: () => void
}

/** The fixed canvas of the game screens, as large as the safe area allows. */
export const DesignCanvas = ({
  children,
  bleedBackground,
  backgroundInsetX = 0,
  backgroundInsetTop = 0,
  dimLetterbox = false,
  onBackdropPress,
}: DesignCanvasProps) => {
  const window = useWindowDimensions()
  const insets = useSafeAreaInsets()
  const [size, setSize] = useState<{ width: number; height: number } | null>(null)
  // Until the first layout the window's size stands in, so even the first render has a frame;
  // afterwards the measured root decides, which need not fill the window.
  const { width, height } = size ?? window
  const frame = fitVodCanvas(width, height, insets)
  const { scale } = frame
  const picture = bleedBackground && { source: bleedBackground, insetX: backgroundInsetX, insetTop: backgroundInsetTop }

  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // A layout without area would give no usable frame. An unchanged size is dropped as well,
    // since setting a new object would render everything again for nothing.
    if (!layout.width || !layout.height || (layout.width === size?.width && layout.height === size.height)) return
    setSize({ width: layout.width, height: layout.height })
  }

  // The inner canvas keeps its full unit size and is scaled about its centre, so its centre must
  // first be put on that of the frame. For a frame 379.35 wide, left is (379.35 - 1080) / 2 =
  // -350.325, and scaling by 0.35125 brings the left edge to 0. The canvas draws the picture again
  // over the middle tile, which keeps it bright when the shade covers all the tiles.
  return (
    <View style={styles.root} onLayout={measure}>
      {picture ? (
        <View
          style={[StyleSheet.absoluteFill, styles.untouched]}
          aria-hidden
          importantForAccessibility="no-hide-descendants"
        >
          <Tile tile={{ ...frame, key: '0:0', scaleX: 1, scaleY: 1 }} picture={picture} />
          {vodBackgroundTiles(width, height, frame).map(tile => (
            <Tile key={tile.key} tile={tile} picture={picture} />
          ))}
          {dimLetterbox ? (
            <View
              style={[StyleSheet.absoluteFill, { backgroundColor: dimLetterbox === true ? DIMMED : dimLetterbox }]}
            />
          ) : null}
        </View>
      ) : null}
      {onBackdropPress ? (
        <Pressable style={StyleSheet.absoluteFill} accessible={false} tabIndex={-1} onPress={onBackdropPress} />
      ) : null}
      <View style={[styles.tile, { left: frame.left, top: frame.top, width: frame.width, height: frame.height }]}>
        <View
          style={[
            styles.canvas,
            {
              left: (frame.width - DESIGN_WIDTH) / 2,
              top: (frame.height - DESIGN_HEIGHT) / 2,
              transform: [{ scale }],
            },
          ]}
        >
          {picture ? <CanvasPicture {...picture} /> : null}
          <CanvasScaleContext value={scale}>{children}</CanvasScaleContext>
        </View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  root: { flex: 1, overflow: 'hidden', backgroundColor: '#252329' },
  untouched: { pointerEvents: 'none' },
  tile: { position: 'absolute', overflow: 'hidden' },
  canvas: { position: 'absolute', width: DESIGN_WIDTH, height: DESIGN_HEIGHT, overflow: 'hidden' },
})
