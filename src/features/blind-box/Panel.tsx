import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

import { lifestylePanelStyle } from '#/ui/theme'

/** Porcelain under what would be hard to read on the sky. */
export const Panel = ({ children }: { children: ReactNode }) => <View style={styles.panel}>{children}</View>

const styles = StyleSheet.create({ panel: { ...lifestylePanelStyle, paddingHorizontal: 14, paddingVertical: 10 } })
