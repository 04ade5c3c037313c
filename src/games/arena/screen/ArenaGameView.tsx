import { StyleSheet, View } from 'react-native'

import { floorAssetToFixed } from '#/core/backend/walletAmounts'
import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { CandyJackpot } from '#/games/kit/widgets/CandyJackpot'
import { Picture } from '#/ui/picture/Picture'

import { buildCombatCrowd, COMBAT_CROWD_HEIGHT } from '../model/crowd'
import { ships } from '../model/sides'
import { combatImages } from '../pictures/combatImages'
import { CombatSpineStage } from '../stage/CombatSpineStage'
import { CombatStatusSpine } from '../stage/CombatTitles'
import type { ArenaGame } from '../useArenaGame'
import { ArenaBalance } from './ArenaBalance'
import { ArenaChoice, STAND, STAND_BOX } from './ArenaChoice'
import { BetArea, UNIT_TOP } from './BetArea'
import { CombatResultOverlay } from './CombatResultOverlay'
import { RecentResults } from './RecentResults'
import { ConnectionBanner, Countdown, Period, PersonalStake, PromptLine } from './RoundTexts'

const JACKPOT = { width: 540, dp: 200 }
const TOOL = 142
const TOUCH_DP = 44
const BALANCES = [
  { asset: 'CANDY', left: 68 },
  { asset: 'GOLD', left: 357 },
] as const
const TOOLS = [
  { view: 'ranking', label: '周排行榜', picture: style2UiImages.rankingButton },
  { view: 'records', label: '记录', picture: style2UiImages.recordButton },
] as const

/** The round as it runs, with all that the user can do in it. */
export const ArenaGameView = (live: ArenaGame) => {
  const { game, round, ranking, records, bets, options, reduceMotion, isConnected, userId } = live
  const { page, phase, selectedShip, settlement, isPaused } = round
  const scale = useVodCanvasScale()
  const isResult = phase === 'result'
  const isPlaying = isResult || phase === 'flight'
  const crowd = buildCombatCrowd(page, selectedShip, page?.currentBet ?? '0', userId)
  const own = crowd.find(({ isSelf }) => isSelf)
  const areBalancesFixed =
    Boolean(page?.myAssetCode) ||
    options.hasStaked ||
    options.inFlight > 0 ||
    bets.isRecovering ||
    bets.isSwitching ||
    options.pendingSwitch !== null ||
    bets.pending.length > 0 ||
    !bets.isJournalRead
  const hidden = isResult ? ({ 'aria-hidden': true, importantForAccessibility: 'no-hide-descendants' } as const) : null
  const toolStep = TOOL + Math.max(5, TOUCH_DP / scale - TOOL)
  const toolsTop = Math.min(2025, UNIT_TOP - toolStep - TOOL)

  return (
    <>
      {selectedShip ? (
        <Picture
          source={combatImages.selection}
          contentFit="fill"
          aria-hidden
          accessible={false}
          style={[styles.selection, { left: STAND[selectedShip] }]}
        />
      ) : null}
      <CombatSpineStage
        crowd={crowd}
        phase={phase}
        isPaused={isPaused}
        reduceMotion={reduceMotion}
        settlement={settlement}
        onBattleComplete={game.round.finishBattle}
        onImpact={game.playHit}
      />
      {/* Without a view of its own on phones, it would move the title's GL surface, which then goes blank for a moment. */}
      <View
        {...hidden}
        collapsable={false}
        style={[StyleSheet.absoluteFill, isPlaying ? styles.untouched : styles.layer]}
      >
        <View style={styles.jackpot}>
          <CandyJackpot amount={ranking.poolAmount} width={Math.min(JACKPOT.width, JACKPOT.dp / scale)} />
        </View>
        <Picture
          source={combatImages.title}
          contentFit="contain"
          accessible
          accessibilityRole="header"
          accessibilityLabel="vivo"
          style={styles.title}
        />
        {BALANCES.map(({ asset, left }) => (
          <ArenaBalance
            key={asset}
            asset={asset}
            left={left}
            value={bets.balances ? floorAssetToFixed(bets.balances[asset], 2) : '—'}
            isSelected={options.asset === asset}
            isLocked={page?.myAssetCode === asset}
            disabled={areBalancesFixed || !page?.allowedAssets.includes(asset)}
            onPress={() => game.bets.chooseAsset(asset)}
          />
        ))}
        <Period period={page?.period ?? ''} />
        {isConnected ? null : <ConnectionBanner />}
        <View style={styles.status}>
          <CombatStatusSpine phase={phase} isPaused={isPaused} reduceMotion={reduceMotion} />
        </View>
        {ships.map(side => (
          <RecentResults key={side} side={side} results={records.recent20} />
        ))}
        <Countdown round={round} options={options} />
        {ships.map(side => (
          <ArenaChoice
            key={side}
            side={side}
            amount={page?.pools[side] ?? '0'}
            count={page?.roomCounts[side] ?? 0}
            isSelected={selectedShip === side}
            disabled={!options.canChooseShip}
            onPress={() => void game.bets.selectShip(side)}
          />
        ))}
        {own ? (
          <Picture
            source={combatImages.mineMarker}
            accessible
            accessibilityLabel="我的观众小人"
            style={[styles.marker, { left: own.x - 26, top: own.y - COMBAT_CROWD_HEIGHT - 76 }]}
          />
        ) : null}
        <View style={styles.words}>
          <PersonalStake round={round} options={options} />
          <PromptLine
            round={round}
            bets={bets}
            options={options}
            onCheck={() => void (isConnected ? game.bets.recoverPendingBet() : game.retryLoad())}
          />
        </View>
        {TOOLS.map(({ view, label, picture }, place) => (
          <CanvasPress
            key={view}
            left={1080 - 44 - TOOL}
            top={toolsTop + toolStep * place}
            width={TOOL}
            height={TOOL}
            accessibilityLabel={label}
            onPress={() => game.openView(view)}
          >
            <Picture source={picture} contentFit="contain" style={styles.tool} aria-hidden accessible={false} />
          </CanvasPress>
        ))}
        <BetArea
          bets={game.bets}
          options={options}
          isMenuOpen={bets.isMenuOpen}
          isLocked={Boolean(page?.myAssetCode)}
        />
      </View>
      <View {...hidden} style={[StyleSheet.absoluteFill, styles.layer]}>
        <CanvasPress
          left={445}
          top={312}
          width={120}
          height={120}
          accessibilityLabel="游戏规则"
          accessibilityState={{ disabled: isPlaying }}
          disabled={isPlaying}
          onPress={() => game.openView('rules')}
        >
          <View style={styles.middle}>
            <Picture source={style2UiImages.rulesIcon} style={styles.rules} aria-hidden accessible={false} />
          </View>
        </CanvasPress>
        <CanvasPress left={0} top={2169} width={143} height={119} accessibilityLabel="退出vivo" onPress={game.exitGame}>
          <Picture source={combatImages.back} style={styles.back} aria-hidden accessible={false} />
        </CanvasPress>
      </View>
      {isResult && settlement ? (
        <CombatResultOverlay
          settlement={settlement}
          isPaused={isPaused}
          reduceMotion={reduceMotion}
          onClose={game.round.finishResult}
        />
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  layer: { pointerEvents: 'box-none' },
  untouched: { pointerEvents: 'none' },
  selection: {
    position: 'absolute',
    top: STAND_BOX.top,
    width: STAND_BOX.width,
    height: STAND_BOX.height,
    pointerEvents: 'none',
  },
  jackpot: { position: 'absolute', right: 24, top: 20, pointerEvents: 'none' },
  title: { position: 'absolute', left: 30, top: 302, width: 421, height: 114, pointerEvents: 'none' },
  status: { position: 'absolute', left: 193, top: 529, width: 694, height: 84, pointerEvents: 'none' },
  marker: { position: 'absolute', width: 52, height: 73, pointerEvents: 'none' },
  /** A long prompt lifts the stake above it. */
  words: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 255,
    minHeight: 257,
    justifyContent: 'space-between',
    pointerEvents: 'box-none',
  },
  tool: { width: TOOL, height: TOOL },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  rules: { width: 72, height: 72 },
  back: { width: 143, height: 119 },
})
