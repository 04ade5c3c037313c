import { useEffect } from 'react'
import { FlatList, StyleSheet } from 'react-native'

import { useSessionValue } from '#/core/session/useAppSession'
import { EmptyState, LoadingState } from '#/ui/state/PageStates'
import { FitText } from '#/ui/text/FitText'
import { homeNumberStyle, palette } from '#/ui/theme'
import { formatAsset } from '../formats'
import { useActs } from '../frame/Acts'
import { Card, Line, Words } from '../frame/Card'
import { PlainPage } from '../frame/FormPage'
import { useRetiredSession } from '../operations'
import { GameAssetIcon } from './AssetPicture'

export const BackpackScreen = () => {
  const backpack = useSessionValue(session => session.backpack)
  const { getBackpack } = useRetiredSession()
  const { run, isRunning } = useActs()
  const load = () => void run('load', async () => void (await getBackpack()))
  useEffect(() => void run('load', async () => void (await getBackpack())), [run, getBackpack])

  return (
    <PlainPage title="我的背包">
      <FlatList
        data={backpack}
        keyExtractor={({ assetCode }) => assetCode}
        overScrollMode="never"
        contentContainerStyle={styles.list}
        ListEmptyComponent={
          isRunning('load') ? (
            <LoadingState />
          ) : (
            <EmptyState title="背包暂无资产" action={{ label: '重新加载', onPress: load }} />
          )
        }
        renderItem={({ item: { assetCode, assetName, balance } }) => (
          <Card>
            <Line>
              <GameAssetIcon assetCode={assetCode} size={50} />
              <Words as="title" style={styles.name}>
                {assetName}
              </Words>
              <FitText selectable style={styles.amount}>
                {formatAsset(balance)}
              </FitText>
            </Line>
          </Card>
        )}
      />
    </PlainPage>
  )
}

const styles = StyleSheet.create({
  list: { gap: 10, padding: 16 },
  name: { flexShrink: 0 },
  amount: {
    ...homeNumberStyle,
    flex: 1,
    minWidth: 0,
    fontSize: 15,
    lineHeight: 21,
    textAlign: 'right',
    color: palette.ink,
  },
})
