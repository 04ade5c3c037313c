import { use } from 'react'
import { ActivityIndicator, StyleSheet, Text } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { Glyph, type GlyphName } from '../icons/Glyph'
import { formatOwnText } from '../text/ownText'
import { glaze, headerActionStyle, homeLabelStyle, secondaryActionLabelStyle, secondaryActionStyle } from '../theme'
import { HeaderInk, useCrowdedHeader } from './headerInk'
import { Press } from './Press'

export interface ActionProps {
  label: string
  onPress: () => void
  busy?: boolean
  disabled?: boolean
  icon?: GlyphName
  /** Spoken in place of the label, where the label alone says too little. */
  spoken?: string
}

const pressOf = ({ label, spoken, busy, disabled, onPress }: ActionProps) => ({
  label: formatOwnText(spoken ?? label),
  busy,
  disabled,
  onPress,
})

/** The other choice beside the gold button: porcelain with a lilac edge. `danger` is for what cannot be undone. */
export const SecondaryButton = ({ danger = false, ...action }: ActionProps & { danger?: boolean }) => {
  const color = danger ? glaze.danger : glaze.plum
  return (
    <Press {...pressOf(action)} style={styles.secondary}>
      {action.busy ? (
        <ActivityIndicator color={color} />
      ) : (
        <>
          {action.icon ? <Glyph name={action.icon} size={18} color={color} /> : null}
          <AssetText adjustsFontSizeToFit minimumFontScale={0.6} style={[styles.secondaryLabel, { color }]}>
            {action.label}
          </AssetText>
        </>
      )}
    </Press>
  )
}

/** A quiet action that looks like a word in the page; `light` as it stands in a page header. */
export const TextButton = ({ light = false, ...action }: ActionProps & { light?: boolean }) => {
  const ink = use(HeaderInk)
  const color = ink ?? glaze.action
  const crowded = useCrowdedHeader()
  return (
    <Press {...pressOf(action)} style={secondaryActionStyle}>
      {action.busy ? <ActivityIndicator size="small" color={color} /> : null}
      {action.icon && !action.busy && !crowded ? <Glyph name={action.icon} size={16} color={color} /> : null}
      <Text style={[secondaryActionLabelStyle, light && styles.lightLabel, ink !== null && { color: ink }]}>
        {formatOwnText(action.label)}
      </Text>
    </Press>
  )
}

/** A mark alone, 44 by 44, as headers use it for back and close. */
export const IconButton = ({
  icon,
  label,
  onPress,
  color,
  size = 24,
  disabled = false,
  busy = false,
}: {
  icon: GlyphName
  /** Spoken only. */
  label: string
  onPress: () => void
  color?: string
  size?: number
  disabled?: boolean
  busy?: boolean
}) => {
  const ink = use(HeaderInk)
  const drawn = color ?? ink ?? glaze.plum
  return (
    <Press label={label} disabled={disabled} busy={busy} onPress={onPress} style={[headerActionStyle, styles.icon]}>
      {busy ? <ActivityIndicator size="small" color={drawn} /> : <Glyph name={icon} size={size} color={drawn} />}
    </Press>
  )
}

const styles = StyleSheet.create({
  secondary: {
    minHeight: 44,
    minWidth: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: glaze.lilacLine,
    backgroundColor: glaze.porcelain,
  },
  secondaryLabel: { ...homeLabelStyle, fontSize: 15, lineHeight: 22 },
  lightLabel: { color: glaze.plum },
  icon: { paddingHorizontal: 0, paddingVertical: 0 },
})
