import { router } from 'expo-router'
import { ScrollView, StyleSheet } from 'react-native'

import { useSessionValue } from '#/core/session/useAppSession'
import { Page } from '#/features/account/frame/Page'
import { openPrototypeScreen } from '#/features/account/screenKeys'
import { GoldButton } from '#/ui/press/GoldButton'
import { FitText } from '#/ui/text/FitText'
import { homeNumberStyle, palette } from '#/ui/theme'
import { Card, Words } from '../frame/Card'
import { useSync } from '../frame/useLookUp'
import { GemHero } from './GemHero'
import { useGemBalance } from './amounts'

const explanations = [
  ['宝石是什么', '宝石是沐禾世界的稀有资源，可用于参与探索玩法和解锁更多琮狮内容。'],
  ['获得宝石', '参与琮狮探矿、完成活动任务和邀请好友，均可获得对应的宝石奖励。'],
] as const

export const StonesScreen = () => {
  const balance = useGemBalance()
  const refreshWallets = useSessionValue(session => session.refreshWallets)
  const { busy, error, retry } = useSync(refreshWallets)

  return (
    <Page>
      <ScrollView overScrollMode="never" showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        <GemHero records={{ label: '记录', spoken: '宝石记录', page: 'records' }}>
          <Words as="text" style={styles.light}>
            我的宝石
          </Words>
          <FitText minimumFontScale={0.3} selectable style={styles.balance}>
            {balance}
          </FitText>
          <GoldButton compact flat label="去赠送" onPress={() => openPrototypeScreen(router, 'gift')} />
          {busy ? <Words style={styles.light}>正在同步余额…</Words> : null}
          {error ? (
            <Words accessibilityRole="button" style={styles.light} onPress={retry}>
              {`${error}，点击重试`}
            </Words>
          ) : null}
        </GemHero>
        {explanations.map(([title, text]) => (
          <Card key={title} style={styles.card}>
            <Words as="tag">{title}</Words>
            <Words as="text">{text}</Words>
          </Card>
        ))}
      </ScrollView>
    </Page>
  )
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingBottom: 24 },
  light: { color: palette.white },
  balance: { ...homeNumberStyle, alignSelf: 'stretch', fontSize: 54, lineHeight: 64, color: palette.white },
  card: { marginHorizontal: 16 },
})
