import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useEffect, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SkyBackground } from '../backdrop/SkyBackground'
import { Alert } from '../feedback/Alert'
import { glaze, secondaryActionLabelStyle, secondaryActionPressedStyle, secondaryActionStyle } from '../theme'
import { ReadFeedback } from './ReadFeedback'

const SPINNER_DELAY_MS = 300
const ON_DARK = '#EAE5F0'

/** A load that ends soon shows no spinner. */
const DelayedSpinner = ({ color }: { color: string }) => {
  const [isLong, setIsLong] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsLong(true), SPINNER_DELAY_MS)
    return () => clearTimeout(timer)
  }, [])
  return isLong ? <ActivityIndicator size="large" color={color} accessibilityLabel="加载页面" /> : null
}

const GateButton = ({ label, color, onPress }: { label: string; color?: string; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [secondaryActionStyle, pressed && secondaryActionPressedStyle]}
  >
    <Text style={[secondaryActionLabelStyle, color ? { color } : null]}>{label}</Text>
  </Pressable>
)

export interface LivePageGateProps {
  ready: boolean
  /** Wins over the error. */
  loading: boolean
  error?: string | null
  onRetry?: () => void
  onBack?: () => void
  children?: ReactNode
  /** Colour of the game that will follow; without one the gate lies on the sky. */
  darkBackground?: string
}

/** Stands in for a live page until its data is there. */
export const LivePageGate = ({
  ready,
  loading,
  error,
  onRetry,
  onBack,
  children,
  darkBackground,
}: LivePageGateProps) => {
  const insets = useSafeAreaInsets()
  if (ready) return children
  const labelColor = darkBackground ? ON_DARK : undefined
  return (
    <View
      style={[
        styles.page,
        { paddingTop: insets.top, paddingBottom: insets.bottom },
        darkBackground ? { backgroundColor: darkBackground } : null,
      ]}
    >
      <StatusBar style={darkBackground ? 'light' : 'dark'} />
      {darkBackground ? null : <SkyBackground />}
      {onBack ? (
        <View style={styles.back}>
          <GateButton label="返回" color={labelColor} onPress={onBack} />
        </View>
      ) : null}
      <View style={styles.centre}>
        {loading ? (
          <DelayedSpinner color={labelColor ?? glaze.action} />
        ) : !error ? null : darkBackground ? (
          <>
            <Alert style={styles.error}>{error}</Alert>
            {onRetry ? <GateButton label="重新加载" color={ON_DARK} onPress={onRetry} /> : null}
          </>
        ) : (
          <View style={styles.panel}>
            <ReadFeedback framed hasData={false} loading={false} error={error} onRetry={onRetry} />
          </View>
        )}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#DDE9FF' },
  back: { paddingHorizontal: 12, alignItems: 'flex-start' },
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 24 },
  error: { lineHeight: 23, color: ON_DARK },
  panel: { width: '100%', maxWidth: 440 },
})
