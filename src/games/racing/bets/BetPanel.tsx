import { useRef, useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'

import { decimalAmount, decimalUnits } from '#/core/backend/gameDecimals'
import { formatGameCurrency } from '#/core/backend/walletAmounts'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { Glyph } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { homeLabelStyle, homeTitleStyle } from '#/ui/theme'

import { CURRENCY_LABELS, MODE_LABELS, modeArt, type Selection, selectionName } from '../labels'
import { type AnyDfjcMode, type DfjcMode, isSideMode } from '../protocol/options'
import type { DfjcBetInput } from '../protocol/orders'
import type { RaceAsset } from '../protocol/round'
import type { DfjcSnapshot } from '../protocol/state'
import { Back } from '../screen/controls'
import { selectionOf } from '../session/betObstacle'
import type { DfjcOnlineSession } from '../session/DfjcOnlineSession'
import { BetOption, iconOf } from './BetOption'
import { ModeTab } from './ModeTab'
import { PanelAmount, PanelText } from './panelTexts'

const isShownMode = (mode: AnyDfjcMode): mode is DfjcMode => mode in modeArt

/** Empty when nothing is staked, however that is written. */
const stakedAmount = (total: string | undefined) => {
  const units = decimalUnits(total ?? '0')
  return units > 0n ? decimalAmount(units) : ''
}

interface BetPanelProps {
  snapshot: DfjcSnapshot
  currency: RaceAsset
  height: number
  /** Why no bets are taken; empty while they are. */
  disabledReason: string
  /** A bet that the user may send again. */
  retryOrder: DfjcBetInput | null
  /** The safe area below. */
  bottom: number
  session: Pick<DfjcOnlineSession, 'bet' | 'recover'>
  onExit: () => void
}

/** Where the user picks a mode, a choice and a stake. Every round gets a new one. */
export const BetPanel = (props: BetPanelProps) => {
  const { snapshot, currency, height, disabledReason, retryOrder, bottom, session, onExit } = props
  const { config, me, round } = snapshot
  const [pickedMode, setPickedMode] = useState<DfjcMode>('champion')
  const [picked, setPicked] = useState<Partial<Record<DfjcMode, Selection>>>({})
  /** Undefined until the first amounts are known, null when the chosen one is no longer taken. */
  const [chosenStake, setStake] = useState<string | null | undefined>(undefined)
  const [isMenuOpen, setMenuOpen] = useState(false)
  const stakePicks = useRef(0)

  const modes = config.modes.filter(isShownMode)
  const mode = modes.find(shown => shown === pickedMode) ?? modes[0]
  const options: readonly Selection[] = !mode ? [] : isSideMode(mode) ? config.sides[mode] : config.runnerIds
  const option = options.find(shown => mode && shown === picked[mode]) ?? options[0]
  const index = options.findIndex(shown => shown === option)

  const [firstStake] = config.betAmounts
  const initialStake = chosenStake === undefined ? firstStake : chosenStake
  const stake = initialStake && config.betAmounts.includes(initialStake) ? initialStake : null
  // An amount that was taken away stays unchosen, even when it comes back.
  if (chosenStake === undefined ? firstStake !== undefined : chosenStake !== null && !stake) setStake(stake)

  const isOpen = disabledReason === '' && config.assetCodes.includes(currency)
  const canChoose = isOpen && mode !== undefined && option !== undefined && config.betAmounts.length > 0
  const canPlace = canChoose && stake !== null
  const icon = iconOf(currency)
  const money = (amount: string, code: RaceAsset = currency) =>
    `${formatGameCurrency(amount, code)}${CURRENCY_LABELS[code]}`

  const place = async () => {
    setMenuOpen(false)
    if (!round || !stake || !mode || option === undefined) return
    const pick = stakePicks.current
    const refused = await session.bet(mode, option, stake, currency, round)
    // A stake that was picked meanwhile stays.
    if (refused && pick === stakePicks.current) setStake(now => (now === stake ? null : now))
  }

  const pickStake = (amount: string) => {
    stakePicks.current++
    setStake(amount)
    setMenuOpen(false)
  }

  const isOfRound = ({ roundId, ruleVersion }: DfjcBetInput) =>
    roundId === round?.roundId && ruleVersion === round.ruleVersion
  const retry = retryOrder && isOfRound(retryOrder) ? retryOrder : null

  return (
    <View style={[styles.panel, { height, paddingBottom: Math.max(5, bottom) }]}>
      <View style={styles.titleBar}>
        <PanelText numberOfLines={2} style={styles.title}>
          {disabledReason || (mode ? MODE_LABELS[mode] : '等待玩法配置')}
        </PanelText>
        <PanelText numberOfLines={1} style={styles.roundNumber}>
          第 {round?.roundNumber} 场
        </PanelText>
      </View>

      <View accessibilityRole="tablist" style={styles.tabs}>
        {modes.map(shown => (
          <ModeTab
            key={shown}
            mode={shown}
            multiplier={config.payoutMultipliers[shown]}
            isOn={shown === mode}
            onPress={() => {
              setPickedMode(shown)
              setMenuOpen(false)
            }}
          />
        ))}
      </View>

      <ScrollView style={styles.scroll} contentContainerStyle={styles.options} accessibilityRole="radiogroup">
        {options.map((shown, at) => (
          <BetOption
            key={shown}
            option={shown}
            staked={mode ? stakedAmount(me.totals[mode][at]) : ''}
            currency={currency}
            isOn={shown === option}
            onPress={() => {
              if (mode) setPicked(now => ({ ...now, [mode]: shown }))
              setMenuOpen(false)
            }}
          />
        ))}
      </ScrollView>

      <View style={styles.line}>
        <PanelText style={styles.lineLabel}>所选投入／限额</PanelText>
        <View style={styles.limits}>
          <PanelAmount asset={icon} value={mode && me.totals[mode][index]} size={14} textStyle={styles.lineAmount} />
          <PanelText style={styles.lineLabel}>／</PanelText>
          <PanelAmount
            asset={icon}
            value={mode && config.limits[mode][index]}
            size={14}
            textStyle={styles.lineAmount}
          />
        </View>
      </View>
      <View style={styles.line}>
        <PanelText style={styles.lineLabel}>本场总投入</PanelText>
        {retry ? (
          <Pressable
            accessibilityRole="button"
            accessibilityState={{ disabled: disabledReason !== '' }}
            disabled={disabledReason !== ''}
            onPress={() => void session.recover(true, retry.orderNo)}
            style={({ pressed }) => [styles.retry, (pressed || disabledReason !== '') && styles.faded]}
          >
            <PanelText numberOfLines={1} style={styles.retryLabel}>
              重试{MODE_LABELS[retry.mode]} · {selectionName(selectionOf(retry))} ·{' '}
              {money(retry.betAmount, retry.assetCode)}
            </PanelText>
          </Pressable>
        ) : null}
        <PanelAmount asset={icon} value={me.totalBetAmount} size={15} textStyle={styles.lineAmount} />
      </View>

      <View style={styles.footer}>
        <Back onExit={onExit} />
        <View style={styles.join}>
          <Picture
            source={style2UiImages.betPanel}
            contentFit="fill"
            style={StyleSheet.absoluteFill}
            accessible={false}
          />
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="选择投入档位"
            accessibilityState={{ expanded: isMenuOpen && canChoose, disabled: !canChoose }}
            disabled={!canChoose}
            onPress={() => setMenuOpen(isOpenNow => !isOpenNow)}
            style={({ pressed }) => [styles.stakeButton, pressed && styles.faded]}
          >
            {stake ? (
              <PanelAmount
                asset={icon}
                value={stake}
                size={24}
                style={styles.stakeAmount}
                textStyle={styles.stakeText}
              />
            ) : (
              <PanelText numberOfLines={1} style={styles.noStake}>
                {config.betAmounts.length ? '请选择档位' : '暂无档位'}
              </PanelText>
            )}
            <View style={isMenuOpen && canChoose ? undefined : styles.upwards}>
              <Glyph name="chevron-down" size={16} color="#D9CDF5" />
            </View>
          </Pressable>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={
              mode && option !== undefined && stake
                ? `参与${MODE_LABELS[mode]}，${selectionName(option)}，投入${money(stake)}`
                : '参与'
            }
            accessibilityState={{ disabled: !canPlace }}
            disabled={!canPlace}
            onPress={() => void place()}
            style={({ pressed }) => [styles.place, (pressed || !canPlace) && styles.faded]}
          >
            <Picture
              source={style2UiImages.participate}
              contentFit="contain"
              style={styles.placePicture}
              accessible={false}
            />
          </Pressable>
        </View>
      </View>

      {isMenuOpen && canChoose ? (
        <ScrollView
          accessibilityRole="radiogroup"
          style={[styles.menu, { bottom: Math.max(8, bottom) + 58, maxHeight: height - 76 }]}
        >
          {config.betAmounts.map(amount => (
            <Pressable
              key={amount}
              accessibilityRole="radio"
              accessibilityLabel={money(amount)}
              aria-checked={amount === stake}
              onPress={() => pickStake(amount)}
              style={({ pressed }) => [styles.menuRow, amount === stake && styles.menuOn, pressed && styles.faded]}
            >
              <PanelAmount asset={icon} value={amount} size={22} textStyle={styles.menuAmount} />
            </Pressable>
          ))}
        </ScrollView>
      ) : null}
    </View>
  )
}

/** Room for the light around the chosen card, which the list would cut off. */
const GLOW = 8

const styles = StyleSheet.create({
  panel: {
    width: '100%',
    maxWidth: 390,
    paddingHorizontal: 10,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    borderWidth: 2,
    borderBottomWidth: 0,
    borderColor: '#8C7BE8',
    backgroundColor: '#2F2656',
    boxShadow: '0 -6px 20px rgba(20,14,44,0.45)',
  },
  titleBar: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 4 },
  title: { ...homeTitleStyle, flex: 1, fontSize: 16, lineHeight: 21, color: '#FFE344' },
  roundNumber: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: '#D9CDF5' },
  tabs: { flexDirection: 'row', gap: 5 },
  scroll: { flex: 1, marginHorizontal: -GLOW },
  options: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 6, padding: GLOW },
  line: {
    minHeight: 23,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 4,
  },
  lineLabel: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: '#D9CDF5' },
  lineAmount: { fontSize: 13, lineHeight: 18, color: '#FFFFFF' },
  limits: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 2 },
  retry: { flex: 1, minWidth: 0, minHeight: 30, justifyContent: 'center' },
  retryLabel: { ...homeTitleStyle, fontSize: 12, lineHeight: 17, color: '#FFE344', textDecorationLine: 'underline' },
  faded: { opacity: 0.5 },
  footer: { flexDirection: 'row', alignItems: 'center', gap: 7, marginLeft: -10, marginTop: 3 },
  join: { flex: 1, height: 56, flexDirection: 'row', alignItems: 'center' },
  stakeButton: {
    flex: 1,
    minWidth: 0,
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 14,
    paddingRight: 6,
    gap: 4,
  },
  stakeAmount: { flex: 1 },
  stakeText: { fontSize: 20, lineHeight: 26, color: '#FFFFFF' },
  noStake: { ...homeTitleStyle, flex: 1, fontSize: 15, lineHeight: 21, color: '#FFE89A' },
  upwards: { transform: [{ rotate: '180deg' }] },
  place: { width: '49%', height: 56, alignItems: 'center', justifyContent: 'center' },
  placePicture: { width: '100%', height: 64 },
  menu: {
    position: 'absolute',
    left: '24%',
    width: '38%',
    flexGrow: 0,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: '#8C7BE8',
    backgroundColor: '#3D2F6E',
    boxShadow: '0 6px 18px rgba(20,14,44,0.6)',
  },
  menuRow: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  menuOn: { backgroundColor: '#5A48B8' },
  menuAmount: { fontSize: 18, lineHeight: 24, color: '#FFFFFF' },
})
