import { Pressable, StyleSheet, Text, View } from 'react-native'

import { formatGameCurrency } from '#/core/backend/walletAmounts'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { CandyJackpot } from '#/games/kit/widgets/CandyJackpot'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { FitText } from '#/ui/text/FitText'
import { homeLabelStyle, homeTitleStyle, typography } from '#/ui/theme'

import { CURRENCY_LABELS } from '../labels'
import type { RaceAsset } from '../protocol/round'
import type { DfjcSnapshot } from '../protocol/state'
import { racingArt } from '../racingAssets'
import { Plate, Tool } from './controls'
import { currencies } from './raceView'

export type RacingPanelKind = 'rules' | 'records' | 'trends' | 'result'

const COIN = 24
/** The balances stand in boxes of one height. */
const LARGEST_TEXT = 1.2

interface BalanceProps {
  code: RaceAsset
  value: string | undefined
  isOn: boolean
  isLocked: boolean
  disabled: boolean
  onPress: () => void
}

const Balance = ({ code, value, isOn, isLocked, disabled, onPress }: BalanceProps) => {
  const label = CURRENCY_LABELS[code]
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={`${label}余额 ${value === undefined ? '待更新' : formatGameCurrency(value, code)}`}
      accessibilityState={{ checked: isOn, disabled }}
      aria-checked={isOn}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.balance, isOn && styles.chosen, pressed && styles.pressed]}
    >
      <Picture
        source={style2UiImages.balancePanel}
        contentFit="fill"
        style={StyleSheet.absoluteFill}
        accessible={false}
      />
      <FitText maxFontSizeMultiplier={LARGEST_TEXT} style={[styles.balanceLabel, isOn && styles.chosenLabel]}>
        {label}
        {isLocked ? ' · 本局已选' : ''}
      </FitText>
      <AssetAmount
        asset={code === 'GOLD' ? 'gold' : 'candy'}
        value={value}
        size={COIN}
        maxFontSizeMultiplier={LARGEST_TEXT}
        textStyle={styles.amount}
      />
    </Pressable>
  )
}

export interface RaceHeaderProps {
  width: number
  snapshot: DfjcSnapshot
  /** Phase, number and countdown of the round. */
  roundLine: string
  currency: RaceAsset
  locked: string | null
  offered: readonly RaceAsset[]
  poolAmount: string | null | undefined
  showsPool: boolean
  muted: boolean
  onMute: () => void
  onAsset: (code: RaceAsset) => void
  onOpen: (panel: RacingPanelKind | 'ranking') => void
}

export const RaceHeader = (props: RaceHeaderProps) => {
  const { width, snapshot, roundLine, currency, locked, offered, poolAmount, showsPool, muted } = props
  const { onMute, onAsset, onOpen } = props
  const isBetting = snapshot.round?.phase === 'BETTING'
  return (
    <View style={styles.header}>
      <View style={styles.titleRow}>
        <Text accessibilityRole="header" style={[styles.title, width < 360 && styles.smallTitle]}>
          razo
        </Text>
        {showsPool ? <CandyJackpot amount={poolAmount} width={Math.min(200, width * 0.5)} /> : null}
      </View>
      <View style={styles.row}>
        <View accessibilityRole="radiogroup" accessibilityLabel="投入资产" style={styles.balances}>
          {currencies.map(code => (
            <Balance
              key={code}
              code={code}
              value={snapshot.me.wallets[code]?.availableBalance}
              isOn={code === currency}
              isLocked={code === locked}
              disabled={locked !== null || !isBetting || !offered.includes(code)}
              onPress={() => onAsset(code)}
            />
          ))}
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={muted ? '开启声音' : '关闭声音'}
          onPress={onMute}
          style={({ pressed }) => [styles.sound, pressed && styles.pressed]}
        >
          <Glyph name={muted ? 'volume-mute-outline' : 'volume-high-outline'} size={22} color="#FFFFFF" />
        </Pressable>
      </View>
      <View style={styles.row}>
        <Tool compact image={style2UiImages.rulesIcon} label="规则" onPress={() => onOpen('rules')} />
        <View style={styles.middle} />
        <Tool image={style2UiImages.recordButton} label="记录" onPress={() => onOpen('records')} />
        <Tool image={style2UiImages.rankingButton} label="排行榜" onPress={() => onOpen('ranking')} />
        <Tool image={racingArt.trendButton} label="走势" onPress={() => onOpen('trends')} />
      </View>
      {roundLine ? (
        <Plate style={styles.roundPlate}>
          <FitText minimumFontScale={0.7} maxFontSizeMultiplier={LARGEST_TEXT} style={styles.round}>
            {roundLine}
          </FitText>
        </Plate>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  header: { gap: 2, pointerEvents: 'box-none' },
  titleRow: {
    height: 39,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    pointerEvents: 'none',
  },
  title: {
    fontFamily: typography.brandDisplay,
    fontSize: 32,
    lineHeight: 42,
    color: '#FFE542',
    textShadowColor: '#2A1F4D',
    textShadowOffset: { width: 0, height: 2 },
    textShadowRadius: 1,
  },
  smallTitle: { fontSize: 26 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6, pointerEvents: 'box-none' },
  balances: { flex: 1, flexDirection: 'row', gap: 6 },
  balance: {
    flex: 1,
    minWidth: 0,
    height: 44,
    justifyContent: 'center',
    paddingHorizontal: 11,
    borderRadius: 15,
    borderWidth: 2,
    borderColor: 'transparent',
    overflow: 'hidden',
  },
  chosen: { borderColor: '#FFE344' },
  // Beside the coin, which is as high as both lines.
  balanceLabel: {
    ...homeLabelStyle,
    position: 'absolute',
    left: 16 + COIN,
    right: 6,
    top: 3,
    fontSize: 10,
    color: '#D9CDF5',
  },
  chosenLabel: { color: '#FFE89A' },
  amount: { marginTop: 12, color: '#FFFFFF', fontSize: 16 },
  sound: {
    width: 44,
    height: 44,
    borderRadius: 22,
    borderWidth: 2,
    borderColor: '#2A1F4D',
    backgroundColor: '#5A48B8',
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
  middle: { flex: 1, pointerEvents: 'none' },
  roundPlate: { alignSelf: 'center', maxWidth: '100%', paddingVertical: 2, pointerEvents: 'none' },
  round: { ...homeTitleStyle, fontSize: 13, lineHeight: 18, color: '#FFFFFF' },
})
