import { StatusBar } from 'expo-status-bar'
import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { PullRefresh } from '#/ui/page/PullRefresh'
import { IconButton, SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { HeaderAction } from '#/ui/press/HeaderAction'
import { EmptyState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { BlindBoxRules } from '../BlindBoxRules'
import { heroPicture } from '../blindBoxArtwork'
import { BoxImage } from '../BoxImage'
import { Alert, Feedback } from '../Feedback'
import { BoxOpening, type OpeningInputs, openingRules } from '../opening/BoxOpening'
import { OpeningLayer } from '../opening/OpeningLayer'
import { Panel } from '../Panel'
import { PendingNotice } from '../opening/PendingNotice'
import type { BlindBoxZone } from '../protocol'
import { RefreshAction } from '../RefreshAction'
import { BlindBoxStage } from '../stage/BlindBoxStage'
import { Offer } from './Offer'
import { PrizeRow } from './PrizeRow'
import { ZoneBackdrop } from './ZoneBackdrop'

const SCROLL_REPORT_MS = 100

export interface BlindBoxZoneScreenProps extends OpeningInputs {
  refreshing: boolean
  onRefresh: () => void
  onBack: () => void
  onEquipment: (id: string) => void
}

const PrizePool = ({ zone }: { zone: BlindBoxZone }) => (
  <Panel>
    <View style={styles.poolHeading}>
      <Text accessibilityRole="header" style={styles.heading}>
        本区奖池
      </Text>
      <Text style={styles.note}>{zone.prizes.length} 款奖赏</Text>
    </View>
    <Text style={styles.note}>每日基准仅展示两位小数，按实际精度到账；最后一期补足尾差。</Text>
    {zone.prizes.map(prize => (
      <PrizeRow key={prize.id} prize={prize} zone={zone} />
    ))}
  </Panel>
)

export const BlindBoxZoneScreen = ({
  refreshing,
  onRefresh,
  onBack,
  onEquipment,
  ...inputs
}: BlindBoxZoneScreenProps) => {
  const { zone, loading, error, pending, pendingError, checkingPending, onRetry } = inputs
  const insets = useSafeAreaInsets()
  const [opening] = useState(() => new BoxOpening(inputs))
  const state = useSyncExternalStore(opening.subscribe, opening.getSnapshot, opening.getSnapshot)
  useEffect(() => opening.update(inputs))
  useEffect(() => opening.close, [opening])

  const [rulesVisible, setRulesVisible] = useState(false)
  const [stageOnScreen, setStageOnScreen] = useState(true)
  const stageBottom = useRef(Infinity)
  const { busy, confirming, reveal, won, errorText } = state
  const { blocked, ready, candyShort } = openingRules(state, inputs)
  const isCovered = rulesVisible || !!(confirming || reveal || won)

  return (
    <View style={styles.page}>
      <StatusBar style="dark" />
      <ZoneBackdrop />
      <View style={[styles.header, { paddingTop: insets.top + 4 }]}>
        <IconButton icon="arrow-back" label="返回" disabled={busy} onPress={onBack} />
        <Text accessibilityRole="header" numberOfLines={1} style={styles.title}>
          {zone?.name ?? '盲盒专区'}
        </Text>
        <HeaderAction
          label="玩法"
          spoken="盲盒玩法"
          icon="information-circle-outline"
          onPress={() => setRulesVisible(true)}
        />
        {busy ? null : <RefreshAction onRefresh={onRefresh} loading={loading} refreshing={refreshing} />}
      </View>
      <ScrollView
        style={styles.scroller}
        contentContainerStyle={[styles.content, { paddingBottom: Math.max(16, insets.bottom) }]}
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={SCROLL_REPORT_MS}
        onScroll={({ nativeEvent }) => setStageOnScreen(nativeEvent.contentOffset.y < stageBottom.current)}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
      >
        {!zone || error ? (
          <Panel>
            <Feedback loading={loading} error={error} onRetry={onRetry} hasData={zone !== undefined} />
            {!loading && !error ? <EmptyState picture={heroPicture} title="暂无专区资料" /> : null}
          </Panel>
        ) : null}
        {pending || pendingError ? (
          <PendingNotice text={pendingError ?? '使用原操作核对，不会重新抽取或重复扣款。'}>
            {pending ? (
              <GoldButton
                compact
                flat
                label="核对原操作"
                busy={busy}
                disabled={checkingPending}
                onPress={() => void opening.recheck()}
              />
            ) : (
              <SecondaryButton label="重新核对" disabled={checkingPending} onPress={onRetry} />
            )}
          </PendingNotice>
        ) : null}
        {errorText && !confirming ? (
          <Panel>
            <Alert>{errorText}</Alert>
          </Panel>
        ) : null}
        {zone ? (
          <>
            <View
              onLayout={({ nativeEvent: { layout } }) => {
                stageBottom.current = layout.y + layout.height
              }}
            >
              <BlindBoxStage active={stageOnScreen && !isCovered}>
                <BoxImage uri={zone.imageUrl} zoneId={zone.id} style={styles.box} />
              </BlindBoxStage>
            </View>
            <Offer zone={zone} candyShort={candyShort} blocked={blocked || !ready} busy={busy} onOpen={opening.ask} />
            <PrizePool zone={zone} />
          </>
        ) : null}
      </ScrollView>
      <OpeningLayer opening={opening} state={state} inputs={inputs} onEquipment={onEquipment} />
      <BlindBoxRules visible={rulesVisible} onClose={() => setRulesVisible(false)} />
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingBottom: 4,
  },
  title: { ...homeTitleStyle, flex: 1, minWidth: 0, fontSize: 20, lineHeight: 28, color: palette.white },
  scroller: { flex: 1 },
  content: { width: '100%', maxWidth: 472, alignSelf: 'center', gap: 12, paddingHorizontal: 16 },
  box: { width: '100%', height: '100%' },
  poolHeading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  heading: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
})
