/*
 * Shows the featured flash items as a row of cards that snaps from one to the next, with dots to
 * jump to a card. The index of the current card joins the parts: scrolling and the dots both set
 * it, and it decides which card is full size and which dot is lit. It is stored with the step it
 * was measured in, so a new window width makes it void, while an effect scrolls the row back to
 * its start.
 */
import { useEffect, useRef, useState } from 'react'
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import type { FlashItem } from '#/core/commerce/flashActivity'
import type { FlashSalePhase } from '#/core/commerce/flashSaleRules'
import { Glyph } from '#/ui/icons/Glyph'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { Press } from '#/ui/press/Press'
import { homeLabelStyle, homeTitleStyle, palette } from '#/ui/theme'

import { ActivityPrice, saleRed, SaleProgress } from './FlashPrices'
import { featuredLabel } from './flashTexts'

/**
 * Serves both as the gap between the cards and as a part of step. If they differed, snapping would
 * drift further off with each card.
 */
const GAP = 12
/**
 * Taken off the page's width once, so it stands for both sides together.
 */
const PAGE_PADDING = 24
const WIDEST_PAGE = 480

export interface FeaturedProductsProps {
  items: readonly FlashItem[]
  phase: FlashSalePhase
  onView: (item: FlashItem) => void
}

const FeaturedCard = ({
  item,
  phase,
  width,
  isCurrent,
  onView,
}: Omit<FeaturedProductsProps, 'items'> & { item: FlashItem; width: number; isCurrent: boolean }) => {
  const { name, image, featuredImage } = item
  // The featured picture counts only if there is one and it differs from the ordinary one. It may
  // then fill the square and lose its edges; the ordinary picture is shown whole.
  const hasOwnPicture = featuredImage.uri !== '' && featuredImage.uri !== image.uri
  return (
    <Press
      label={`查看主推商品${name}详情`}
      onPress={() => onView(item)}
      style={[styles.card, { width }, !isCurrent && styles.aside]}
    >
      <ProductThumbnail
        source={hasOwnPicture ? featuredImage : image}
        label={name}
        contentFit={hasOwnPicture ? 'cover' : 'contain'}
        style={{ width, height: width }}
      />
      <View style={styles.badge}>
        <Glyph name="flash" size={11} color="#FFFFFF" />
        <Text style={styles.badgeText}>{featuredLabel(item, phase)}</Text>
      </View>
      <View style={styles.foot}>
        <ProductThumbnail source={image} label={`${name}缩略图`} contentFit="contain" style={styles.thumbnail} />
        <View style={styles.words}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <ActivityPrice compact item={item} />
        </View>
      </View>
      <View style={styles.progress}>
        <SaleProgress featured item={item} />
      </View>
    </Press>
  )
}

/** The sale's best items, one at a time; the caller keys it by sale. */
export const FeaturedProducts = ({ items, phase, onView }: FeaturedProductsProps) => {
  // A window 400 wide gives a page of 376, cards of 233 and a step of 245. The row ends in a
  // padding of pageWidth less width, here 143, so that the last card can also come to rest at the
  // left edge of a view that wide.
  const pageWidth = Math.min(useWindowDimensions().width, WIDEST_PAGE) - PAGE_PADDING
  const width = Math.round(pageWidth * 0.62)
  const step = width + GAP
  const scroller = useRef<ScrollView>(null)
  // Belongs to one step: another width of the window begins at the first card.
  const [place, setPlace] = useState({ step, index: 0 })
  // The index is worked out anew at each render: 0 if it was stored for another step, and no
  // further than the last item if the list has become shorter.
  const index = place.step === step ? Math.min(place.index, items.length - 1) : 0
  // Moves the row itself, which would otherwise keep its old offset while index already says 0.
  // Nothing is animated, as this follows a change of layout and not a touch.
  useEffect(() => scroller.current?.scrollTo({ x: 0, animated: false }), [step])

  // Stands below the hooks because React needs them called in the same order on every render, with
  // or without items.
  if (items.length === 0) return null
  // Sets the index at once rather than waiting for the scroll event, so that the dot answers the
  // touch directly.
  const show = (next: number) => {
    setPlace({ step, index: next })
    scroller.current?.scrollTo({ x: next * step, animated: false })
  }
  return (
    <View style={styles.carousel}>
      <ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        snapToInterval={step}
        disableIntervalMomentum
        decelerationRate="fast"
        scrollEventThrottle={100}
        onScroll={event => {
          // The card whose start is nearest: with a step of 245, an offset of 100 rounds to 0 and
          // one of 130 to 1. The limits below matter when the row is pulled past an end, where the
          // offset can be negative or too large.
          const nearest = Math.round(event.nativeEvent.contentOffset.x / step)
          setPlace({ step, index: Math.max(0, Math.min(nearest, items.length - 1)) })
        }}
        contentContainerStyle={[styles.cards, items.length > 1 && { paddingRight: pageWidth - width }]}
      >
        {items.map((item, at) => (
          <FeaturedCard
            key={item.id}
            item={item}
            phase={phase}
            width={width}
            isCurrent={at === index}
            onView={onView}
          />
        ))}
      </ScrollView>
      {items.length > 1 ? (
        <View style={styles.dots}>
          {items.map(({ id }, at) => (
            <Press
              key={id}
              label={`查看第${at + 1}个主推商品`}
              accessibilityState={{ selected: at === index }}
              onPress={() => show(at)}
              style={styles.place}
            >
              <View style={[styles.dot, at === index && styles.currentDot]} />
            </Press>
          ))}
        </View>
      ) : null}
    </View>
  )
}

/**
 * The scale in aside changes only how a card is drawn, not the room it takes, so step holds for
 * the small cards too. The dots' negative margins take 32 off the 44 that a place is high, which
 * leaves the row 12 in the layout while the touch area stays whole.
 */
const styles = StyleSheet.create({
  carousel: { gap: 10 },
  cards: { gap: GAP },
  card: { borderRadius: 20, overflow: 'hidden', backgroundColor: palette.white },
  aside: { transform: [{ scale: 0.9 }] },
  badge: {
    position: 'absolute',
    top: 10,
    left: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 10,
    backgroundColor: saleRed,
  },
  badgeText: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: palette.white },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 10, paddingTop: 8 },
  thumbnail: { width: 38, height: 38, borderRadius: 8 },
  words: { flex: 1, minWidth: 0 },
  name: { ...homeTitleStyle, fontSize: 13, lineHeight: 19, color: palette.ink },
  progress: { paddingHorizontal: 10, paddingTop: 6, paddingBottom: 8 },
  dots: { flexDirection: 'row', justifyContent: 'center', marginVertical: -16 },
  // A finger needs this much, the picture little of it.
  place: { flexShrink: 1, width: 44, height: 44, justifyContent: 'center', paddingHorizontal: 6 },
  dot: { height: 5, borderRadius: 3, backgroundColor: 'rgba(105, 80, 232, 0.25)' },
  currentDot: { backgroundColor: palette.violet },
})
