import { useEffect, useState, useSyncExternalStore } from 'react'
import { ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { CODES } from '#/core/backend/commands/codes'
import { decimalUnits } from '#/core/backend/strictDecimals'
import { type AmountText, formatCandyAmount } from '#/core/backend/walletAmounts'
import type { PendingOperation } from '#/core/session/lifestyle'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import type { AppPath } from '#/ui/appPaths'
import { Alert } from '#/ui/feedback/Alert'
import { PendingNotice } from '#/ui/feedback/PendingNotice'
import { DetailRow } from '#/ui/list/DetailRow'
import { fadingTop } from '#/ui/page/fadingTop'
import { PageFrame } from '#/ui/page/PageFrame'
import { Panel } from '#/ui/page/Panel'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { GoldButton } from '#/ui/press/GoldButton'
import type { ReadState } from '#/ui/state/ReadFeedback'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { Feedback } from '../Feedback'
import { autoRecordsPath, isRunning, stateText } from '../participation'
import { type AutoDraw, type AutoPage, type AutoProduct, DAILY_LIMIT } from '../protocol'
import { ConfirmStart } from './ConfirmStart'
import { type ChangeInputs, changeRules, ParticipationChange } from './ParticipationChange'
import { StatePanel, WinPanel } from './Progress'
import { RecentDraws } from './RecentDraws'
import { RewardComparison } from './RewardComparison'

export interface AutoDetailScreenProps extends ReadState, Omit<ChangeInputs, 'mayDecide'> {
  availableCandy?: AmountText
  availableCoupon?: AmountText
  walletError?: string
  recent?: AutoPage<AutoDraw>
  recordsError?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

const mayDecide = ({ product, availableCandy, availableCoupon, walletError, error, loading }: AutoDetailScreenProps) =>
  product !== undefined &&
  availableCandy !== undefined &&
  availableCoupon !== undefined &&
  !walletError &&
  !error &&
  !loading

/** What the check does when the operation never arrived. */
const recheckText = (pending: PendingOperation | undefined, product: AutoProduct | undefined) => {
  if (pending?.code === CODES.pauseAutoParticipation) return '若上次未成功，核对时会暂停后续参与，不消耗糖果。'
  const price = product ? `${formatCandyAmount(product.price)} 糖果` : '的糖果以本款规则为准'
  return `若上次未成功，核对时会开启自动参与，每次消耗 ${price}，每天最多 ${DAILY_LIMIT} 次。`
}

const Summary = ({ product }: { product: AutoProduct }) => (
  <Panel>
    <View style={styles.summary}>
      <ProductThumbnail
        source={{ uri: product.imageUrl }}
        label={product.name}
        contentFit="contain"
        style={styles.picture}
      />
      <View style={styles.words}>
        <Text accessibilityRole="header" style={styles.name}>
          {product.name}
        </Text>
        <Text style={styles.note}>每次消耗</Text>
        <AssetAmount selectable asset="candy" value={product.price} size={24} textStyle={styles.price} />
      </View>
    </View>
  </Panel>
)

interface FooterProps extends AutoDetailScreenProps {
  product: AutoProduct
  mayStart: boolean
  mayPause: boolean
  busy: boolean
  change: ParticipationChange
}

const Footer = (props: FooterProps) => {
  const { product, availableCandy, availableCoupon, walletError, checkingPending, busy, change } = props
  const insets = useSafeAreaInsets()
  const running = isRunning(product)
  const { action } = stateText(product)
  const isShort = availableCandy !== undefined && decimalUnits(availableCandy) < decimalUnits(product.price)
  return (
    <View style={[styles.footer, { paddingBottom: Math.max(insets.bottom, 10) }]}>
      <DetailRow asset="candy" label="可用糖果" value={availableCandy} />
      <DetailRow asset="coupon" label="可用购物券" value={availableCoupon} />
      {walletError ? <Alert>{walletError}</Alert> : null}
      {isShort && !running ? <Text style={styles.short}>不足一次参与费，启动后会因余额不足暂停。</Text> : null}
      {checkingPending ? <Text style={styles.note}>正在核对上次操作…</Text> : null}
      <GoldButton
        compact
        label={action ?? '商品暂未开放'}
        busy={busy}
        disabled={running ? !props.mayPause : !props.mayStart || !action || !product.enabled}
        onPress={running ? () => void change.stop() : change.ask}
      />
    </View>
  )
}

export const AutoDetailScreen = (props: AutoDetailScreenProps) => {
  const { product, recent, recordsError, loading, refreshing, error, onRefresh, onRetry, onNavigate, onBack } = props
  const { pending, pendingError, checkingPending } = props
  const inputs = { ...props, mayDecide: mayDecide(props) }
  const [change] = useState(() => new ParticipationChange(inputs))
  useEffect(() => change.update(inputs))
  useEffect(() => change.close, [change])
  const state = useSyncExternalStore(change.subscribe, change.getSnapshot, change.getSnapshot)
  const { confirming, busy, notice } = state
  const { isOutdated, ...rules } = changeRules(state, inputs)
  const errorText = state.isUncertain && !pending ? '' : state.errorText

  return (
    <PageFrame title="AI 购详情" onBack={onBack} backDisabled={busy}>
      <ScrollView
        {...fadingTop}
        contentContainerStyle={styles.content}
        showsVerticalScrollIndicator={false}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={() => busy || onRefresh()} />}
      >
        <Feedback loading={loading} error={error} onRetry={onRetry} hasData={product !== undefined} />
        {pending || pendingError ? (
          <PendingNotice
            title={`上次${pending?.code === CODES.pauseAutoParticipation ? '暂停' : '启动'}操作待确认`}
            text={pendingError ?? recheckText(pending, product)}
            busy={busy}
            checkDisabled={checkingPending}
            onCheck={pending && (() => void change.recheck())}
            reloadDisabled={busy || checkingPending}
            onReload={pendingError ? onRetry : undefined}
          />
        ) : null}
        {errorText && !confirming ? (
          <View style={[styles.message, styles.failure]}>
            <Alert>{errorText}</Alert>
          </View>
        ) : null}
        {notice ? (
          <View style={styles.message}>
            <Text accessibilityLiveRegion="polite" style={styles.notice}>
              {notice}
            </Text>
          </View>
        ) : null}
        {product ? (
          <>
            <Summary product={product} />
            <StatePanel product={product} />
            <WinPanel product={product} />
            <Panel title="参与结果与到账">
              <RewardComparison product={product} />
            </Panel>
            <RecentDraws
              page={recent}
              error={recordsError}
              onRetry={onRetry}
              onAll={() => onNavigate(autoRecordsPath(product.id))}
            />
          </>
        ) : null}
      </ScrollView>
      {product ? <Footer {...props} product={product} {...rules} busy={busy} change={change} /> : null}
      <ConfirmStart
        product={confirming}
        errorText={errorText}
        isOutdated={isOutdated}
        busy={busy}
        disabled={!rules.mayStart}
        onConfirm={() => void change.start()}
        onClose={change.dismiss}
      />
    </PageFrame>
  )
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 14, paddingTop: 12, paddingBottom: 20 },
  message: { paddingHorizontal: 16, paddingVertical: 12, borderRadius: 16, backgroundColor: '#E6F7EF' },
  failure: { backgroundColor: '#FFF0F1' },
  notice: { ...homeLabelStyle, fontSize: 14, lineHeight: 21, color: '#1F6B4E', textAlign: 'center' },
  summary: { flexDirection: 'row', gap: 14 },
  picture: { width: 104, height: 104, borderRadius: 16 },
  words: { flex: 1, minWidth: 0 },
  name: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: palette.ink, marginBottom: 6 },
  price: { ...homeNumberStyle, fontSize: 22, lineHeight: 30, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  short: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: '#925020' },
  footer: {
    gap: 4,
    paddingHorizontal: 16,
    paddingTop: 8,
    backgroundColor: palette.white,
    boxShadow: '0 -4px 14px rgba(91, 63, 168, 0.12)',
  },
})
