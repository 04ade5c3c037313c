import { Pressable, StyleSheet, View } from 'react-native'

import { useSessionValue } from '#/core/session/useAppSession'
import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { GAME_SERVICE_UNAVAILABLE } from '#/games/kit/page/recoverGameError'

import { ReadableText } from '#/games/kit/widgets/ReadableText'
import type { betNotice } from '../model/betRules'
import type { BetAsset } from '../model/readers'
import type { VodRoundRecord } from '../model/records'
import type { VodPhase } from '../model/timeline'

/** Between the scene and the controls there is room for two lines. */
const MOST_GROWTH = 1.5

export interface RoundHintInputs {
  phase: VodPhase
  settlement: VodRoundRecord | null
  isSwitching: boolean
  hasBet: boolean
  asset: BetAsset
}

/** What the user may expect now. */
export const roundHint = ({ phase, settlement, isSwitching, hasBet, asset }: RoundHintInputs): string => {
  const hope = `成功躲避后返还${vodAssetNames[asset]}`
  if (phase === 'result') return settlement ? (settlement.won ? hope : '本期未获得返还') : '本轮未参与'
  if (phase === 'hunt') return '糖果杀手正在寻找躲藏的玩家'
  if (isSwitching) return '正在切换躲藏房间…'
  return hasBet ? hope : '快选个房间躲起来，糖果杀手要来了'
}

export const RoundHint = ({ text }: { text: string }) => (
  <View style={[styles.line, styles.hint]} aria-live="polite" accessibilityLiveRegion="polite">
    <ReadableText size={29} maxFontSizeMultiplier={MOST_GROWTH} shadowed style={styles.hintText}>
      {text}
    </ReadableText>
  </View>
)

/** The channel tries again by itself, but not at once. */
export const ConnectionBanner = ({ onPress }: { onPress: () => void }) => {
  const scale = useVodCanvasScale()
  const isConnecting = useSessionValue(({ connectionState }) => connectionState === 'connecting')
  return (
    <Pressable
      accessibilityRole="button"
      aria-busy={isConnecting}
      aria-live="polite"
      accessibilityLiveRegion="polite"
      onPress={onPress}
      style={({ pressed }) => [
        styles.line,
        styles.connection,
        { minHeight: 44 / scale },
        (pressed || isConnecting) && styles.pressed,
      ]}
    >
      <View style={[styles.panel, styles.connectionPanel]}>
        <ReadableText size={25} maxFontSizeMultiplier={MOST_GROWTH}>
          {GAME_SERVICE_UNAVAILABLE}
        </ReadableText>
        <ReadableText size={25} maxFontSizeMultiplier={MOST_GROWTH} style={styles.reconnect}>
          点击重连
        </ReadableText>
      </View>
    </Pressable>
  )
}

interface NoticeProps {
  notice: NonNullable<ReturnType<typeof betNotice>>
  onPress: () => void
}

/** Something about the user's stakes that must not be overlooked, with the way out of it. */
export const OperationNotice = ({ notice: { text, action, isBusy, isDisabled }, onPress }: NoticeProps) => {
  const scale = useVodCanvasScale()
  return (
    <View style={[styles.line, styles.panel, styles.notice]} aria-live="polite" accessibilityLiveRegion="polite">
      <ReadableText size={30} style={styles.centred}>
        {text}
      </ReadableText>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={action}
        aria-busy={isBusy}
        disabled={isDisabled}
        onPress={onPress}
        style={({ pressed }) => [
          styles.action,
          { minHeight: 44 / scale },
          isDisabled && styles.disabled,
          pressed && styles.pressed,
        ]}
      >
        <ReadableText size={32} style={styles.actionText}>
          {action}
        </ReadableText>
      </Pressable>
    </View>
  )
}

const styles = StyleSheet.create({
  line: { position: 'absolute', left: 205, right: 205 },
  centred: { textAlign: 'center' },
  hint: { bottom: 310, zIndex: 45, pointerEvents: 'none' },
  hintText: { fontWeight: '400', textAlign: 'center' },
  panel: { borderRadius: 32, backgroundColor: 'rgba(27,21,51,0.94)' },
  connection: { bottom: 286, zIndex: 110, justifyContent: 'flex-end' },
  connectionPanel: {
    minHeight: 64,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    columnGap: 24,
  },
  reconnect: { textDecorationLine: 'underline' },
  notice: { bottom: 290, zIndex: 70, alignItems: 'center', gap: 20, padding: 28 },
  action: {
    justifyContent: 'center',
    paddingHorizontal: 48,
    borderRadius: 66,
    backgroundColor: '#FFE344',
  },
  actionText: { color: '#3B2A5E' },
  disabled: { opacity: 0.5 },
  pressed: { opacity: 0.7 },
})
