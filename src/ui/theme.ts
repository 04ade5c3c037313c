import { Platform, StyleSheet, type TextStyle, type ViewStyle } from 'react-native'

export const palette = {
  ink: '#12131A',
  inkMuted: '#6D6F78',
  surface: '#FFFFFF',
  canvas: '#F5F2EC',
  canvasStrong: '#ECE7DE',
  line: '#E4DED4',
  night: '#090B22',
  violet: '#6950E8',
  cyan: '#27C7E8',
  gold: '#E7C46A',
  goldSoft: '#F3E4B6',
  coral: '#F05B63',
  success: '#287D5B',
  white: '#FFFFFF',
  scrim: 'rgba(7, 8, 20, 0.58)',
} as const

/** The violet family of glaze and porcelain: words, lines and quiet grounds on the pale panels. */
export const glaze = {
  plum: '#513275',
  /** Secondary text on porcelain, dark enough at small sizes. */
  plumMuted: '#6C5C8C',
  action: '#67528C',
  indigo: '#383A70',
  lilac: '#A17DE7',
  lilacLine: '#E6DCF5',
  lilacPale: '#F3EDFC',
  porcelain: '#FBF9FF',
  swoosh: '#FFE344',
  danger: '#C23B47',
  /** What a field asks for, until something is typed. */
  placeholder: '#766A8F',
} as const

export const spacing = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32 } as const

export const typography = {
  regular: 'HalvaneSansRegular',
  medium: 'HalvaneSansMedium',
  display: 'HalvaneSansBold',
  brandDisplay: 'PelwynBrandDisplay',
  promo: 'HalvanePromo',
  numeric: 'HalvaneSansMedium',
  rounded: 'HalvaneSansMedium',
} as const

export const systemTypography = {
  regular: 'sans-serif',
  // Only Android knows the medium face by a name of its own; a browser would fall back to a serif.
  medium: Platform.OS === 'web' ? 'sans-serif' : 'sans-serif-medium',
  display: 'sans-serif',
  promo: 'sans-serif',
  numeric: 'sans-serif',
  rounded: 'sans-serif',
} as const

export const homeTextStyle = {
  fontFamily: systemTypography.regular,
  fontWeight: '400',
  fontStyle: 'normal',
} satisfies TextStyle
export const homeLabelStyle = { ...homeTextStyle, fontWeight: '500' } satisfies TextStyle
export const homeTitleStyle = { ...homeTextStyle, fontWeight: '600' } satisfies TextStyle
export const homeDisplayStyle = { ...homeTextStyle, fontFamily: 'CandyRounded' } satisfies TextStyle
export const homePlayfulStyle = { ...homeTextStyle, fontFamily: 'CandyHandwritten' } satisfies TextStyle
export const homeNumberStyle: TextStyle = { ...homeTitleStyle, fontVariant: ['tabular-nums'] }

export const lifestylePanelStyle = {
  backgroundColor: glaze.porcelain,
  borderRadius: 20,
  borderTopWidth: 1,
  borderTopColor: palette.white,
  boxShadow: '0 6px 18px rgba(91, 63, 168, 0.16)',
} satisfies ViewStyle

/** The hairline between the rows of a list. */
export const rowLineStyle = {
  borderBottomWidth: StyleSheet.hairlineWidth,
  borderBottomColor: '#DCD0EE',
} satisfies ViewStyle

/** What tells of an operation whose outcome is open. */
export const openOutcomeStyle = { backgroundColor: '#FFF7DC', borderColor: '#F6E3A1' } satisfies ViewStyle

export const lifestyleDialogStyle = {
  backgroundColor: palette.white,
  borderRadius: 8,
  boxShadow: '0 12px 32px rgba(41, 30, 69, 0.24)',
} satisfies ViewStyle

export const lifestyleOverlayColor = 'rgba(41,30,69,0.48)'

export const secondaryActionStyle = {
  minWidth: 44,
  minHeight: 44,
  backgroundColor: 'transparent',
  borderWidth: 0,
  borderRadius: 0,
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 5,
  paddingHorizontal: 12,
  paddingVertical: 8,
} satisfies ViewStyle
export const secondaryActionLabelStyle = {
  ...homeLabelStyle,
  color: glaze.action,
  fontSize: 13,
  lineHeight: 18,
  textDecorationLine: 'underline',
} satisfies TextStyle
export const secondaryActionPressedStyle = { opacity: 0.55 } satisfies ViewStyle
/** For cards and tiles, whose pictures would fade too much. */
export const cardPressedStyle = { opacity: 0.85, transform: [{ scale: 0.985 }] } satisfies ViewStyle
export const disabledActionStyle = { opacity: 0.45 } satisfies ViewStyle
export const headerActionStyle = secondaryActionStyle
export const headerActionPressedStyle = { opacity: 0.55 } satisfies ViewStyle

export const contentMaxWidth = 393
