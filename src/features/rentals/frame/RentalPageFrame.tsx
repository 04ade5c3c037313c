import { StyleSheet, View } from 'react-native'

import { SkyPage, type SkyPageProps } from '#/ui/page/SkyPage'
import { lifestylePanelStyle } from '#/ui/theme'

/** A rental page: everything on one panel under the sky. */
export const RentalPageFrame = ({ children, ...page }: SkyPageProps) => (
  <SkyPage {...page}>
    <View style={styles.panel}>{children}</View>
  </SkyPage>
)

const styles = StyleSheet.create({
  panel: { ...lifestylePanelStyle, paddingHorizontal: 16, paddingVertical: 12 },
})
