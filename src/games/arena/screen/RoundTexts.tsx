/*
 * Puts a round into words: the countdown, the period, the user's stake, and one line that says
 * what matters next. Everything is derived on render from the round, the bet options and the bet
 * state passed in; nothing is stored here. While a settlement is present, the stake comes from its
 * record and not from the open page. The prompt line picks its text by a fixed priority and
 * becomes a button only when something has to be checked or the balances could not be read.
 */
import { Pressable, StyleSheet, View } from 'react-native'

import { formatGameCurrency } from '#/core/backend/walletAmounts'
import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { GAME_SERVICE_UNAVAILABLE } from '#/games/kit/page/recoverGameError'
import { OutlinedText } from '#/games/kit/widgets/OutlinedText'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'

import type { RoundState } from '../controller/ArenaRound'
import { formatTransportAmount, isPositiveTransportAmount } from '../model/amounts'
import type { BetOptions, BetsState } from '../model/betRules'
import { shipNames, transportAssetNames } from '../model/sides'

interface RoundProps {
  round: RoundState
  options: BetOptions
}

/** The seconds that a screen reader tells; each one would talk over everything else. */
const SPOKEN_SECONDS: readonly unknown[] = [30, 10, 5]

export const Countdown = ({ round: { page, phase }, options }: RoundProps) => {
  const isShown = phase === 'flight' || phase === 'result'
  // The kind of value selects the text: null for a fight or its result, undefined when there is no
  // page or its status isn't 2, and otherwise the seconds left. With status 2 and 12 seconds left
  // the text is "12s".
  const seconds = isShown ? null : page?.status === 2 ? options.secondsLeft : undefined
  // The label swaps the "s" for a spoken unit, so "12s" is read as "12秒"; the two worded texts
  // contain no "s" and stay as they are. Those words are announced when they change, but numbers
  // only at the listed seconds. The warning colour too is for numbers only, once options.isInTime
  // is false.
  const text = seconds === null ? '对决中' : seconds === undefined ? '等待开场' : `${seconds}s`
  return (
    <OutlinedText
      size={94}
      width={590}
      rim={14}
      colour={options.isInTime || typeof seconds !== 'number' ? '#FFFFFF' : '#FF8A7A'}
      accessibilityLabel={text.replace('s', '秒')}
      accessibilityLiveRegion={typeof seconds !== 'number' || SPOKEN_SECONDS.includes(seconds) ? 'polite' : 'none'}
      style={styles.countdown}
    >
      {text}
    </OutlinedText>
  )
}

export const Period = ({ period }: { period: string }) => (
  <OutlinedText size={44} width={421} align="start" style={styles.period}>
    {`第 ${period || '--'} 场`}
  </OutlinedText>
)

export const ConnectionBanner = () => (
  <View style={styles.connection}>
    <SceneText size={34} accessibilityLiveRegion="polite" style={styles.connectionText}>
      {GAME_SERVICE_UNAVAILABLE}
    </SceneText>
  </View>
)

/** What the user has in the round; while a result is shown, what was in that one. */
export const PersonalStake = ({ round, options }: RoundProps) => {
  const { settlement, page, selectedShip } = round
  const record = settlement?.record
  // A settlement without a record gives "0", not the page's current bet, because that bet may
  // belong to another round than the one on show.
  const stake = (settlement ? record?.stake : page?.currentBet) ?? '0'
  const isStaked = isPositiveTransportAmount(stake)
  // Without a positive stake no ship is named, even if one is selected, so the label says that the
  // user hasn't taken part.
  const ship = isStaked ? (settlement ? record?.selectedShip : selectedShip) : null
  // A settled record keeps the asset it was staked in, and options.asset only fills in when there
  // is none. Outside a settlement an unsynced asset becomes null, which hides the icon and puts
  // the waiting text in place of the unit.
  const asset = settlement ? (record?.assetCode ?? options.asset) : options.isAssetUnsynced ? null : options.asset
  const amount = formatGameCurrency(stake, asset ?? '', formatTransportAmount)
  const unit = asset ? transportAssetNames[asset] : '资产待同步'
  return (
    <View
      accessible
      accessibilityLabel={`本场我的投入 ${amount} ${unit}，${ship ? shipNames[ship] : '尚未参与'}`}
      accessibilityLiveRegion="polite"
      style={styles.stake}
    >
      <SceneText size={28} style={[styles.caption, styles.stakeTitle]}>
        本场我的投入
      </SceneText>
      <View style={styles.stakeRow}>
        {ship ? (
          <SceneText size={38} style={styles[ship]}>
            {shipNames[ship]}
          </SceneText>
        ) : null}
        {asset ? <VodAssetIcon assetCode={asset} size={52} /> : null}
        <SceneText size={58} fits minimumFontScale={0.5} style={styles.amount}>
          {amount}
        </SceneText>
        <SceneText size={32} style={styles.caption}>
          {unit}
        </SceneText>
      </View>
    </View>
  )
}

/**
 * An old error doesn't count while balances are being read again, so the retry text and its button
 * go away during the reading.
 */
const hasNoBalance = ({ balanceError, isReadingBalances }: BetsState) => balanceError !== null && !isReadingBalances

/** The one thing to tell the user now. */
const promptOf = ({ page, phase, selectedShip }: RoundState, bets: BetsState, options: BetOptions): string => {
  // A notice and the text on repeated bets can be present together; each then gets its own line,
  // and both come before everything below.
  const toldFirst = [bets.notice, options.repeatedBets].filter(Boolean).join('\n')
  if (toldFirst) return toldFirst
  // The order is the priority. Unconfirmed bets and switches come before the phase of the round,
  // so they are still told while a fight is running; with one pending bet during a flight the user
  // reads about the bet, not the fight.
  if (bets.pending.length) return '上次投入结果待确认，点击核对原投入'
  if (!bets.isJournalRead) return '正在读取上次投入状态…'
  if (options.pendingSwitch) return '阵营切换结果待确认，点击核对'
  if (options.isAssetUnsynced) return '本局投入资产待同步，请稍后查看记录'
  if (hasNoBalance(bets)) return '余额暂不可用，点击此处重试'
  if (bets.isRecovering) return '正在确认投入…'
  if (options.inFlight) return `${options.inFlight} 笔投入确认中`
  if (bets.isSwitching) return '正在切换阵营…'
  // From here on only the round itself decides. The lines below are reached only outside flight
  // and result, with a page of status 2.
  if (phase === 'flight' || phase === 'result' || page?.status !== 2) return '本场对决进行中'
  if (!options.isInTime) return '已停止投入，等待对决'
  if (options.hasStaked) return '可继续投入，或切换青岚 / 赤焰'
  return selectedShip ? `已选择${shipNames[selectedShip]}，设置投入数量后参与` : '选择青岚或赤焰，加入本场对决'
}

/** On any canvas, two lines of the largest letters fit between the stake and the buttons. */
const MOST_GROWTH = 4.5

interface PromptLineProps extends RoundProps {
  bets: BetsState
  onCheck: () => void
}

export const PromptLine = ({ round, bets, options, onCheck }: PromptLineProps) => {
  // These are the states that ask for a check, and they get the underlined, filled look. Repeated
  // bets are left out: their text alone doesn't make the line a button.
  const isCheck = Boolean(bets.notice || bets.pending.length || options.pendingSwitch)
  const text = promptOf(round, bets, options)
  // The words are built before the early return below because useVodCanvasScale is a hook and has
  // to run on every render. At a canvas scale of 0.5 letters may grow by 4.5 * 0.5 = 2.25 times.
  const words = (
    <ReadableText
      size={30}
      maxFontSizeMultiplier={MOST_GROWTH * useVodCanvasScale()}
      accessibilityLiveRegion="polite"
      style={[styles.promptText, isCheck && styles.checkText]}
    >
      {text}
    </ReadableText>
  )
  if (!isCheck && !hasNoBalance(bets)) return <View style={styles.prompt}>{words}</View>
  // The button stays in place but takes no press while a recovery, a switch or a bet is under way,
  // so a check can't be started on top of them.
  const disabled = bets.isRecovering || bets.isSwitching || options.inFlight > 0
  // With pending bets or a pending switch the label names the action briefly, and the whole prompt
  // is left to the hint. In the other cases both are the same text.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={bets.pending.length ? '核对原投入' : options.pendingSwitch ? '核对阵营' : text}
      accessibilityHint={text}
      accessibilityState={{ disabled, busy: bets.isRecovering }}
      disabled={disabled}
      onPress={onCheck}
      style={({ pressed }) => [styles.prompt, isCheck && styles.check, pressed && styles.pressed]}
    >
      {words}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  countdown: { position: 'absolute', left: 245, top: 622, width: 590, height: 120, alignItems: 'center' },
  period: { position: 'absolute', left: 30, top: 430, width: 421, height: 64 },
  connection: { position: 'absolute', left: 200, right: 200, top: 430, alignItems: 'center', pointerEvents: 'none' },
  connectionText: {
    paddingHorizontal: 34,
    paddingVertical: 10,
    borderRadius: 34,
    overflow: 'hidden',
    backgroundColor: 'rgba(194,59,71,0.92)',
  },
  stake: { alignItems: 'center', marginHorizontal: 180, pointerEvents: 'none' },
  stakeTitle: { lineHeight: 34 },
  stakeRow: { flexDirection: 'row', alignItems: 'center', gap: 12, maxWidth: 720, minHeight: 70 },
  caption: { color: '#CFC4F5' },
  holy: { color: '#8CC4FF' },
  night: { color: '#FFAA7A' },
  amount: { flexShrink: 1, lineHeight: 68 },
  prompt: { minHeight: 90, marginLeft: 160, marginRight: 210, alignItems: 'center', justifyContent: 'center' },
  promptText: { textAlign: 'center', lineHeight: 40, color: '#FFF1C9' },
  check: { minHeight: 145, marginBottom: 5, paddingHorizontal: 12, borderRadius: 36, backgroundColor: '#3B2F6B' },
  checkText: { textDecorationLine: 'underline' },
  pressed: { opacity: 0.7 },
})
