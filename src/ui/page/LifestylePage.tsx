/*
 * Puts a page's content on one centred panel that scrolls below a fixed header. PageFrame draws
 * the ground, the title and the action, and PageScroller inside it moves the panel.
 */
import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { SportGradient } from '../backdrop/SportGradient'
import { glaze, homeTextStyle, lifestylePanelStyle } from '../theme'
import { PageFrame } from './PageFrame'
import { PageScroller } from './PageScroller'

export interface LifestylePageProps {
  title: string
  subtitle?: string
  action?: ReactNode
  /** Height at the foot of the screen that the content must clear. */
  bottomInset: number
  /**
   * Without it the scroller gets no refresh control, whatever `refreshing` says.
   */
  onRefresh?: () => void
  refreshing?: boolean
  /**
   * Adds a lower edge, shadows and a gradient. The gradient is the panel's first child, so the
   * subtitle and the content are painted over it, and it lets touches through.
   */
  raisedPanel?: boolean
  children?: ReactNode
}

export const LifestylePage = ({
  title,
  subtitle,
  action,
  bottomInset,
  onRefresh,
  refreshing = false,
  raisedPanel = false,
  children,
}: LifestylePageProps) => (
  <PageFrame title={title} action={action}>
    <PageScroller
      contentContainerStyle={[styles.content, { paddingBottom: bottomInset + 22 }]}
      onRefresh={onRefresh}
      refreshing={refreshing}
    >
      <View style={[styles.panel, raisedPanel && styles.raised]}>
        {raisedPanel ? (
          <View style={styles.shade} pointerEvents="none">
            <SportGradient vertical colors={['#FFFFFF', '#FCFAFF', '#F5EFFC']} />
          </View>
        ) : null}
        {subtitle ? <Text style={styles.subtitle}>{subtitle}</Text> : null}
        {children}
      </View>
    </PageScroller>
  </PageFrame>
)

/**
 * The shade repeats the panel's radius and clips itself, which keeps the gradient's square corners
 * from showing outside the round ones.
 */
const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 20 },
  panel: {
    ...lifestylePanelStyle,
    width: '100%',
    maxWidth: 440,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 18,
  },
  raised: {
    borderBottomWidth: 3,
    borderBottomColor: '#DDD0EE',
    boxShadow: '0 2px 6px rgba(91, 63, 168, 0.12), 0 14px 32px rgba(91, 63, 168, 0.2)',
  },
  shade: { ...StyleSheet.absoluteFill, borderRadius: lifestylePanelStyle.borderRadius, overflow: 'hidden' },
  subtitle: { ...homeTextStyle, fontSize: 15, lineHeight: 23, color: glaze.indigo, marginBottom: 18 },
})
