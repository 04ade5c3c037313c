import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { OffsetPager, PAST_THE_END } from '#/ui/list/Paging'
import { LifestylePage } from '#/ui/page/LifestylePage'
import { IconButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { heroPicture } from '../blindBoxArtwork'
import type { BlindBoxPage } from '../protocol'
import { RefreshAction } from '../RefreshAction'

export interface EquipmentPageProps {
  title: string
  loading: boolean
  refreshing: boolean
  onRefresh: () => void
  onBack: () => void
  /** Stands in the header before the refresh. */
  action?: ReactNode
  children: ReactNode
}

/** The frame of the pages about what the user has won. */
export const EquipmentPage = ({
  title,
  loading,
  refreshing,
  onRefresh,
  onBack,
  action,
  children,
}: EquipmentPageProps) => {
  const insets = useSafeAreaInsets()
  return (
    <LifestylePage
      title={title}
      onRefresh={onRefresh}
      refreshing={refreshing}
      bottomInset={insets.bottom + 12}
      action={
        <View style={styles.actions}>
          {action}
          <RefreshAction onRefresh={onRefresh} loading={loading} refreshing={refreshing} />
          <IconButton icon="arrow-back" label="返回" onPress={onBack} />
        </View>
      }
    >
      {children}
    </LifestylePage>
  )
}

export const SectionHeading = ({ title, children }: { title: string; children?: ReactNode }) => (
  <View style={styles.section}>
    <Text accessibilityRole="header" style={styles.heading}>
      {title}
    </Text>
    {children ? <View style={styles.link}>{children}</View> : null}
  </View>
)

/** A label and its text, kept apart by one wide space. */
export const Fact = ({ label, value, selectable }: { label: string; value: string; selectable?: boolean }) => (
  <Text selectable={selectable} style={styles.fact}>
    {label}
    {'\u3000'}
    <Text style={styles.value}>{value}</Text>
  </Text>
)

export interface PageFootProps {
  page: BlindBoxPage<unknown>
  empty: string
  loading: boolean
  onPage: (offset: number) => void
}

/** What follows the rows. A list that has grown shorter may leave the user past its end, with the way back. */
export const PageFoot = ({ page, empty, loading, onPage }: PageFootProps) => (
  <>
    {page.rows.length === 0 ? (
      <EmptyState picture={heroPicture} title={page.offset > 0 ? PAST_THE_END : empty} />
    ) : null}
    <OffsetPager page={page} busy={loading} onChange={onPage} />
  </>
)

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignItems: 'center' },
  section: {
    minHeight: 44,
    marginTop: 10,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  // The words of a link end where the amounts below it end.
  link: { marginRight: -12 },
  heading: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: glaze.plum },
  fact: { ...homeTextStyle, fontSize: 13, lineHeight: 22, color: glaze.plumMuted },
  value: { color: glaze.indigo },
})
