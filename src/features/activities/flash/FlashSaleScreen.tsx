import { FlatList, type ImageRequireSource, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import type { FlashActivity, FlashItem } from '#/core/commerce/flashActivity'
import { canBuyFlashProduct, type FlashSalePhase, getFlashSalePhase } from '#/core/commerce/flashSaleRules'
import { fadingTop } from '#/ui/page/fadingTop'
import { PageFrame } from '#/ui/page/PageFrame'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { IconButton } from '#/ui/press/Buttons'
import { EmptyState, LoadingState } from '#/ui/state/PageStates'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette } from '#/ui/theme'

import type { ActivityScreenProps } from '../frame/ActivityScreenProps'
import { type ServerClock, useServerClock, useServerTime } from '../frame/serverClock'
import { FeaturedProducts } from './FeaturedProducts'
import { saleRed } from './FlashPrices'
import { FlashProductRow } from './FlashProductRow'
import { actionLabel, countdownOf } from './flashTexts'

const picture = require('@assets/lifestyle/shop/flash-shopping.webp') as ImageRequireSource

export interface FlashSaleScreenProps extends ActivityScreenProps {
  activity?: FlashActivity
  /** Absent while nothing can be bought. */
  onBuy?: (item: FlashItem) => void
  onViewProduct: (item: FlashItem) => void
}

const runningPhase = (sale: FlashActivity | undefined, now: number) => {
  const phase = getFlashSalePhase(sale, now)
  return phase === 'active' || phase === 'scheduled' ? phase : undefined
}

/** Ticks by itself, and leaves the page with its list alone. */
const Countdown = ({ sale, serverClock }: { sale: FlashActivity; serverClock: ServerClock }) => {
  const countdownAt = (now: number) => countdownOf(sale, getFlashSalePhase(sale, now), now)
  const now = useServerTime(serverClock, time => runningPhase(sale, time) && JSON.stringify(countdownAt(time)))
  const { label, clock, text } = countdownAt(now)
  return (
    <View style={styles.countdown}>
      <Text style={styles.countdownLabel}>{label}</Text>
      {clock?.map((part, place) => (
        <View key={place} style={styles.clockPart}>
          {place > 0 ? <Text style={styles.colon}>:</Text> : null}
          <Text style={styles.clock}>{part}</Text>
        </View>
      ))}
      {text ? <Text style={styles.countdownLabel}>{text}</Text> : null}
    </View>
  )
}

const Nothing = ({
  loadState,
  error = '暂时无法获取活动信息，请稍后重试。',
  phase,
  onBack,
  onRetry,
}: Pick<FlashSaleScreenProps, 'loadState' | 'error' | 'onBack' | 'onRetry'> & { phase: FlashSalePhase }) => {
  if (loadState === 'loading') return <LoadingState label="正在加载秒杀活动" />
  if (loadState === 'error' || phase === 'unavailable') {
    return (
      <EmptyState
        picture={picture}
        title="活动信息暂不可用"
        note={error}
        action={{ label: '重新加载', onPress: onRetry }}
      />
    )
  }
  return phase === 'none' ? (
    <EmptyState
      picture={picture}
      title="未开启秒杀活动"
      note="活动时间公布后，可在这里查看商品、数量和价格。"
      action={{ label: '返回商城', onPress: onBack }}
    />
  ) : (
    <EmptyState picture={picture} title="暂无可参与商品" note="商品上架后会在这里展示" />
  )
}

export const FlashSaleScreen = (props: FlashSaleScreenProps) => {
  const { activity, loadState, error, refreshing, onBack, onRetry, onBuy, onViewProduct, activityPicker } = props
  const isReady = loadState === 'ready'
  const serverClock = useServerClock(activity?.serverTime ?? NaN)
  const now = useServerTime(serverClock, time => (isReady ? runningPhase(activity, time) : undefined))
  const phase = getFlashSalePhase(activity, now)
  const sale = isReady && phase !== 'none' && phase !== 'unavailable' ? activity : undefined
  const insets = useSafeAreaInsets()
  return (
    <PageFrame
      title="限时秒杀"
      backLabel="返回商城"
      onBack={onBack}
      action={
        <IconButton icon="refresh-outline" label="刷新活动" color={palette.white} busy={refreshing} onPress={onRetry} />
      }
    >
      <FlatList
        {...fadingTop}
        data={sale?.products}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <FlashProductRow
            item={item}
            label={actionLabel(item, phase, onBuy !== undefined)}
            onBuy={phase === 'active' && canBuyFlashProduct(item) ? onBuy : undefined}
            onView={onViewProduct}
          />
        )}
        contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + 24 }]}
        showsVerticalScrollIndicator={false}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={onRetry} />}
        ListHeaderComponent={
          <>
            {activityPicker}
            {sale ? (
              <>
                <View style={styles.times}>
                  <Countdown sale={sale} serverClock={serverClock} />
                  <Text style={styles.rule}>同场同款每人限购 1 单，每单 1 件</Text>
                </View>
                <FeaturedProducts key={sale.id} items={sale.featuredProducts} phase={phase} onView={onViewProduct} />
              </>
            ) : null}
          </>
        }
        ListHeaderComponentStyle={styles.head}
        ListEmptyComponent={
          <View style={styles.nothing}>
            <Nothing loadState={loadState} error={error} phase={phase} onBack={onBack} onRetry={onRetry} />
          </View>
        }
      />
    </PageFrame>
  )
}

const styles = StyleSheet.create({
  list: { gap: 12, paddingTop: 12, paddingHorizontal: 12 },
  head: { gap: 12 },
  times: {
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 18,
    backgroundColor: 'rgba(255,255,255,0.82)',
  },
  countdown: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: 6 },
  countdownLabel: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  clockPart: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  clock: {
    ...homeNumberStyle,
    minWidth: 30,
    paddingHorizontal: 5,
    paddingVertical: 3,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: 16,
    lineHeight: 22,
    color: palette.white,
    textAlign: 'center',
    backgroundColor: saleRed,
  },
  colon: { ...homeNumberStyle, fontSize: 16, lineHeight: 22, color: saleRed },
  rule: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted, textAlign: 'center' },
  nothing: { borderRadius: 20, backgroundColor: glaze.porcelain },
})
