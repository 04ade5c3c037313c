import { StatusBar } from 'expo-status-bar'
import { useEffect, useState } from 'react'
import { ActivityIndicator, Modal, StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { deviceClock } from '#/platform/clock'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import { BetPanel } from '../bets/BetPanel'
import { LiveRacingPanel } from '../panel/LiveRacingPanel'
import type { DfjcSnapshot } from '../protocol/state'
import { racingArt, racingBgm } from '../racingAssets'
import { DfjcRankingScreen } from '../ranking/DfjcRankingScreen'
import { useDfjcRanking } from '../ranking/useDfjcRanking'
import type { useDfjcOnline } from '../session/useDfjcOnline'
import { useZavAudioCues, useZavBgm } from '../sound/useZavBgm'
import { RaceStage } from '../stage/RaceStage'
import { ChampionCard } from './ChampionCard'
import { Action, Plate } from './controls'
import { RaceFooter } from './RaceFooter'
import { RaceHeader, type RacingPanelKind } from './RaceHeader'
import { type ChosenAsset, closedReason, phaseLabels, secondsUntil, stakeAssets, stageView } from './raceView'

const TICK_MS = 250
const WIDEST = 540

type OpenPanel = RacingPanelKind | 'ranking' | null

/** The phone's time while the race is watched. */
const useRunningClock = (isRunning: boolean, roundId: string) => {
  const [now, setNow] = useState(deviceClock.now)
  useEffect(() => {
    if (!isRunning) return
    const tick = () => setNow(deviceClock.now())
    tick()
    const timer = deviceClock.setInterval(tick, TICK_MS)
    return () => deviceClock.clear(timer)
  }, [isRunning, roundId])
  return now
}

interface RaceProps {
  onExit: () => void
  focused: boolean
  active: boolean
  online: ReturnType<typeof useDfjcOnline>
  snapshot: DfjcSnapshot
}

/** The race with everything that lies over it. */
export const Race = ({ onExit, focused, active, online, snapshot }: RaceProps) => {
  const { state, session, retry } = online
  const { status, error, notice, clockOffset } = state
  const { round } = snapshot
  const roundId = round?.roundId ?? ''
  const isOver = round?.phase === 'SETTLED' || round?.phase === 'CANCELLED'
  const isBetting = round?.phase === 'BETTING'

  const insets = useSafeAreaInsets()
  const window = useWindowDimensions()
  const width = Math.min(window.width, WIDEST)
  const reducedMotion = useReducedMotion()
  const [muted, setMuted] = useState(false)
  const [openPanel, setOpenPanel] = useState<OpenPanel>(null)
  const [resultId, setResultId] = useState<string | null>(null)
  const [lastOpened, setLastOpened] = useState('')
  const [chosen, setChosen] = useState<ChosenAsset | null>(null)
  const [stage, setStage] = useState({ failure: '', generation: 0 })

  // A result opens by itself, once, and never over something else that is being read.
  if (active && isOver && roundId !== lastOpened) {
    setLastOpened(roundId)
    if (openPanel === null) {
      setResultId(roundId)
      setOpenPanel('result')
    }
  }

  const now = useRunningClock(active && round !== null, roundId) + clockOffset
  const secondsToStart = round ? secondsUntil(round.startAt, now) : 0
  const secondsToNext = round?.nextRoundAt ? secondsUntil(round.nextRoundAt, now) : 0
  const { locked, offered, currency } = stakeAssets(snapshot, chosen, state.pendingAssets[roundId] ?? null)
  const disabledReason = closedReason(snapshot, status, now)
  const view = stageView(snapshot)
  const panelHeight = Math.min(Math.max(window.height * 0.59, 355), Math.max(230, window.height - insets.top - 224))

  const boardVisible = openPanel === 'ranking'
  const resultRoundId = round?.phase === 'SETTLED' ? roundId : null
  const ranking = useDfjcRanking({ active, boardVisible, refreshKey: `${boardVisible}:${resultRoundId ?? ''}` })
  const hearable = active && round !== null && !muted
  const sounds = useZavBgm(hearable, !muted, racingBgm)
  const countdown = isBetting && secondsToStart <= 3 ? secondsToStart : 0
  useZavAudioCues({ roundId, countdown, resultRoundId, active: hearable }, sounds)

  const open = (panel: RacingPanelKind | 'ranking') => {
    sounds.playButton()
    if (panel === 'result') setResultId(roundId || null)
    setOpenPanel(panel)
  }
  const close = () => setOpenPanel(null)

  const isSyncing = status !== 'ready'
  const isOffline = status === 'offline'
  const isConnecting = status === 'connecting'
  const roundLine = round
    ? `第 ${round.roundNumber} 场 · ${phaseLabels[round.phase]}${isBetting ? ` · ${secondsToStart} 秒发车` : ''}`
    : ''
  const waiting = error || (isOffline ? '尚未连接赛场' : snapshot.enabled ? '等待下一场比赛' : '游戏暂未开放')

  return (
    <View style={styles.page}>
      <StatusBar hidden />
      <View style={[styles.canvas, { width }]}>
        <Picture source={racingArt.background} contentFit="cover" style={StyleSheet.absoluteFill} accessible={false} />
        {round && view?.isShown && !stage.failure ? (
          <View style={styles.stage}>
            <RaceStage
              key={stage.generation}
              width={width}
              height={window.height}
              phase={view.phase}
              roundId={roundId}
              raceStartAt={round.startAt}
              raceDurationMs={Math.max(1, round.finishAt - round.startAt)}
              serverPlan={round.plan}
              finishOrder={view.finishOrder}
              clockOffset={clockOffset}
              reducedMotion={reducedMotion}
              active={active && !boardVisible}
              topInset={insets.top + 170}
              bottomInset={insets.bottom + 64}
              onFailure={failure => setStage(({ generation }) => ({ failure, generation }))}
            />
          </View>
        ) : null}

        <View style={[styles.header, { top: insets.top + 8 }]}>
          <RaceHeader
            width={width}
            snapshot={snapshot}
            roundLine={roundLine}
            currency={currency}
            locked={locked}
            offered={offered}
            poolAmount={ranking.poolAmount}
            showsPool={openPanel === null}
            muted={muted}
            onMute={() => setMuted(isMuted => !isMuted)}
            onAsset={code => setChosen(round && { roundId, code })}
            onOpen={open}
          />
        </View>

        {stage.failure && round ? (
          <View style={[styles.centred, { top: insets.top + 179 }]}>
            <Action
              label="重新加载赛道画面"
              onPress={() => setStage(({ generation }) => ({ failure: '', generation: generation + 1 }))}
            />
          </View>
        ) : null}
        {view?.champion ? (
          <View style={[styles.championRoom, { top: insets.top + 194 }]}>
            <ChampionCard id={view.champion} />
          </View>
        ) : null}
        {round ? null : (
          <View style={[styles.message, { top: insets.top + 189 }]}>
            <Plate style={styles.messagePlate}>
              {isConnecting ? (
                <ActivityIndicator size="large" color="#FFFFFF" accessibilityLabel="正在连接赛场" />
              ) : null}
              <Text style={styles.messageText}>{waiting}</Text>
              {isConnecting ? null : <Action label="刷新状态" onPress={retry} />}
            </Plate>
          </View>
        )}

        {round && isBetting ? (
          <View style={styles.bets}>
            <BetPanel
              key={`${roundId}:${round.ruleVersion}`}
              snapshot={snapshot}
              currency={currency}
              height={panelHeight}
              disabledReason={disabledReason}
              retryOrder={state.retryOrder}
              bottom={insets.bottom}
              session={session}
              onExit={onExit}
            />
          </View>
        ) : (
          <RaceFooter
            round={round}
            secondsToNext={secondsToNext}
            bottom={Math.max(10, insets.bottom)}
            onExit={onExit}
            onResult={isOver ? () => open('result') : undefined}
          />
        )}

        {isSyncing && (error || isOffline) ? (
          <View style={[styles.centred, { bottom: isBetting ? panelHeight + 4 : insets.bottom + 74 }]}>
            <Plate style={styles.recovery}>
              <Text accessibilityLiveRegion="polite" style={styles.recoveryText}>
                {error || '与赛场的连接已断开'}
              </Text>
              <Action label="重新连接" onPress={retry} />
            </Plate>
          </View>
        ) : null}
        {notice ? (
          <View style={[styles.centred, styles.untouched, { bottom: Math.max(68, insets.bottom + 64) }]}>
            <Plate style={styles.notice}>
              <Text accessibilityLiveRegion="polite" style={styles.recoveryText}>
                {notice}
              </Text>
            </Plate>
          </View>
        ) : null}
      </View>

      <LiveRacingPanel
        panel={openPanel === 'ranking' ? null : openPanel}
        resultId={resultId}
        onClose={close}
        state={state}
        session={session}
      />
      <Modal
        visible={focused && boardVisible}
        animationType="none"
        statusBarTranslucent
        navigationBarTranslucent
        onRequestClose={close}
      >
        <DfjcRankingScreen
          data={ranking.data}
          error={ranking.error}
          loading={ranking.loading}
          periodType={ranking.periodType}
          onPeriodChange={ranking.setPeriodType}
          onRetry={ranking.refresh}
          onBack={close}
          candyBalance={snapshot.me.wallets.CANDY?.availableBalance ?? null}
          goldBalance={snapshot.me.wallets.GOLD?.availableBalance ?? null}
        />
      </Modal>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', backgroundColor: '#172634' },
  canvas: { flex: 1, overflow: 'hidden' },
  stage: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' },
  header: { position: 'absolute', left: 10, right: 10, pointerEvents: 'box-none' },
  centred: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'box-none' },
  untouched: { pointerEvents: 'none' },
  championRoom: {
    position: 'absolute',
    left: 24,
    right: 24,
    bottom: 100,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  message: {
    position: 'absolute',
    left: 15,
    right: 15,
    bottom: 96,
    alignItems: 'center',
    justifyContent: 'center',
  },
  messagePlate: { alignItems: 'center', gap: 16, paddingHorizontal: 26, paddingVertical: 22, borderRadius: 22 },
  messageText: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: '#FFFFFF', textAlign: 'center' },
  bets: { position: 'absolute', left: 0, right: 0, bottom: 0, alignItems: 'center' },
  recovery: { maxWidth: '94%', flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  recoveryText: { ...homeTitleStyle, flexShrink: 1, fontSize: 14, lineHeight: 20, color: '#FFFFFF' },
  notice: {
    maxWidth: '92%',
    paddingHorizontal: 18,
    paddingVertical: 11,
    borderRadius: 22,
    backgroundColor: 'rgba(30,24,56,0.94)',
  },
})
