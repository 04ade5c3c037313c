/*
 * Assembles the incentive tab: header, today's qualification, the pool, participation, history and
 * the contribution panel, with three dialogs above them. One controller lives as long as the
 * screen and holds which dialog is open and how far a contribution has come. Props reach it after
 * every render, and its snapshots come back through a store subscription that renders the screen
 * again. The figures on the page come straight from data; the controller uses data to check an
 * amount and to recognise a booked position.
 */
import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import type { AppPath } from '#/ui/appPaths'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { Glyph } from '#/ui/icons/Glyph'
import { fadingTabTop } from '#/ui/page/fadingTop'
import { HomeTabHeader, useHomePage } from '#/ui/page/HomeTabHeader'
import { GoldButton } from '#/ui/press/GoldButton'
import { HeaderAction } from '#/ui/press/HeaderAction'
import { Press } from '#/ui/press/Press'
import {
  glaze,
  homeLabelStyle,
  homeNumberStyle,
  homeTextStyle,
  lifestylePanelStyle,
  palette,
  secondaryActionLabelStyle,
} from '#/ui/theme'

import { ContributionDialog } from './ContributionDialog'
import type { IncentiveData } from './dividend/dividend'
import { type IncentiveActions, IncentiveController } from './IncentiveController'
import { DividendRules, SettlementDetails } from './IncentiveGuides'
import { periodText } from './dividend/labels'
import { HistoryStrip, ParticipationCard } from './Participation'
import { PoolArea } from './pool/PoolArea'

/** Longer than this, the balance leaves no room for the button beside it. */
const LONG_AMOUNT = 12

/** Who takes part today: everyone who contributed, or whoever claimed today's equity. */
const Qualification = ({ data, onNavigate }: { data: IncentiveData; onNavigate?: (path: AppPath) => void }) => {
  const { effectiveToday, totalContributedEquity } = data
  // A present total, even '0', means that everyone who contributed takes part, so no claim is
  // asked for. The rules dialog and the warning in the contribution dialog depend on the same
  // test; a change here has to reach them too.
  if (totalContributedEquity !== undefined) {
    return (
      <View style={styles.qualification}>
        <Text style={styles.qualificationText}>全服投入总股权</Text>
        <AssetAmount
          asset="equity"
          value={totalContributedEquity}
          size={20}
          style={styles.shrinking}
          textStyle={styles.total}
        />
      </View>
    )
  }
  return (
    <View style={styles.qualification}>
      <Glyph
        name={effectiveToday ? 'checkmark-circle' : 'gift-outline'}
        size={18}
        color={effectiveToday ? palette.success : glaze.action}
      />
      <Text style={styles.qualificationText}>{effectiveToday ? '今日股权已领取' : '今日股权待领取'}</Text>
      {!effectiveToday && onNavigate ? (
        <Press label="去运动领取股权" hitSlop={12} onPress={() => onNavigate('/?tab=sport')}>
          <Text style={secondaryActionLabelStyle}>去领取</Text>
        </Press>
      ) : null}
    </View>
  )
}

/**
 * Both inherited actions may be absent. Without onContribute the dialog says that the service
 * isn't connected, and without onRefresh a tap on refresh does nothing.
 */
export interface IncentiveScreenProps extends IncentiveActions {
  data: IncentiveData
  /** What the bottom navigation covers. */
  bottomInset?: number
  /** Nobody knows yet whether an earlier contribution was booked; the same amount again would pass for that one. */
  contributionOpen?: boolean
  /** Between the header and the content. */
  statusNotice?: ReactNode
  /**
   * Leaving it out removes the records button in the header and the claim link, and the dialog's
   * button for an unconfirmed result then only closes it.
   */
  onNavigate?: (path: AppPath) => void
}

/**
 * The three dialogs stay mounted and each compares screen.dialog with its own name, so at most one
 * is visible. contributionOpen disables the button that opens the contribution; it doesn't close a
 * dialog that is already open.
 */
export const IncentiveScreen = ({
  data,
  bottomInset = 100,
  contributionOpen = false,
  statusNotice,
  onContribute,
  onRefresh,
  onNavigate,
}: IncentiveScreenProps) => {
  // The lazy initializer creates the controller once. Building it again on a later render would
  // drop a typed amount, the busy lock or the position still awaited.
  const [controller] = useState(() => new IncentiveController(data, { onContribute, onRefresh }))
  // Both methods are passed detached from the controller, so they have to work without it as their
  // receiver. The third argument gives server rendering the same snapshot.
  const screen = useSyncExternalStore(controller.subscribe, controller.getSnapshot, controller.getSnapshot)
  // Has no dependency list, since the actions object is new in each render and the controller
  // should call the latest callbacks. An update can settle an unconfirmed result and so cause
  // another render; it doesn't loop, because settling clears the flag that it needs.
  useEffect(() => controller.update(data, { onContribute, onRefresh }))

  const { page, room, onLayout } = useHomePage(bottomInset)
  const compact = room < 640 || page.width <= 340
  // Implies compact, since 510 is below 640, so the pool's height has to test it first: a room of
  // 500 gives 150, one of 600 gives 170, and with neither flag it is 190. The font scale then
  // multiplies this by at most 1.4, so 170 grows to 238 at a scale of 2.
  const short = room < 510
  const { fontScale } = useWindowDimensions()
  // Counts characters, the point and decimals included: 123456789.12 has 12 and stays beside the
  // button, while one more digit moves the button below it.
  const isLongAmount = data.availableEquity.length > LONG_AMOUNT

  return (
    <View style={styles.page} onLayout={onLayout}>
      <StatusBar style="dark" />
      <SkyBackground />
      <HomeTabHeader title="激励" pageSize={page} bottomInset={bottomInset}>
        <View style={styles.headerActions}>
          {onNavigate ? (
            <HeaderAction
              label="记录"
              spoken="查看分红与投入记录"
              icon="receipt-outline"
              onPress={() => onNavigate('/incentive-records')}
            />
          ) : null}
          <HeaderAction label="规则" spoken="分红规则" icon="reader-outline" onPress={controller.openRules} />
        </View>
      </HomeTabHeader>
      {statusNotice}
      <ScrollView
        {...fadingTabTop}
        contentContainerStyle={[
          styles.content,
          { paddingBottom: bottomInset + (compact ? 8 : 12), gap: compact ? 7 : 9 },
        ]}
        showsVerticalScrollIndicator={false}
      >
        <Qualification data={data} onNavigate={onNavigate} />
        <PoolArea
          remainingPercent={data.remainingPercent}
          remainingCandy={data.remainingCandy}
          plannedAmount={data.today.plannedAmount}
          // The words beside the jar grow, and the lion below them wants his room.
          minHeight={(short ? 150 : compact ? 170 : 190) * Math.min(1.4, fontScale)}
        />
        <Press label="查看分红明细" hitSlop={6} onPress={controller.openSettlement} style={styles.period}>
          <Text style={styles.periodText}>{periodText(data.today)}</Text>
          <Glyph name="chevron-forward" size={14} color={glaze.plum} />
        </Press>
        <ParticipationCard data={data} compact={compact} />
        <HistoryStrip data={data} compact={compact} />
        <View
          style={[
            styles.contribution,
            isLongAmount ? styles.stacked : styles.row,
            compact && styles.compactContribution,
          ]}
        >
          <View style={!isLongAmount && styles.available}>
            <Text style={styles.availableLabel}>可投入股权</Text>
            <AssetAmount asset="equity" value={data.availableEquity} size={22} textStyle={styles.availableAmount} />
          </View>
          <View style={!isLongAmount && styles.contribute}>
            <GoldButton label="投入股权" disabled={contributionOpen} onPress={controller.openContribution} compact />
          </View>
        </View>
      </ScrollView>

      <DividendRules
        visible={screen.dialog === 'rules'}
        everyoneShares={data.totalContributedEquity !== undefined}
        onViewSettlement={controller.openSettlement}
        onClose={controller.close}
      />
      <SettlementDetails visible={screen.dialog === 'settlement'} data={data} onClose={controller.close} />
      <ContributionDialog
        data={data}
        screen={screen}
        controller={controller}
        connected={onContribute !== undefined}
        onViewRecords={onNavigate && (() => onNavigate('/incentive-records?filter=contribution'))}
      />
    </View>
  )
}

/**
 * Order in the style arrays matters: stacked and compactContribution come after contribution and
 * replace its right padding of 10 with 14 and its vertical padding of 8 with 6. The widths in
 * available and contribute apply only side by side; when stacked, both blocks drop them and take
 * the full width.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  headerActions: { flexDirection: 'row', gap: 8 },
  content: { flexGrow: 1, width: '100%', maxWidth: 480, alignSelf: 'center', paddingTop: 12, paddingHorizontal: 16 },
  qualification: {
    minHeight: 30,
    maxWidth: '100%',
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 15,
    backgroundColor: 'rgba(255, 255, 255, 0.62)',
  },
  qualificationText: { ...homeLabelStyle, fontSize: 13, lineHeight: 19, color: glaze.plum },
  shrinking: { flexShrink: 1 },
  total: { ...homeNumberStyle, fontSize: 16, lineHeight: 22, color: glaze.plum },
  period: {
    minHeight: 32,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 14,
  },
  periodText: { ...homeTextStyle, flexShrink: 1, textAlign: 'center', fontSize: 13, lineHeight: 19, color: glaze.plum },
  contribution: {
    ...lifestylePanelStyle,
    paddingLeft: 14,
    paddingRight: 10,
    paddingVertical: 8,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  stacked: { gap: 6, paddingRight: 14 },
  compactContribution: { paddingVertical: 6 },
  available: { flex: 1, minWidth: 0 },
  availableLabel: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
  availableAmount: { ...homeNumberStyle, fontSize: 19, lineHeight: 26, color: palette.ink },
  contribute: { width: '54%' },
})
