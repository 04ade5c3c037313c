import { StyleSheet, Text, View } from 'react-native'

import type { PendingOperation } from '#/core/session/lifestyle'
import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { Alert } from './Feedback'
import { autoDetailPath } from './participation'

export interface PendingListProps {
  pending: readonly PendingOperation[]
  pendingError?: string
  onNavigate: (path: string) => void
}

/** Starts and pauses that still need a look; each product's own page settles its own. */
export const PendingList = ({ pending, pendingError, onNavigate }: PendingListProps) => (
  <>
    {pendingError ? (
      <View style={styles.card}>
        <Alert>{pendingError}</Alert>
      </View>
    ) : null}
    {pending.map(({ scope, data }) => (
      <View key={scope} style={styles.card}>
        <Text style={styles.title}>有一笔自动参与操作待确认</Text>
        <Text style={styles.note}>请核对原操作后，再修改这款商品的参与状态。</Text>
        <View style={styles.action}>
          <TextButton label="前往核对" onPress={() => onNavigate(autoDetailPath(String(data.productId)))} />
        </View>
      </View>
    ))}
  </>
)

const styles = StyleSheet.create({
  card: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 10, borderRadius: 16, backgroundColor: '#FFF7DC' },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  action: { alignItems: 'flex-end', marginRight: -12, marginBottom: -8 },
})
