import { StatusBar } from 'expo-status-bar'
import { useState } from 'react'
import { ScrollView, StyleSheet, Text, View } from 'react-native'

import type { PendingOperation } from '#/core/session/lifestyle'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { PendingNotice } from '#/ui/feedback/PendingNotice'
import { fadingTabTop } from '#/ui/page/fadingTop'
import { HomeAssetHeader } from '#/ui/page/HomeAssetHeader'
import { useHomePage } from '#/ui/page/HomeTabHeader'
import { Panel } from '#/ui/page/Panel'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { HeaderAction } from '#/ui/press/HeaderAction'
import { EmptyState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze, homeTitleStyle, palette } from '#/ui/theme'

import { BlindBoxRules } from '../BlindBoxRules'
import { heroPicture } from '../blindBoxArtwork'
import type { BlindBoxHome } from '../protocol'
import { RefreshAction } from '../RefreshAction'
import { ZoneCard } from './ZoneCard'

export interface BlindBoxScreenProps {
  data?: BlindBoxHome
  loading: boolean
  refreshing: boolean
  error?: string
  onRetry?: () => void
  onRefresh?: () => void
  onZone: (id: string) => void
  onEquipment: () => void
  /** What the bottom navigation covers. */
  bottomInset?: number
  /** An opening whose outcome is open. */
  pending?: PendingOperation
  pendingError?: string
  /** Goes where that opening can be settled. */
  onRecover?: () => void
}

export const BlindBoxScreen = ({
  data,
  loading,
  refreshing,
  error,
  onRetry,
  onRefresh,
  onZone,
  onEquipment,
  bottomInset = 100,
  pending,
  pendingError,
  onRecover,
}: BlindBoxScreenProps) => {
  const [rulesVisible, setRulesVisible] = useState(false)
  const { page, compact, onLayout } = useHomePage(bottomInset)

  return (
    <View style={styles.page} onLayout={onLayout}>
      <StatusBar style="dark" />
      <SkyBackground />
      <HomeAssetHeader
        title="盲盒"
        asset="candy"
        value={data?.summary.availableCandy}
        compact={compact}
        pageSize={page}
        bottomInset={bottomInset}
      />
      <ScrollView
        {...fadingTabTop}
        contentContainerStyle={[styles.content, { paddingBottom: bottomInset + 8 }]}
        showsVerticalScrollIndicator={false}
        refreshControl={onRefresh && <PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
      >
        <View style={styles.actions}>
          <HeaderAction label="玩法" spoken="玩法" icon="reader-outline" onPress={() => setRulesVisible(true)} />
          <RefreshAction onRefresh={onRefresh} loading={loading} refreshing={refreshing} color={palette.white} />
          <View style={styles.space} />
          <HeaderAction label="我的装备" spoken="我的装备" icon="shirt-outline" onPress={onEquipment} />
        </View>
        <Text accessibilityRole="header" style={styles.heading}>
          精选盲盒
        </Text>
        <View style={{ gap: compact ? 6 : 8 }}>
          {(loading && !data) || error ? (
            <Panel>
              <ReadFeedback loading={loading} error={error} onRetry={onRetry} hasData={data !== undefined} />
            </Panel>
          ) : null}
          {pending || pendingError ? (
            <PendingNotice
              title="上次开盒待确认"
              text={pendingError ?? '先核对原操作，确认前不会再次扣款。'}
              onCheck={onRecover}
              onReload={pending ? undefined : onRetry}
            />
          ) : null}
          {data?.zones.map(zone => (
            <ZoneCard key={zone.id} zone={zone} compact={compact} onPress={() => onZone(zone.id)} />
          ))}
          {data?.zones.length === 0 ? (
            <Panel>
              <EmptyState picture={heroPicture} title="暂无开放专区" />
            </Panel>
          ) : null}
          {!data && !loading && !error ? (
            <Panel>
              <EmptyState picture={heroPicture} title="暂无专区资料" />
            </Panel>
          ) : null}
        </View>
      </ScrollView>
      <BlindBoxRules visible={rulesVisible} onClose={() => setRulesVisible(false)} />
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { width: '100%', maxWidth: 472, alignSelf: 'center', paddingTop: 12, paddingHorizontal: 16 },
  actions: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  space: { flex: 1 },
  heading: { ...homeTitleStyle, marginTop: 6, marginBottom: 8, fontSize: 19, lineHeight: 26, color: glaze.plum },
})
