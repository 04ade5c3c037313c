import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Alert } from '#/ui/feedback/Alert'
import { PendingNotice } from '#/ui/feedback/PendingNotice'
import { fadingTop } from '#/ui/page/fadingTop'
import { PageFrame } from '#/ui/page/PageFrame'
import { Panel } from '#/ui/page/Panel'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { HeaderAction } from '#/ui/press/HeaderAction'
import { EmptyState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { BlindBoxRules } from '../BlindBoxRules'
import { heroPicture } from '../blindBoxArtwork'
import { BoxImage } from '../BoxImage'
import { BoxOpening, type OpeningInputs, openingRules } from '../opening/BoxOpening'
import { OpeningLayer } from '../opening/OpeningLayer'
import type { BlindBoxZone } from '../protocol'
import { RefreshAction } from '../RefreshAction'
import { BlindBoxStage } from '../stage/BlindBoxStage'
import { Offer } from './Offer'
import { PrizeRow } from './PrizeRow'
import { ZoneBackdrop } from './ZoneBackdrop'

const SCROLL_REPORT_MS = 100

const RECHECK = '使用原操作核对，不会重新抽取或重复扣款。'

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
  const reportScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    setStageOnScreen(nativeEvent.contentOffset.y < stageBottom.current)
  const { busy, confirming, reveal, won, errorText, unconfirmed } = state
  const { blocked, ready, candyShort } = openingRules(state, inputs)
  const isCovered = rulesVisible || !!(confirming || reveal || won)

  return (
    <PageFrame
      title={zone?.name ?? '盲盒专区'}
      backdrop={<ZoneBackdrop />}
      backDisabled={busy}
      onBack={onBack}
      action={
        <View style={styles.actions}>
          <HeaderAction
            label="玩法"
            spoken="盲盒玩法"
            icon="information-circle-outline"
            onPress={() => setRulesVisible(true)}
          />
          <View style={styles.refresh}>
            {busy ? null : <RefreshAction onRefresh={onRefresh} loading={loading} refreshing={refreshing} />}
          </View>
        </View>
      }
    >
      <ScrollView
        {...fadingTop}
        contentContainerStyle={[styles.content, { paddingBottom: Math.max(16, insets.bottom) }]}
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={SCROLL_REPORT_MS}
        onScroll={reportScroll}
        // Phones drop the reports in between, and a fast fling may end there.
        onMomentumScrollEnd={reportScroll}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
      >
        {!zone || error ? (
          <Panel>
            <ReadFeedback loading={loading} error={error} onRetry={onRetry} hasData={zone !== undefined} />
            {!loading && !error ? <EmptyState picture={heroPicture} title="暂无专区资料" /> : null}
          </Panel>
        ) : null}
        {pending || pendingError ? (
          <PendingNotice
            title="上次开盒待确认"
            text={pendingError ?? `${unconfirmed ? errorText : RECHECK}\n若上次未成交，核对时将付款开盒。`}
            busy={busy}
            checkDisabled={checkingPending}
            onCheck={pending && (() => void opening.recheck())}
            reloadDisabled={checkingPending}
            onReload={pending ? undefined : onRetry}
          />
        ) : null}
        {errorText && !confirming && !unconfirmed ? (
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
    </PageFrame>
  )
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignItems: 'center' },
  // Keeps its place while it is gone, so that the button beside it stays where it is.
  refresh: { minWidth: 44 },
  content: { width: '100%', maxWidth: 472, alignSelf: 'center', gap: 12, paddingTop: 12, paddingHorizontal: 16 },
  box: { width: '100%', height: '100%' },
  poolHeading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  heading: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
})
