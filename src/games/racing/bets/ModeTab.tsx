/*
 * Draws one bet mode as a tab: a picture stretched over the whole pressable area, with the
 * multiplier written over it. It holds no state of its own. `isOn` comes from the parent and picks
 * the picture, the text colour and the selected state told to assistive technology, while a press
 * does nothing but call `onPress`.
 */
import { Pressable, StyleSheet, Text } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { FitText } from '#/ui/text/FitText'
import { homeTitleStyle } from '#/ui/theme'

import { MODE_LABELS, modeArt } from '../labels'
import type { DfjcMode } from '../protocol/options'

interface TabProps {
  mode: DfjcMode
  multiplier: string | undefined
  isOn: boolean
  onPress: () => void
}

export const ModeTab = ({ mode, multiplier, isOn, onPress }: TabProps) => (
  <Pressable
    accessibilityRole="tab"
    accessibilityLabel={`${MODE_LABELS[mode]}，倍率 ${multiplier}`}
    aria-selected={isOn}
    onPress={onPress}
    style={styles.tab}
  >
    <Picture
      source={modeArt[mode][Number(isOn)]}
      contentFit="fill"
      style={StyleSheet.absoluteFill}
      accessible={false}
    />
    {mode === 'champion' ? (
      <FitText allowFontScaling={false} style={[styles.tabWord, isOn && styles.tabOn]}>
        {MODE_LABELS.champion}
      </FitText>
    ) : null}
    <Text allowFontScaling={false} numberOfLines={1} style={[styles.odds, isOn && styles.tabOn]}>
      ×{multiplier}
    </Text>
  </Pressable>
)

/**
 * Percentages keep the words in place on the picture as the tab's width changes. The negative
 * margins pull a line up by about half its height, 9 of 18 and 7 of 13, so `top` marks its middle.
 */
const styles = StyleSheet.create({
  tab: { flex: 1, aspectRatio: 288 / 168 },
  tabWord: {
    ...homeTitleStyle,
    position: 'absolute',
    top: '45%',
    left: '19%',
    width: '62%',
    marginTop: -9,
    textAlign: 'center',
    fontSize: 15,
    lineHeight: 18,
    fontWeight: '900',
    color: '#FFFFFF',
  },
  odds: {
    ...homeTitleStyle,
    position: 'absolute',
    top: '75%',
    width: '100%',
    marginTop: -7,
    textAlign: 'center',
    fontSize: 12,
    lineHeight: 13,
    color: '#FFE89A',
  },
  tabOn: { color: '#513275' },
})
