import { StyleSheet, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { DesignCanvas } from '#/games/kit/canvas/DesignCanvas'
import { remainingBettingMs } from '#/games/kit/page/gamePage'
import { riDedAziriImages } from '#/games/kit/pictures/riDedAziriImages'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import type { GamePagesState } from '#/games/kit/visit/GamePages'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { PictureAhead } from '#/ui/picture/PictureAhead'

import type { EscapeController, EscapeState } from '../controller/EscapeController'
import type { RecordsState } from '../controller/EscapeRecords'
import { ownPointOf, type RoundState } from '../controller/EscapeRound'
import { betNotice, betOptions, type BetsState } from '../model/betRules'
import { spectatorMembersForUsers, type VodCrowdMember } from '../model/figures'
import type { VodPageState } from '../model/page'
import { type BetAsset } from '../model/readers'
import { roomNames } from '../model/rooms'
import { afterResult, isRevealing } from '../model/timeline'
import type { OwnFigure } from '../stage/EscapeScene'
import { SpineRuntimeStage } from '../stage/SpineRuntimeStage'
import { RecentRecordsScreen } from '../views/RecentRecordsScreen'
import { BalanceRow } from './BalanceRow'
import { BetControl } from './BetControl'
import { GhostNameLayer } from './GhostName'
import { CountdownBanner, ImmunityLine, Jackpot, SceneTitle } from './HeadUp'
import { OwnMarker } from './OwnMarker'
import { CrowdLayer, SpectatorNameLayer } from './PlayerNames'
import { RewardStoneLayer } from './RewardStones'
import { RoomPresses, RoomSelectionLayer, RoomSigns } from './Rooms'
import { ConnectionBanner, OperationNotice, roundHint, RoundHint } from './RoundLines'
import { SideButtons } from './SideButtons'
import { VodResultOverlay } from './VodResultOverlay'

const BALANCES: readonly { asset: BetAsset; left: number }[] = [
  { asset: 'CANDY', left: 42 },
  { asset: 'GOLD', left: 370 },
]

export interface GameScreenProps {
  game: EscapeController
  state: EscapeState
  round: RoundState
  page: VodPageState
  crowd: readonly VodCrowdMember[]
  pages: GamePagesState
  records: RecordsState
  bets: BetsState
  isConnected: boolean
  jackpot: AmountText | undefined
}

/** The round as it runs, with all that the user can do in it. */
export const GameScreen = (props: GameScreenProps) => {
  const { game, state, round, page, crowd, pages, records, bets, isConnected, jackpot } = props
  const { view, now } = state
  const { ghostRoom, selectedRoom, settlement, isResultOpen, ownTravel } = round
  const { phase } = round.time
  const time = round.isOver ? afterResult(round.time) : round.time
  const options = betOptions(bets, {
    page,
    isInStep: isConnected && pages.isReady && !pages.isOutOfStep,
    isRevealing: isRevealing(phase),
    remainingMs: remainingBettingMs(page, now),
  })
  const { asset, hasBet, isBetting } = options
  const spectators = spectatorMembersForUsers(page.spectators, page.period)
  const own: OwnFigure | null = hasBet
    ? { roomIndex: selectedRoom, target: ownPointOf(round), travel: ownTravel }
    : null
  const notice = isConnected ? betNotice(bets, options, pages) : null
  const hasPendingNow = bets.pending.some(({ input }) => input.roundNo === page.period)
  const areBalancesFixed =
    page.myAssetCode !== null ||
    isBetting ||
    hasPendingNow ||
    !bets.isJournalRead ||
    bets.isRecovering ||
    bets.isSwitching ||
    !pages.isReady
  const balanceOf = (of: BetAsset) =>
    (of === asset ? bets.heldBalance : null) ?? (bets.balances ? bets.balances[of] : null)
  const isWarning = phase === 'warning'
  const isCovered = isWarning || isResultOpen || view === 'recent'
  const closeBeside = isResultOpen ? game.round.finishResult : view === 'recent' ? game.closeQuietly : undefined

  return (
    <DesignCanvas
      bleedBackground={riDedAziriImages.expandedBackground}
      backgroundInsetX={1}
      dimLetterbox={isCovered}
      onBackdropPress={closeBeside}
    >
      <PictureAhead source={style2UiImages.resultPanel} contentFit="contain" />
      <RoomSelectionLayer selectedRoom={selectedRoom} />
      {isWarning ? <View aria-modal accessibilityViewIsModal style={[styles.cover, styles.warning]} /> : null}
      <SpineRuntimeStage crowd={crowd} spectators={spectators} ghostRoom={ghostRoom} own={own} time={time} />
      <View aria-hidden={isCovered} style={[styles.cover, styles.scene, isWarning && styles.dimmed]}>
        <CrowdLayer members={crowd} ghostRoom={ghostRoom} time={time} />
        <SpectatorNameLayer spectators={spectators} />
        <CountdownBanner phase={time.phase} page={page} now={now} />
        {view === 'game' ? <Jackpot amount={jackpot} /> : null}
        <SceneTitle period={page.period} />
        <ImmunityLine immunity={page.myImmunity} now={now} />
        {BALANCES.map(row => (
          <BalanceRow
            key={row.asset}
            {...row}
            amount={balanceOf(row.asset)}
            isChosen={row.asset === asset}
            isLocked={row.asset === page.myAssetCode}
            disabled={areBalancesFixed || !page.allowedAssets.includes(row.asset)}
            onPress={() => game.bets.chooseAsset(row.asset)}
          />
        ))}
        <RoomSigns pools={page.pools} />
        {/* It would lie over the warning's banner. */}
        {own && !isWarning ? (
          <OwnMarker own={own} amount={page.totalBet} asset={asset} ghostRoom={ghostRoom} time={time} />
        ) : null}
        <GhostNameLayer ghostRoom={ghostRoom} time={time} />
        {notice || !isConnected || isResultOpen ? null : (
          <RoundHint
            text={roundHint({ phase: time.phase, settlement, isSwitching: bets.isSwitching, hasBet, asset })}
          />
        )}
        <RoomPresses
          selectedRoom={selectedRoom}
          canSelect={options.canSelectRoom}
          onSelect={room => void game.bets.selectRoom(room)}
        />
        <SideButtons onOpen={game.openView} onBack={game.closeGame} />
        <BetControl
          options={options}
          isMenuOpen={bets.isMenuOpen}
          isRecovering={bets.isRecovering}
          roomName={roomNames[selectedRoom] ?? ''}
          onToggleMenu={game.bets.toggleMenu}
          onChooseStake={game.bets.chooseStake}
          onBet={() => void game.bets.placeBet()}
        />
        {notice ? <OperationNotice notice={notice} onPress={() => void game.bets.recoverPendingBet()} /> : null}
        {phase === 'result' ? <RewardStoneLayer ghostRoom={ghostRoom} /> : null}
      </View>
      {view === 'recent' ? (
        <View style={[styles.cover, styles.recent, isWarning && styles.untouched]}>
          <RecentRecordsScreen
            recentRounds={records.recentRounds}
            loading={records.loading}
            error={records.error}
            isShaded={isWarning}
            onBack={game.closeView}
            onRetry={() => void game.records.load()}
          />
        </View>
      ) : null}
      {isResultOpen ? (
        <VodResultOverlay ghostRoom={ghostRoom} record={settlement} onClose={game.round.finishResult} />
      ) : null}
      {isConnected ? null : <ConnectionBanner onPress={() => void game.retryLoad()} />}
      {time.pausedAt !== null ? (
        <View style={[styles.cover, styles.paused]}>
          <SceneText size={56} shadowed>
            已暂停
          </SceneText>
        </View>
      ) : null}
    </DesignCanvas>
  )
}

const styles = StyleSheet.create({
  cover: { position: 'absolute', left: 0, right: 0, top: 0, bottom: 0 },
  warning: { zIndex: 15, backgroundColor: 'rgba(0,0,0,0.66)' },
  scene: { zIndex: 22, pointerEvents: 'box-none' },
  recent: { zIndex: 75 },
  /** As what lies under the warning's cover. */
  dimmed: { opacity: 0.34, pointerEvents: 'none' },
  untouched: { pointerEvents: 'none' },
  paused: { zIndex: 120, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.62)' },
})
