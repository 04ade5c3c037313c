import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { formatDisplayDate } from '#/features/account/frame/displayFormats'
import { IconButton } from '#/ui/press/Buttons'
import { useActs } from '../frame/Acts'
import { Card, Line, Words } from '../frame/Card'
import { PlainPage } from '../frame/FormPage'
import { PagedRows } from '../frame/PagedRows'
import { TabbedRows } from '../frame/RowList'
import { StarStoneIcon } from '../gems/AssetPicture'
import { useRetiredSession } from '../operations'
import type { PageParams } from '../RetiredPage'
import { FriendSearch } from './FriendSearch'
import { PersonLine } from './PersonLine'
import { type Friend, readFriendCounts, readFriends } from './protocol'

const EMPTY = '暂无好友记录'
const TO_ACTIVATE = 3

export const FriendsScreen = ({ params }: { params: PageParams }) => {
  const { getFriends, getFriendCounts } = useRetiredSession()
  const [counts, setCounts] = useState({ direct: 0, indirect: 0 })
  const [searching, setSearching] = useState(false)
  const { run } = useActs()
  const [lists] = useState(() =>
    [1, 2, TO_ACTIVATE].map(type => {
      const load = async (offset: number) => {
        const { items, total } = readFriends(await getFriends(type, offset))
        return { items: items.map(friend => ({ ...friend, isPending: type === TO_ACTIVATE })), total }
      }
      return new PagedRows<Friend & { isPending: boolean }>(load, ({ userNo }) => userNo)
    }),
  )
  useEffect(
    () => void run('counts', async () => setCounts(readFriendCounts(await getFriendCounts()))),
    [run, getFriendCounts],
  )

  const labels = [`好友1队 (${counts.direct})`, `好友2队 (${counts.indirect})`, '待激活']
  return (
    <PlainPage
      title="我的好友"
      right={<IconButton icon="search-outline" label="搜索好友" onPress={() => setSearching(true)} />}
    >
      <TabbedRows
        first={params.team === '2' ? 1 : 0}
        heading={
          <Line style={styles.heading}>
            {/* Larger, they would break on the narrowest phone. */}
            <Words maxFontSizeMultiplier={1.2}>昵称 / 好友ID</Words>
            <Words maxFontSizeMultiplier={1.2}>认证状态 / 已为我挖</Words>
          </Line>
        }
        tabs={lists.map((list, at) => ({ list, label: labels[at] ?? '', empty: EMPTY }))}
        row={({ nickname, avatarUrl, userNo, registeredAt, dailyRate, gems, isPending }) => (
          <Card>
            <PersonLine
              name={nickname}
              avatarUrl={avatarUrl}
              notes={[`ID：${userNo}`, formatDisplayDate(registeredAt)]}
            >
              <View style={styles.end}>
                <Words as="tag">{isPending ? '待激活' : dailyRate}</Words>
                <Line>
                  <StarStoneIcon />
                  <Words as="amount">{gems}</Words>
                </Line>
              </View>
            </PersonLine>
          </Card>
        )}
      />
      {searching ? <FriendSearch onClose={() => setSearching(false)} /> : null}
    </PlainPage>
  )
}

const styles = StyleSheet.create({
  heading: { paddingHorizontal: 32, paddingTop: 8 },
  end: { alignItems: 'flex-end', gap: 4 },
})
