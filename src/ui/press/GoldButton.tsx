import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { SportGradient } from '../backdrop/SportGradient'
import { formatOwnText } from '../text/ownText'
import { glaze, homeTitleStyle } from '../theme'

const refinedGold = { colors: ['#FFF58D', '#FFE95B', '#FFCE31'], middleStop: 0.26 }
const plainGold = { colors: ['#FFF36A', '#FFE43E', '#FFC31D'], middleStop: 0.4 }

export interface GoldButtonProps {
  label: string
  /** Spoken in place of the label, where the label alone says too little. */
  spoken?: string
  onPress: () => void
  busy?: boolean
  disabled?: boolean
  compact?: boolean
  flat?: boolean
  refined?: boolean
}

/** The one action of a page. */
export const GoldButton = ({
  label,
  spoken = label,
  onPress,
  busy = false,
  disabled = false,
  compact = false,
  flat = false,
  refined = true,
}: GoldButtonProps) => {
  const blocked = busy || disabled
  // In this order: a later variant overrides an earlier one.
  const variants = (['refined', 'compact', 'flat'] as const).filter(name => ({ refined, compact, flat })[name])
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={formatOwnText(spoken)}
      accessibilityState={{ disabled: blocked, busy }}
      disabled={blocked}
      onPress={onPress}
      style={({ pressed }) => [
        faces.plain,
        variants.map(name => faces[name]),
        disabled && (refined ? faces.disabledRefined : faces.disabled),
        pressed && faces.pressed,
      ]}
    >
      {disabled || (flat && !refined) ? null : <SportGradient vertical {...(refined ? refinedGold : plainGold)} />}
      {refined && !flat && !disabled ? <View style={faces.shine} pointerEvents="none" /> : null}
      {busy ? (
        <ActivityIndicator color={glaze.plum} />
      ) : (
        <AssetText
          adjustsFontSizeToFit
          minimumFontScale={0.5}
          iconSize={flat ? 20 : compact ? 24 : 28}
          onGold={!disabled}
          style={[
            labels.plain,
            disabled && labels.disabledPlain,
            variants.map(name => labels[name]),
            disabled && labels.disabled,
          ]}
        >
          {label}
        </AssetText>
      )}
    </Pressable>
  )
}

const faces = StyleSheet.create({
  plain: {
    minHeight: 60,
    borderRadius: 20,
    paddingHorizontal: 16,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFE43E',
    borderBottomWidth: 3,
    borderBottomColor: '#E8A512',
  },
  refined: { minHeight: 56, borderRadius: 18, borderBottomWidth: 2, borderBottomColor: '#F0B422' },
  compact: { minHeight: 48, borderRadius: 16 },
  flat: { minHeight: 44, borderRadius: 6, borderBottomWidth: 0 },
  disabled: { backgroundColor: '#D5D3D9', borderBottomColor: '#C2C0C8' },
  disabledRefined: { backgroundColor: '#DDD6EA', borderBottomColor: '#CDC4DE' },
  pressed: { opacity: 0.8, transform: [{ scale: 0.985 }] },
  shine: {
    position: 'absolute',
    top: 0,
    left: 14,
    right: 14,
    height: 2,
    borderRadius: 1,
    backgroundColor: 'rgba(255,255,255,0.75)',
  },
})

const labels = StyleSheet.create({
  plain: { ...homeTitleStyle, fontSize: 28, color: glaze.plum, textAlign: 'center' },
  disabledPlain: { fontSize: 25 },
  refined: { fontSize: 23 },
  compact: { fontSize: 20 },
  flat: { fontSize: 16 },
  disabled: { color: '#7D748F' },
})
