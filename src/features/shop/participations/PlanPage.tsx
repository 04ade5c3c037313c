/*
 * Shows one benefit plan: its state, the days paid, and for each asset what is due, paid and
 * promised in total. `PlanPage` reads the plan through `readPlan` and polls it, and `AccountBody`
 * passes the loaded plan on to `PlanDetail`. `PlanDetail` lays out the sections and leaves the
 * sums of one asset to `AssetColumn`. Nothing is stored here: states and remaining amounts are
 * derived from the plan on each render, so a poll updates them together.
 */
import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { useAccountRead } from '#/core/commerce/accountRead'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { AccountBody } from '#/ui/account/AccountBody'
import type { AppPath } from '#/ui/appPaths'
import { PanelPage } from '#/ui/page/PanelPage'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { assetLabels } from '#/ui/amount/displayAsset'
import { DetailRow } from '#/ui/list/DetailRow'
import { SecondaryButton } from '#/ui/press/Buttons'
import { Disclosure } from '#/ui/press/Disclosure'
import { ProgressBar } from '#/ui/state/ProgressBar'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { BenefitPlan } from '../commerceReaders'
import { isAboveZero, isPaidOut, planResult, remaining } from './amounts'
import { readPlan } from './plans'

export interface PlanPageProps {
  /**
   * May be missing, as when the address carries no id. `readPlan` then throws its own message
   * before it sends any request.
   */
  id?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** What an earlier group purchase still pays out, day by day. */
export const PlanPage = ({ id, onNavigate, onBack }: PlanPageProps) => {
  const { request } = useLifestyleApi()
  // The id is part of the key, which ties a read to its plan: going from plan 5 to plan 6 changes
  // the key. Polling every 15 seconds lets a day paid out meanwhile appear without a manual
  // refresh.
  const read = useAccountRead(() => readPlan(request, id), ['plan', id], { pollMs: 15_000 })
  return (
    <PanelPage title="历史权益详情" onBack={onBack}>
      <AccountBody offersRefresh read={read} onNavigate={onNavigate}>
        {plan => <PlanDetail plan={plan} onNavigate={onNavigate} />}
      </AccountBody>
    </PanelPage>
  )
}

/**
 * Null and an empty string both give 待更新, so `displayDate` is called with a non-empty date.
 */
const dateText = (date: string | null) => (date ? displayDate(date) : '待更新')

/**
 * The next date is left out once all days are paid, as no payout follows; the first date stays in
 * the disclosure either way. The coupon column depends on the coupon total and not on what was
 * paid, so it is there from the first day, while its paid amount is still zero, and a plan without
 * coupons shows candy alone.
 */
const PlanDetail = ({ plan, onNavigate }: { plan: BenefitPlan; onNavigate: (path: AppPath) => void }) => {
  // `entryId` names the participation that the plan came from and leads to `/entry`; it is not the
  // id of the plan itself.
  const { productName, paidDays, days, nextDate, firstDate, entryId } = plan
  return (
    <View style={styles.parts}>
      <View>
        <Text style={styles.status}>{isPaidOut(plan) ? '已全部发放' : '自动发放中'}</Text>
        <Text selectable style={styles.name}>
          {productName}
        </Text>
        <Text style={styles.note}>{planResult(plan)}</Text>
      </View>
      <View>
        <DetailRow label="发放进度" value={`${paidDays} / ${days} 天`} />
        <ProgressBar label="权益发放进度" value={paidDays} max={days} />
        {isPaidOut(plan) ? null : <DetailRow accent label="下次发放" value={dateText(nextDate)} />}
      </View>
      <View style={styles.assets}>
        <AssetColumn asset="candy" total={plan.candyTotal} paid={plan.candyPaid} />
        {isAboveZero(plan.couponTotal) ? (
          <AssetColumn asset="coupon" total={plan.couponTotal} paid={plan.couponPaid} />
        ) : null}
      </View>
      <Disclosure title="发放说明">
        <DetailRow label="首次发放" value={dateText(firstDate)} />
        <Text style={styles.note}>总额含本金，逐日自动发放。</Text>
      </Disclosure>
      <SecondaryButton label="查看原参与记录" onPress={() => onNavigate(`/entry?id=${entryId}`)} />
    </View>
  )
}

/**
 * The large figure is computed here and not read from the plan: a total of 30 with 12.5 paid
 * leaves 17.5 due. Both amounts must be of the asset named by `asset`, since that one value picks
 * the label and the unit for all three figures.
 */
const AssetColumn = ({ asset, total, paid }: { asset: 'candy' | 'coupon'; total: AmountText; paid: AmountText }) => (
  <View style={styles.asset}>
    <Text style={styles.assetName}>{assetLabels[asset]}</Text>
    <Text style={styles.note}>待到账</Text>
    <AssetAmount selectable asset={asset} value={remaining(total, paid)} size={24} textStyle={styles.left} />
    <DetailRow label="已到账" value={paid} asset={asset} />
    <DetailRow label="总额" value={total} asset={asset} />
  </View>
)

/**
 * `assets` wraps and `asset` grows from a basis of 220, so two columns stand side by side where
 * there is room and below each other on a narrow screen.
 */
const styles = StyleSheet.create({
  parts: { gap: 18 },
  status: { ...homeTitleStyle, fontSize: 20, lineHeight: 28, color: palette.violet },
  name: { ...homeTitleStyle, marginTop: 4, fontSize: 16, lineHeight: 23, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  assets: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  asset: { flexGrow: 1, flexBasis: 220, minWidth: 0, padding: 14, borderRadius: 16, backgroundColor: glaze.lilacPale },
  assetName: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  left: { ...homeNumberStyle, fontSize: 22, lineHeight: 32, color: glaze.plum },
})
