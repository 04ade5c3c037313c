import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

/** A page with another one over it. The lower one stays mounted, so it keeps its tab, its rows and its place. */
export const Layers = ({ over, children }: { over: ReactNode; children: ReactNode }) => (
  <View style={styles.fill}>
    <View style={styles.fill} aria-hidden={!!over} importantForAccessibility={over ? 'no-hide-descendants' : 'auto'}>
      {children}
    </View>
    {over ? <View style={StyleSheet.absoluteFill}>{over}</View> : null}
  </View>
)

const styles = StyleSheet.create({ fill: { flex: 1 } })
