import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Glyph } from '#/ui/icons/Glyph'
import { Press } from '#/ui/press/Press'
import { homeTitleStyle } from '#/ui/theme'

// In a view of its own, else a browser paints it under the button's face.
const Spark = () => (
  <View>
    <Glyph name="sparkles" size={23} color="#F0A52E" />
  </View>
)

export interface OpenBoxButtonProps {
  label: string
  disabled: boolean
  busy: boolean
  onPress: () => void
}

export const OpenBoxButton = ({ label, disabled, busy, onPress }: OpenBoxButtonProps) => (
  <Press
    label={label}
    onPress={onPress}
    disabled={disabled}
    busy={busy}
    style={[styles.button, disabled && !busy && styles.disabled]}
    pressedStyle={styles.pressed}
  >
    <View style={styles.face} pointerEvents="none">
      <SportGradient vertical colors={['#FFFBEA', '#FFE36A', '#FFCE42']} middleStop={0.58} />
      <View style={styles.stripe} />
      <View style={styles.rim} />
    </View>
    {busy ? (
      <ActivityIndicator color="#63318B" />
    ) : (
      <>
        <Spark />
        <Text maxFontSizeMultiplier={1.3} style={styles.label}>
          {label}
        </Text>
        <Spark />
      </>
    )}
  </Press>
)

const styles = StyleSheet.create({
  button: {
    minHeight: 58,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    paddingHorizontal: 20,
    borderRadius: 29,
    boxShadow: '0 3px 0 #B79BE6, 0 8px 18px rgba(91, 63, 168, 0.24)',
  },
  disabled: { opacity: 0.55 },
  pressed: { opacity: 0.86, transform: [{ translateY: 1 }] },
  face: { ...StyleSheet.absoluteFill, borderRadius: 29, overflow: 'hidden' },
  stripe: {
    position: 'absolute',
    top: 7,
    left: 26,
    width: '44%',
    height: 7,
    borderRadius: 4,
    backgroundColor: 'rgba(255, 255, 255, 0.7)',
  },
  rim: { ...StyleSheet.absoluteFill, borderRadius: 29, borderWidth: 1.5, borderColor: 'rgba(255, 255, 255, 0.75)' },
  label: { ...homeTitleStyle, fontSize: 27, lineHeight: 36, color: '#63318B' },
})
