/*
 * Supplies the shared look of the cream panels: one palette and a few small components that draw
 * headings, cards, notes, amounts and buttons. None of them keeps state; they draw what their
 * props say, and the button hands presses to its caller. Ink, muted text and card edges come from
 * `paper`, so a change there reaches the style sheet too.
 */
import type { ReactNode } from 'react'
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Picture } from '#/ui/picture/Picture'
import { homeLabelStyle, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { racingArt } from '../racingAssets'

/** Ink and colours of the cream panels. */
export const paper = {
  ground: '#FFF7E8',
  edge: '#E8D3B0',
  ink: '#3B2D4E',
  muted: '#77657C',
  gain: '#4D7051',
  loss: '#A45740',
} as const

/**
 * The frame picture fills the heading behind the text and is stretched to it, not cropped. It is
 * hidden from screen readers, which meet only the text, announced as a header.
 */
export const Heading = ({ children }: { children: ReactNode }) => (
  <View style={styles.heading}>
    <Picture source={racingArt.rulesTitleFrame} contentFit="fill" style={StyleSheet.absoluteFill} accessible={false} />
    <Text accessibilityRole="header" style={styles.headingText}>
      {children}
    </Text>
  </View>
)

export const Card = ({ children }: { children: ReactNode }) => <View style={styles.card}>{children}</View>

export const Note = ({ children }: { children: ReactNode }) => <Text style={styles.note}>{children}</Text>

/** An amount with its name. What earlier races were played for has no picture any more. */
export const Money = ({ label, asset, value }: { label: string; asset: string; value: string }) => (
  <View style={styles.money}>
    <Text style={styles.label}>{label}</Text>
    {asset === 'CANDY' || asset === 'GOLD' ? (
      <AssetAmount asset={asset === 'GOLD' ? 'gold' : 'candy'} value={value} size={17} textStyle={styles.amount} />
    ) : (
      <Text style={[styles.amount, styles.plain]}>
        {value} {asset}
      </Text>
    )}
  </View>
)

interface PanelButtonProps {
  label: string
  onPress: () => void
  disabled?: boolean
  /**
   * Left undefined, the button is not announced as something selectable at all; `false` is
   * announced as not selected.
   */
  selected?: boolean
  style?: StyleProp<ViewStyle>
}

/**
 * Later styles win: a background passed in `style` gives way to the selected yellow, and a
 * disabled button has opacity 0.5 even if 0.7 for pressed also applies.
 */
export const PanelButton = ({ label, onPress, disabled = false, selected, style }: PanelButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityState={{ disabled, ...(selected !== undefined && { selected }) }}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [
      styles.button,
      style,
      selected && styles.selected,
      pressed && styles.pressed,
      disabled && styles.disabled,
    ]}
  >
    <Text style={styles.buttonLabel}>{label}</Text>
  </Pressable>
)

/**
 * Declared below the components that use it, which works because they read it only when they
 * render. Theme styles are spread first so that the sizes and colours after them win.
 */
const styles = StyleSheet.create({
  heading: { height: 50, alignItems: 'center', justifyContent: 'center', paddingBottom: 7 },
  headingText: { ...homeTitleStyle, fontSize: 17, lineHeight: 23, color: paper.ink },
  card: {
    gap: 8,
    padding: 13,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: paper.edge,
    backgroundColor: '#FFFDF8',
  },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: paper.ink },
  money: { flexDirection: 'row', alignItems: 'center', gap: 6, minWidth: 0, flexShrink: 1 },
  label: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: paper.muted },
  amount: { fontSize: 15, lineHeight: 20, color: paper.ink },
  plain: { ...homeTitleStyle },
  button: {
    minHeight: 44,
    alignSelf: 'center',
    paddingHorizontal: 18,
    borderRadius: 22,
    backgroundColor: '#DDD9D6',
    alignItems: 'center',
    justifyContent: 'center',
  },
  selected: { backgroundColor: '#FFDE7B' },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.5 },
  buttonLabel: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: paper.ink },
})
