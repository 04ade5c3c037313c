import type { ReactNode } from 'react'
import { KeyboardAvoidingView, Modal, ScrollView, StyleSheet, Text, TextInput, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { useStandingFailure } from '#/core/session/lifestyle'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import type { AppPath } from '#/ui/appPaths'
import { Alert } from '#/ui/feedback/Alert'
import { ToastLayer } from '#/ui/feedback/ToastLayer'
import { PageBar } from '#/ui/page/PageBar'
import { Panel } from '#/ui/page/Panel'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { IconButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { PressPause } from '#/ui/press/PressPause'
import { Badge } from '#/ui/text/Badge'
import { asName } from '#/ui/text/ownText'
import { glaze, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { CloudProduct } from './cloudActivity'
import { type CloudOrder, type CloudOrderState, type Join, mayPay, readInput } from './CloudOrder'
import { CloudProgress } from './card/CloudProductCard'
import {
  canJoinCloudProduct,
  type CloudPhase,
  getCloudEntryPath,
  getCloudProductState,
  getCloudProgress,
} from './cloudPurchaseRules'
import { orUnknown, ownPart, roundText } from './cloudTexts'
import { dayTime } from './dayTime'

export interface CloudDetailSheetProps {
  /** The sheet is open while there is one. */
  product?: CloudProduct
  phase: CloudPhase
  order: CloudOrder
  state: CloudOrderState
  refreshing: boolean
  onRetry?: () => void
  /** Absent while nobody can join. */
  onJoin?: Join
  /** The outcome of an earlier join is open. */
  joinOpen: boolean
  onNavigate?: (path: AppPath) => void
}

interface PartProps extends CloudDetailSheetProps {
  product: CloudProduct
}

const roundTitle = (product: CloudProduct) => {
  if (!getCloudProgress(product.round, product).valid) return '本期信息待公布'
  return product.round ? `第 ${product.round.number} 期` : '参与后开启新一期'
}

const Summary = ({ product }: PartProps) => {
  const { name, image, participationPrice, participationPriceText, valueText } = product
  return (
    <Panel>
      <View style={styles.summary}>
        <ProductThumbnail source={image} label={name} contentFit="contain" style={styles.picture} />
        <View style={styles.words}>
          <Text accessibilityRole="header" style={styles.name}>
            {name}
          </Text>
          <Text style={styles.note}>{roundTitle(product)}</Text>
        </View>
      </View>
      <View style={styles.price}>
        {participationPrice ? (
          <AssetAmount
            selectable
            asset="candy"
            value={participationPrice}
            size={24}
            style={styles.shrinking}
            textStyle={styles.figures}
          />
        ) : (
          <AssetText style={styles.figures}>{orUnknown(participationPriceText)}</AssetText>
        )}
        <Text style={styles.note}>/ 份</Text>
      </View>
      <Text style={styles.note}>{`商品标价 ${orUnknown(valueText)}`}</Text>
    </Panel>
  )
}

const Round = ({ product, phase }: PartProps) => {
  const { round } = product
  const isPaidBack = round?.status === 'refunding' || round?.status === 'cancelled'
  return (
    <Panel title="本期进度">
      <CloudProgress product={product} />
      <View style={[styles.line, styles.wrapping]}>
        <Text style={styles.strong}>{roundText(product, phase, 'sheet')}</Text>
        {getCloudProgress(round, product).valid && !isPaidBack ? (
          <Text style={styles.note}>抽出1份获得商品</Text>
        ) : null}
      </View>
      {round?.closesAt === undefined ? null : <Text style={styles.note}>{`本期截止 ${dayTime(round.closesAt)}`}</Text>}
    </Panel>
  )
}

const OwnPart = ({ product, phase }: PartProps) => {
  const { status, hasWon, explanation } = ownPart(product, phase)
  const { amounts } = product
  return (
    <Panel title="我的参与" accessory={<Badge tone={hasWon ? 'gold' : 'lilac'}>{status}</Badge>}>
      {amounts ? (
        <Text style={styles.strong}>{`本期累计投入 ${amounts.myAmount} 糖果 · ${amounts.myQuantity} 份`}</Text>
      ) : null}
      <Text style={styles.text}>{explanation}</Text>
    </Panel>
  )
}

const AmountField = ({ product, phase, order, state, joinOpen }: PartProps) => {
  const { amounts } = product
  if (!amounts || phase !== 'open' || !canJoinCloudProduct(product)) return null
  const { shares, error } = readInput(product, state.input)
  const isLocked = state.busy || joinOpen
  return (
    <Panel title="本次投入糖果">
      <View style={styles.stepper}>
        <IconButton icon="remove" label="减少一份" disabled={isLocked} onPress={() => order.step(product, -1)} />
        <TextInput
          accessibilityLabel="本次投入糖果"
          value={state.input}
          onChangeText={order.type}
          editable={!isLocked}
          keyboardType="decimal-pad"
          inputMode="decimal"
          placeholder="请输入金额"
          placeholderTextColor={glaze.plumMuted}
          selectTextOnFocus
          selectionColor={palette.violet}
          style={styles.field}
        />
        <IconButton icon="add" label="增加一份" disabled={isLocked} onPress={() => order.step(product, 1)} />
      </View>
      <View style={[styles.line, styles.wrapping]}>
        <Text style={styles.note}>
          {shares === undefined ? `每份 ${amounts.unitPrice} 糖果` : `本次购买 ${shares} 份`}
        </Text>
        <View style={styles.fill}>
          <TextButton label="投入剩余份额" disabled={isLocked} onPress={() => order.fillUp(product)} />
        </View>
      </View>
      {error ? <Alert>{error}</Alert> : null}
    </Panel>
  )
}

const payLabel = ({ product, phase, state, onJoin, joinOpen }: PartProps) => {
  if (joinOpen) return '参与结果待确认'
  if (!onJoin) return '参与暂未开放'
  if (phase !== 'open') return '当前不可参与'
  if (getCloudProgress(product.round, product).full) return getCloudProductState(product, phase).label
  if (!canJoinCloudProduct(product)) return '参与信息待确认'
  if (readInput(product, state.input).error) return '请填写有效投入金额'
  // What was typed stands as it will be paid, with every decimal.
  return `支付 ${product.amounts ? asName(state.input.trim()) : orUnknown(product.participationPrice)} 糖果参与`
}

const Footer = (props: PartProps) => {
  const { product, phase, order, state, refreshing, onRetry, onJoin, joinOpen, onNavigate } = props
  // Without a connection nobody can join.
  const error = useStandingFailure(state.error, { ready: onJoin !== undefined })
  const insets = useSafeAreaInsets()
  const entryPath = getCloudEntryPath(product)
  const canPay = onJoin !== undefined && !joinOpen && mayPay(product, phase, state)
  const label = payLabel(props)
  const showsRecords = joinOpen || (product.joinedByMe && !product.amounts)
  const leaveFor = (path: AppPath) => {
    order.close()
    onNavigate?.(path)
  }
  return (
    <View style={[styles.footer, { paddingBottom: Math.max(insets.bottom, 10) }]}>
      {error ? <Alert>{error}</Alert> : null}
      {canPay ? (
        <Text style={styles.hint}>确认即扣款。筹满未获选不返还，截止未筹满原额退款。期次以受理结果为准。</Text>
      ) : null}
      {joinOpen ? <Text style={styles.hint}>参与结果待确认，请先查询记录，避免重复扣款。</Text> : null}
      {product.joinedByMe && !entryPath && !joinOpen ? (
        <View style={styles.line}>
          <Text style={[styles.hint, styles.shrinking]}>本期记录暂未获取，可刷新或查看历史记录。</Text>
          {onRetry ? <TextButton label="刷新" spoken="刷新本期参与记录" busy={refreshing} onPress={onRetry} /> : null}
        </View>
      ) : null}
      {product.amounts && entryPath && onNavigate && !joinOpen ? (
        <TextButton label="查看本期参与详情" onPress={() => leaveFor(entryPath)} />
      ) : null}
      {showsRecords && onNavigate ? (
        <GoldButton
          compact
          label={joinOpen || !entryPath ? '查看云购记录' : '查看本期参与详情'}
          onPress={() => leaveFor(joinOpen ? '/cloud-records' : (entryPath ?? '/cloud-records'))}
        />
      ) : (
        <GoldButton
          compact
          label={label}
          spoken={`确认支付并参与，${label}`}
          busy={state.busy}
          disabled={!canPay}
          onPress={() => onJoin && void order.pay(product, phase, onJoin)}
        />
      )}
    </View>
  )
}

const Sheet = ({ busy, onClose, children }: { busy: boolean; onClose: () => void; children: ReactNode }) => {
  const insets = useSafeAreaInsets()
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.sheet}>
      <View style={styles.column}>
        <View style={{ paddingTop: insets.top }}>
          <PageBar title="云购详情" backLabel="关闭云购详情" backDisabled={busy} onBack={onClose} />
        </View>
        {children}
      </View>
    </KeyboardAvoidingView>
  )
}

/** One product in its round, and the way to take part in it. */
export const CloudDetailSheet = (props: CloudDetailSheetProps) => {
  const { product, order, state } = props
  if (!product) return null
  return (
    <Modal
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={order.close}
      aria-label="云购详情"
    >
      <Sheet busy={state.busy} onClose={order.close}>
        <ScrollView
          style={styles.body}
          contentContainerStyle={styles.content}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
        >
          <Summary {...props} product={product} />
          <Round {...props} product={product} />
          <OwnPart {...props} product={product} />
          <AmountField {...props} product={product} />
          {product.participationDisabledReason ? (
            <Text style={styles.reason}>{product.participationDisabledReason}</Text>
          ) : null}
        </ScrollView>
        <Footer {...props} product={product} />
      </Sheet>
      <PressPause />
      <ToastLayer />
    </Modal>
  )
}

const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: '#F0EAFB' },
  column: { flex: 1, width: '100%', maxWidth: 480, alignSelf: 'center' },
  body: { flex: 1 },
  content: { gap: 12, paddingHorizontal: 14, paddingTop: 4, paddingBottom: 20 },
  summary: { flexDirection: 'row', gap: 14 },
  picture: { width: 104, height: 104, borderRadius: 16 },
  words: { flex: 1, minWidth: 0, gap: 6 },
  name: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: palette.ink },
  price: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  figures: { ...homeNumberStyle, fontSize: 28, lineHeight: 36, color: '#B4470F' },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: palette.ink },
  strong: { ...homeTitleStyle, flexShrink: 1, fontSize: 14, lineHeight: 21, color: glaze.plum },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  stepper: { flexDirection: 'row', alignItems: 'center', borderRadius: 24, backgroundColor: glaze.lilacPale },
  field: {
    ...homeNumberStyle,
    flex: 1,
    minWidth: 0,
    height: 44,
    paddingVertical: 0,
    paddingHorizontal: 8,
    borderRadius: 12,
    fontSize: 20,
    color: palette.ink,
    textAlign: 'center',
    backgroundColor: palette.white,
    outlineWidth: 0,
  },
  // Large text takes a line for each.
  wrapping: { flexWrap: 'wrap', rowGap: 4 },
  fill: { marginVertical: -8, marginLeft: 'auto', marginRight: -12 },
  reason: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: '#925020', textAlign: 'center' },
  footer: {
    gap: 6,
    paddingHorizontal: 16,
    paddingTop: 10,
    backgroundColor: palette.white,
    boxShadow: '0 -4px 14px rgba(91, 63, 168, 0.12)',
  },
  hint: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  shrinking: { flexShrink: 1 },
})
