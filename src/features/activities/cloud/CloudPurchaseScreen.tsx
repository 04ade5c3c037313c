import { useEffect, useState, useSyncExternalStore } from 'react'
import { FlatList, type ImageRequireSource, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import type { AppPath } from '#/ui/appPaths'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { fadingTop } from '#/ui/page/fadingTop'
import { PageFrame } from '#/ui/page/PageFrame'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { TextButton } from '#/ui/press/Buttons'
import { EmptyState, LoadingState } from '#/ui/state/PageStates'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { ActivityScreenProps } from '../frame/ActivityScreenProps'
import { useServerClock, useServerTime } from '../frame/serverClock'
import type { CloudActivity, CloudProduct } from './cloudActivity'
import { CloudDetailSheet } from './CloudDetailSheet'
import { CloudOrder, type Join, selectedProduct } from './CloudOrder'
import { CloudProductCard } from './card/CloudProductCard'
import { type CloudPhase, formatCloudCountdown, getCloudEntryPath, getCloudPhase } from './cloudPurchaseRules'
import { CloudRules } from './CloudRules'
import { CloudStatusSeal } from './card/CloudStatusBadges'
import { dayTime } from './dayTime'

const picture = require('@assets/lifestyle/shop/cloud-shopping.webp') as ImageRequireSource

/** Long enough to read how a payment went. */
const FAILURE_MS = 4000

const phases = {
  open: { title: '云购活动进行中', seal: { tone: 'open', label: '进行中' } },
  scheduled: { title: '云购活动待开放', seal: { tone: 'pending', label: '待开放' } },
  closed: { title: '云购活动已结束', seal: { tone: 'closed', label: '已结束' } },
} as const
type ShownPhase = keyof typeof phases

const isShown = (phase: CloudPhase): phase is ShownPhase => phase in phases

const openingText = ({ opensAt }: CloudActivity, now: number) =>
  now < opensAt ? `距开放 ${formatCloudCountdown(opensAt - now)}` : '等待活动开放'

/** What the page makes of the time, for as long as the activity can still open or end. */
const textWhileRunning = (activity: CloudActivity, now: number) => {
  const phase = getCloudPhase(activity, now)
  if (phase === 'scheduled') return openingText(activity, now)
  return phase === 'open' ? phase : undefined
}

const Hero = ({ activity, phase, now }: { activity: CloudActivity; phase: ShownPhase; now: number }) => {
  const { opensAt, openingLabel, endsAt, products } = activity
  const { title, seal } = phases[phase]
  const ending = endsAt === undefined ? ' 起' : ` — ${dayTime(endsAt)}`
  return (
    <>
      <View style={styles.hero}>
        <View style={styles.words}>
          <Text style={styles.title}>{title}</Text>
          <Text style={styles.note}>{`活动时间 ${openingLabel ?? dayTime(opensAt)}${ending}`}</Text>
          {phase === 'scheduled' ? <Text style={styles.countdown}>{openingText(activity, now)}</Text> : null}
        </View>
        <CloudStatusSeal {...seal} />
      </View>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.headingText}>
          云购商品
        </Text>
        <Text style={styles.note}>{`${products.length} 款`}</Text>
      </View>
    </>
  )
}

export interface CloudPurchaseScreenProps extends ActivityScreenProps {
  data?: CloudActivity
  /** Absent while nobody can join. */
  onJoin?: Join
  /** Nobody knows yet whether an earlier join was made, so no other one is. */
  joinOpen: boolean
  onNavigate: (path: AppPath) => void
}

const Nothing = ({
  loadState,
  error = '请稍后重新加载云购信息',
  phase,
  onBack,
  onRetry,
}: Pick<CloudPurchaseScreenProps, 'loadState' | 'error' | 'onBack' | 'onRetry'> & { phase: CloudPhase }) => {
  const back = { label: '返回商城', onPress: onBack }
  if (loadState === 'loading') return <LoadingState label="正在加载糖果云购" note="正在获取开放时间和商品" />
  if (loadState === 'error' || phase === 'unavailable') {
    const retry = { label: '重新加载', onPress: onRetry }
    return <EmptyState picture={picture} title="云购信息暂不可用" note={error} action={retry} />
  }
  return isShown(phase) ? (
    <EmptyState picture={picture} title="暂无云购商品" note="商品公布后会在这里展示" />
  ) : (
    <EmptyState
      picture={picture}
      title="糖果云购暂未开放"
      note="开放时间公布后，可在这里查看商品与参与规则"
      action={back}
    />
  )
}

/** The caller keys it by session: an open order must not pass to the next user. */
export const CloudPurchaseScreen = (props: CloudPurchaseScreenProps) => {
  const { data, loadState, error, refreshing, onRetry, onJoin, joinOpen, onNavigate, onBack, activityPicker } = props
  const isReady = loadState === 'ready'
  const serverClock = useServerClock(data?.serverTime ?? NaN)
  const now = useServerTime(serverClock, time => (isReady && data ? textWhileRunning(data, time) : undefined))
  const phase = getCloudPhase(data, now)
  const activity = isReady && isShown(phase) ? data : undefined

  const { showToast } = useAppFeedback()
  const [isShowingRules, setShowingRules] = useState(false)
  const [order] = useState(() => new CloudOrder())
  const state = useSyncExternalStore(order.subscribe, order.getSnapshot, order.getSnapshot)
  useEffect(() => order.leave, [order])
  const product = selectedProduct(activity, state)
  const hasMovedOn = state.selected !== undefined && !product && loadState !== 'loading' && !refreshing
  useEffect(() => {
    if (!hasMovedOn) return
    // The sheet that would tell why a payment failed goes with its round.
    const { error } = order.getSnapshot()
    if (error) showToast(error, FAILURE_MS)
    order.close()
  }, [hasMovedOn, order, showToast])

  const viewEntry = (joined: CloudProduct) => {
    const path = getCloudEntryPath(joined)
    if (!path) order.open(joined)
    else if (!state.busy) onNavigate(path)
  }
  const insets = useSafeAreaInsets()
  return (
    <PageFrame
      title="糖果云购"
      ground="cloud"
      backLabel="返回商城"
      onBack={onBack}
      action={
        <View style={styles.actions}>
          <TextButton
            light
            label="记录"
            icon="receipt-outline"
            spoken="糖果云购记录"
            onPress={() => onNavigate('/cloud-records')}
          />
          <TextButton
            light
            label="玩法"
            icon="help-circle-outline"
            spoken="糖果云购玩法说明"
            onPress={() => setShowingRules(true)}
          />
        </View>
      }
    >
      <FlatList
        {...fadingTop}
        data={activity?.products}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <CloudProductCard
            product={item}
            phase={phase}
            onOpen={() => order.open(item)}
            onViewEntry={() => viewEntry(item)}
          />
        )}
        contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + 20 }]}
        showsVerticalScrollIndicator={false}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={onRetry} />}
        ListHeaderComponent={
          <>
            {activityPicker}
            {activity && isShown(phase) ? <Hero activity={activity} phase={phase} now={now} /> : null}
          </>
        }
        ListHeaderComponentStyle={styles.head}
        ListEmptyComponent={
          <Nothing loadState={loadState} error={error} phase={phase} onBack={onBack} onRetry={onRetry} />
        }
      />
      <CloudDetailSheet
        product={product}
        phase={phase}
        order={order}
        state={state}
        refreshing={refreshing}
        onRetry={onRetry}
        onJoin={onJoin}
        joinOpen={joinOpen}
        onNavigate={onNavigate}
      />
      <CloudRules visible={isShowingRules} onClose={() => setShowingRules(false)} />
    </PageFrame>
  )
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', marginRight: -4 },
  list: { gap: 12, paddingTop: 12, paddingHorizontal: 14 },
  head: { gap: 12 },
  hero: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 4 },
  words: { flex: 1, minWidth: 0 },
  title: { ...homeTitleStyle, fontSize: 19, lineHeight: 28, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  countdown: { ...homeLabelStyle, fontSize: 14, lineHeight: 21, color: '#B4470F' },
  heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', paddingHorizontal: 4 },
  headingText: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: glaze.plum },
})
