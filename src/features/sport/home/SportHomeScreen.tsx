/*
 * Lays out the sport tab from one home state: a header with the equity, a scrolling stage and task
 * panel, and the card and dialogs beside them. A controller, kept for as long as the screen is
 * mounted, holds the open dialog and the claiming, upgrading and refreshing flags. The screen
 * reads these as a snapshot and, after each render, hands the controller the newest state and
 * actions. A press asks the controller to open a dialog or run a request, and the changed snapshot
 * flows back down as props. The group dialog is the exception: its visibility is React state of
 * the screen.
 */
import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'
import { ScrollView, StyleSheet, Text, View } from 'react-native'

import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import type { AppPath } from '#/ui/appPaths'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { HomeTabHeader, useHomePage } from '#/ui/page/HomeTabHeader'
import { Picture } from '#/ui/picture/Picture'
import { assetPictures } from '#/ui/pictures'
import { PressArea } from '#/ui/press/PressArea'
import { homeLabelStyle, homeNumberStyle, palette } from '#/ui/theme'

import { OfficialQqGroupDialog } from './OfficialQqGroupDialog'
import { sportPictures } from './pictures'
import { SportCard } from './SportCard'
import { SportRules, StepHelp } from './SportGuides'
import { sportFigures, type SportHomeState } from './sportHome'
import { type SportActions, SportHomeController } from './SportHomeController'
import { Stage } from './stage/Stage'
import { TaskPanel } from './TaskPanel'

export interface SportHomeScreenProps extends SportActions {
  state: SportHomeState
  officialQqGroup?: string | null
  /** Between the header and the content. */
  statusNotice?: ReactNode
  /** What the bottom navigation covers. */
  bottomInset?: number
  onNavigate: (path: AppPath) => void
  onViewLevels: () => void
}

/** Grows with the amount, which then shrinks where the header has no more room. */
const pillWidth = (amount: string) => Math.max(108, 60 + amount.length * 11)

/**
 * The width follows the length of the text: "99.5" gives 60 + 44 = 104, which the floor lifts to
 * 108, while "12345.67" gives 60 + 88 = 148. The pill's `maxWidth` of 50% still caps the result.
 */
const EquityPill = ({ equity }: { equity: string }) => (
  <View accessible aria-label={`股权 ${equity}`} style={[styles.pill, { width: pillWidth(equity) }]}>
    <SportGradient colors={['#A17DE7', '#7652B4', '#66449B']} />
    <VireZivaAmount
      value={equity}
      leading={<Picture source={assetPictures.equity} style={styles.star} contentFit="contain" aria-hidden />}
      leadingWidth={28}
      style={styles.equity}
    />
  </View>
)

/**
 * `actions` gathers the props that aren't named here, which are those of `SportActions`. A new
 * action therefore reaches the controller without a change, but a prop that is destructured by
 * name doesn't.
 */
export const SportHomeScreen = ({
  state,
  officialQqGroup,
  statusNotice,
  bottomInset = 100,
  onNavigate,
  onViewLevels,
  ...actions
}: SportHomeScreenProps) => {
  // The initializer keeps one controller across renders. Building it in the body would lose the
  // open dialog and the progress flags on the next render.
  const [controller] = useState(() => new SportHomeController(state, actions))
  // The methods are passed without their object, so they have to work unbound. `getSnapshot` must
  // return the same object until something changes, or React would keep rendering.
  const screen = useSyncExternalStore(controller.subscribe, controller.getSnapshot, controller.getSnapshot)
  // There is no dependency list because `actions` is a new object on every render. Without this
  // call the controller would go on with the state and callbacks of the first render.
  useEffect(() => controller.update(state, actions))

  const [isGroupOpen, setGroupOpen] = useState(false)
  const { page, compact, onLayout } = useHomePage(bottomInset)

  // Worked out once and shared by the stage, panel, card and rules, so they agree on target and
  // progress within a render.
  const figures = sportFigures(state)
  const active = state.status === 'active'
  const openMain = () => controller.open(active ? 'upgrade' : 'activate')
  // Before activation the press leads to the activation dialog. An unconfirmed claim opens the
  // feedback dialog instead of sending a second request, so only the last branch claims.
  const pressClaim = () => {
    if (!active) controller.open('activate')
    else if (screen.claimUnconfirmed) controller.open('feedback')
    else void controller.claimReward()
  }

  // The stage may be 1.05 times as high as the page is wide, so 378 on a width of 360. With the
  // default inset of 100 the content keeps 114 free at the bottom, or 108 when compact, so the
  // navigation doesn't cover the panel's end.
  return (
    <View style={styles.page} onLayout={onLayout}>
      <StatusBar style="dark" />
      <SkyBackground />
      <HomeTabHeader
        title="运动"
        pageSize={page}
        bottomInset={bottomInset}
        titleAccessory={
          <PressArea accessibilityLabel="运动规则" onPress={() => controller.open('rules')} style={styles.rule}>
            <Picture source={sportPictures.rule} style={styles.ruleBook} contentFit="contain" aria-hidden />
            <Text maxFontSizeMultiplier={1.3} style={styles.ruleLabel}>
              规则
            </Text>
          </PressArea>
        }
      >
        <EquityPill equity={active ? state.equity || '—' : '—'} />
      </HomeTabHeader>
      {statusNotice}
      <ScrollView
        style={styles.scroller}
        contentContainerStyle={[
          styles.content,
          { paddingBottom: bottomInset + (compact ? 8 : 14), paddingHorizontal: compact ? 12 : 16 },
        ]}
        showsVerticalScrollIndicator={false}
      >
        <Stage
          state={state}
          isTop={figures.isTop}
          busy={screen.claiming || screen.upgrading}
          compact={compact}
          maxHeight={page.width * 1.05}
          onNavigate={onNavigate}
          onOpenGroup={() => setGroupOpen(true)}
          onMain={openMain}
        />
        <TaskPanel
          state={state}
          figures={figures}
          claiming={screen.claiming}
          claimUnconfirmed={screen.claimUnconfirmed}
          refreshing={screen.refreshing}
          compact={compact}
          onOpenHelp={() => controller.open('steps')}
          onClaim={pressClaim}
        />
      </ScrollView>

      <SportCard
        state={state}
        figures={figures}
        screen={screen}
        controller={controller}
        onViewRecords={() => onNavigate('/movement-records')}
      />
      <SportRules
        visible={screen.isOpen && screen.dialog === 'rules'}
        state={state}
        target={figures.target}
        onClose={controller.close}
        onViewLevels={() => {
          // Closing comes first because the controller lives on if the screen stays mounted, and
          // the rules would still be open on return.
          controller.close()
          onViewLevels()
        }}
      />
      <StepHelp
        visible={screen.isOpen && screen.dialog === 'steps'}
        state={state}
        refreshing={screen.refreshing}
        onClose={controller.close}
        onSync={() => void controller.syncSteps()}
      />
      <OfficialQqGroupDialog visible={isGroupOpen} group={officialQqGroup} onClose={() => setGroupOpen(false)} />
    </View>
  )
}

/**
 * The content fills a tall page through `flexGrow`, yet stops at 480 wide and centres itself. The
 * pill's radius is half its minimum height, which rounds its ends, and the hidden overflow clips
 * the gradient to them.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  pill: {
    maxWidth: '50%',
    minHeight: 44,
    paddingHorizontal: 10,
    borderRadius: 22,
    overflow: 'hidden',
    justifyContent: 'center',
  },
  star: { width: 28, height: 28 },
  equity: { ...homeNumberStyle, fontSize: 18, textAlign: 'center', color: palette.white },
  rule: { alignItems: 'center' },
  ruleBook: { width: 26, height: 26 },
  ruleLabel: { ...homeLabelStyle, fontSize: 11, lineHeight: 14, color: palette.white },
  scroller: { flex: 1 },
  content: { flexGrow: 1, gap: 12, width: '100%', maxWidth: 480, alignSelf: 'center' },
})
