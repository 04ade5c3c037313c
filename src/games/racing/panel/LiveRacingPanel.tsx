/*
 * Shows one modal dialog over the race, holding rules, trends, own records or a single race's
 * result. Local state says what is on view: an opened race, a records filter and a trend tab. From
 * these comes one load key, which picks the request to send, the loading and error flags to read
 * and, in part, the body to draw. Requests go out through `session`, and their results come back
 * through `state`, so the body is drawn from whatever `state` holds at that moment.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  ActivityIndicator,
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { riDedAziriImages } from '#/games/kit/pictures/riDedAziriImages'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import type { RecordsMode } from '../protocol/history'
import type { RacingPanelKind } from '../screen/RaceHeader'
import type { DfjcOnlineSession } from '../session/DfjcOnlineSession'
import type { DfjcSessionState, PanelKey } from '../session/DfjcSessionState'
import { PanelButton, paper } from './paper'
import { RaceDetail } from './RaceDetail'
import { Records } from './Records'
import { Rules } from './Rules'
import { RecentResults, Trends, TrendTabs, trendTitles, type TrendTab } from './Trends'

/**
 * The `result` title appears only when that panel is opened without a round id, since an opened
 * race has its own heading.
 */
const titles = { rules: '玩法说明', trends: '走势', records: '我的参与记录', result: '本场结果' }

interface PanelProps {
  panel: RacingPanelKind
  /** The round whose result is opened. */
  resultId: string | null
  onClose: () => void
  state: DfjcSessionState
  /**
   * What these calls return is dropped. Data, progress and errors are all read from `state`.
   */
  session: Pick<DfjcOnlineSession, 'loadRecords' | 'loadRecent' | 'loadTrends' | 'loadHistory'>
}

const Panel = ({ panel, resultId, onClose, state, session }: PanelProps) => {
  const insets = useSafeAreaInsets()
  // Limits the dialog's height. With a window of 800 and insets of 40 and 20, it may take 800 - 40
  // - 20 - 24 = 716, where 24 is the backdrop's padding of 12 above and 12 below.
  const window = useWindowDimensions()
  const scroll = useRef<ScrollView>(null)
  // Read once, at mount. The result panel starts on its race, and the others start on their list
  // and set this when a race is picked.
  const [detailId, setDetail] = useState(panel === 'result' ? resultId : null)
  const [filter, setFilter] = useState<RecordsMode>('all')
  const [tab, setTab] = useState<TrendTab>('trends')

  // Rules and result have no list to fetch, so they give null.
  const listKey: PanelKey | null = panel === 'trends' ? tab : panel === 'records' ? 'records' : null
  // An opened race wins over the list beneath it: with a race open from the records, loading,
  // error and refresh all concern `history`. When this is null, there is no request, no pull to
  // refresh and no refresh button.
  const loadKey = detailId ? 'history' : listKey
  const loading = loadKey !== null && state.panelLoading[loadKey]
  const error = loadKey ? state.panelError[loadKey] : ''
  // Data already in `state` stays on screen while this is false, below the waiting note.
  const isReady = state.status === 'ready'

  // Sends the request for what is on view. Records are asked for without a cursor, so a refresh
  // starts from the first page, and later pages come through `onMore`.
  const load = () => {
    if (detailId) void session.loadHistory(detailId)
    else if (loadKey === 'trends') void session.loadTrends()
    else if (loadKey === 'recent') void session.loadRecent()
    else if (loadKey === 'records') void session.loadRecords(filter)
  }
  // `load` is a new function on every render. As an effect event it sees the current values
  // without being a dependency, which would send a request after each render.
  const loadShown = useEffectEvent(load)
  // Loads on opening, once the session becomes ready, and again whenever the view or the filter
  // changes. Going back from a race to its list changes `detailId` too, so the list is fetched
  // anew. `filter` has to be listed because `loadKey` stays `records` when it changes.
  useEffect(() => {
    if (isReady) loadShown()
  }, [isReady, loadKey, filter, detailId, session])
  // Lists and details share one ScrollView, so without this a race opened from far down a list
  // would appear already scrolled.
  useEffect(() => scroll.current?.scrollTo({ y: 0, animated: false }), [detailId, loadKey])

  // True for a race opened from a list. The system's back action then returns to the list and
  // keeps the panel open, whereas in the result panel it closes everything.
  const isInList = detailId !== null && panel !== 'result'
  const listTitle = panel === 'records' ? titles.records : trendTitles[tab]

  return (
    <Modal
      visible
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType="none"
      onRequestClose={() => (isInList ? setDetail(null) : onClose())}
    >
      <View style={[styles.backdrop, { paddingTop: insets.top + 12, paddingBottom: insets.bottom + 12 }]}>
        <View
          accessibilityViewIsModal
          style={[styles.dialog, { maxHeight: window.height - insets.top - insets.bottom - 24 }]}
        >
          <View style={styles.head}>
            <Text accessibilityRole="header" style={styles.title}>
              {detailId ? '比赛详情' : titles[panel]}
            </Text>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="关闭"
              onPress={onClose}
              style={({ pressed }) => [styles.close, pressed && styles.pressed]}
            >
              <Picture source={riDedAziriImages.close} style={styles.closePicture} accessible={false} />
            </Pressable>
          </View>
          <ScrollView
            ref={scroll}
            contentContainerStyle={styles.body}
            refreshControl={loadKey ? <PullRefresh refreshing={loading} onRefresh={load} /> : undefined}
          >
            {panel === 'trends' && !detailId ? <TrendTabs tab={tab} onTab={setTab} /> : null}
            {isInList ? <PanelButton label={`返回${listTitle}`} onPress={() => setDetail(null)} /> : null}
            {loadKey && !isReady ? (
              <Text accessibilityLiveRegion="polite" style={styles.note}>
                等待赛场连接
              </Text>
            ) : null}
            {error ? (
              <View style={styles.error}>
                <Text accessibilityLiveRegion="polite" style={[styles.note, styles.errorText]}>
                  {error}
                </Text>
                <PanelButton label="重试" disabled={loading} onPress={load} />
              </View>
            ) : null}
            {loading ? <ActivityIndicator accessibilityLabel="正在加载" color={paper.muted} /> : null}
            {detailId ? (
              <RaceDetail state={state} roundId={detailId} />
            ) : panel === 'rules' ? (
              <Rules snapshot={state.snapshot} />
            ) : panel === 'records' ? (
              <Records
                filter={filter}
                page={state.records}
                loading={loading}
                onFilter={setFilter}
                onMore={cursor => void session.loadRecords(filter, cursor)}
                onDetail={setDetail}
              />
            ) : loadKey === 'trends' ? (
              state.trends && <Trends trend={state.trends} />
            ) : loadKey === 'recent' ? (
              state.recent && <RecentResults recent={state.recent} onDetail={setDetail} />
            ) : null}
            {loadKey && !error ? <PanelButton label="刷新" disabled={loading || !isReady} onPress={load} /> : null}
          </ScrollView>
        </View>
      </View>
    </Modal>
  )
}

interface LiveRacingPanelProps extends Omit<PanelProps, 'panel'> {
  /**
   * With null nothing is mounted, which drops the opened race, filter and tab. Going straight from
   * one kind to another does the same, because the kind is the `key`.
   */
  panel: RacingPanelKind | null
}

/** The pages over the race. Each opening begins afresh; what was fetched is still there. */
export const LiveRacingPanel = ({ panel, ...rest }: LiveRacingPanelProps) =>
  panel ? <Panel key={panel} panel={panel} {...rest} /> : null

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 10,
    backgroundColor: 'rgba(20,14,44,0.62)',
  },
  dialog: {
    width: '100%',
    maxWidth: 520,
    borderRadius: 24,
    borderWidth: 3,
    borderColor: paper.edge,
    backgroundColor: paper.ground,
    overflow: 'hidden',
  },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: 56, paddingLeft: 18, paddingRight: 6 },
  title: { ...homeTitleStyle, flex: 1, fontSize: 19, lineHeight: 26, color: paper.ink },
  close: { minWidth: 48, minHeight: 48, alignItems: 'center', justifyContent: 'center' },
  closePicture: { width: 36, height: 36 },
  pressed: { opacity: 0.7 },
  body: { gap: 12, paddingHorizontal: 16, paddingBottom: 18 },
  note: { ...homeTitleStyle, fontSize: 14, lineHeight: 21, color: paper.muted, textAlign: 'center' },
  error: { gap: 8 },
  errorText: { color: paper.loss },
})
