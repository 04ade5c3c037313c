import type { ReactNode } from 'react'
import {
  type ImageRequireSource,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native'

import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

interface ToolProps {
  image: ImageRequireSource
  label: string
  onPress: () => void
  compact?: boolean
}

/** A round button whose picture says what it opens. */
export const Tool = ({ image, label, onPress, compact = false }: ToolProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [compact ? styles.compactTool : styles.tool, pressed && styles.faded]}
  >
    <Picture
      source={image}
      contentFit="contain"
      style={compact ? styles.compactPicture : styles.picture}
      accessible={false}
    />
  </Pressable>
)

export interface ActionProps {
  label: string
  onPress: () => void
  disabled?: boolean
  style?: StyleProp<ViewStyle>
}

export const Action = ({ label, onPress, disabled = false, style }: ActionProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityState={{ disabled }}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.action, style, (pressed || disabled) && styles.faded]}
  >
    <Text style={styles.actionLabel}>{label}</Text>
  </Pressable>
)

export const Back = ({ onExit }: { onExit: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="返回娱乐"
    onPress={onExit}
    style={({ pressed }) => [styles.back, pressed && styles.faded]}
  >
    <Picture source={style2UiImages.back} contentFit="contain" style={StyleSheet.absoluteFill} accessible={false} />
  </Pressable>
)

/** A dark plate that keeps words readable over the race. */
export const Plate = ({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.plate, style]}>{children}</View>
)

const styles = StyleSheet.create({
  tool: { width: 44, height: 49, alignItems: 'center', justifyContent: 'center' },
  picture: { width: 44, height: 44 },
  compactTool: { width: 32, height: 44, alignItems: 'center', justifyContent: 'center' },
  compactPicture: { width: 26, height: 28 },
  faded: { opacity: 0.5 },
  action: {
    minHeight: 44,
    minWidth: 88,
    paddingHorizontal: 18,
    borderRadius: 22,
    borderWidth: 2,
    borderColor: '#2A1F4D',
    backgroundColor: '#FFE344',
    alignItems: 'center',
    justifyContent: 'center',
  },
  actionLabel: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, color: '#3A2668' },
  back: { width: 49, height: 48 },
  plate: {
    backgroundColor: 'rgba(30,24,56,0.78)',
    borderRadius: 14,
    paddingHorizontal: 12,
    paddingVertical: 5,
  },
})
