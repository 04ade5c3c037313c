/*
 * Shows the avatar and name of a transfer's counterparty, labelled as receiver or sender according
 * to the direction.
 */
import { StyleSheet, Text, View } from 'react-native'

import { Avatar } from '#/ui/picture/Avatar'
import { glaze, homeTextStyle } from '#/ui/theme'

import type { TransferUser } from './transferUser'

/** The other side of a transfer; draws nothing when the server names nobody. */
export const TransferParty = ({ user, out }: { user: TransferUser | null; out: boolean }) => {
  if (!user) return null
  // The user number is preferred and the internal id is the fallback: userNo '1' gives "用户号 1",
  // while null with userId '42' gives "ID 42". Without a nickname this text moves into the name
  // line, and the second line is left out so that it does not appear twice.
  const id = user.userNo ? `用户号 ${user.userNo}` : `ID ${user.userId}`
  return (
    <View style={styles.party}>
      <Avatar uri={user.avatarUrl} size={28} />
      <View style={styles.words}>
        <Text style={styles.name} numberOfLines={2}>
          {`${out ? '接收人' : '转出人'}：${user.nickname ?? id}`}
        </Text>
        {user.nickname ? (
          <Text selectable style={styles.id}>
            {id}
          </Text>
        ) : null}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  party: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 2 },
  words: { flex: 1, minWidth: 0 },
  name: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plum },
  id: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
})
