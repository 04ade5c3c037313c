import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Picture } from '#/ui/picture/Picture'
import { mascotPicture } from '#/ui/pictures'
import { Card, Line, Words } from '../frame/Card'
import { StarStoneIcon } from '../gems/AssetPicture'
import { worldPictures } from './pictures'
import { WorldPage } from './WorldPage'

const rules = [
  '获得琮狮伙伴后可以照料它们，它们会参与探索并产出模拟宝石。',
  '每隔几个小时，伙伴会消耗体力。您可以使用模拟补给恢复状态，每位伙伴最多储存 72 小时的补给。',
  '体力严重不足时，需要在 3 日内使用模拟能量治疗。这个原型不会产生真实资产或交易。',
  '伙伴能量不足时会暂停工作。参与玩法可获得道具与活动门票，请保持健康状态。',
]

export const TreeGuideScreen = () => {
  const insets = useSafeAreaInsets()
  return (
    <WorldPage cover={worldPictures.glade} closeLabel="返回神树">
      <ScrollView
        overScrollMode="never"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingTop: insets.top + 190 }]}
      >
        <Card style={styles.summary}>
          <Words as="tag">沐禾乐园实时模拟数据</Words>
          <Line>
            <StarStoneIcon size={45} />
            <Words as="amount" style={styles.total}>
              128,640.8256
            </Words>
          </Line>
          <Words>全平台剩余可获得宝石总量</Words>
          <Line style={styles.metrics}>
            <View style={styles.metric}>
              <Line>
                <Picture source={mascotPicture} style={styles.mascot} contentFit="contain" aria-hidden />
                <Words as="amount">12</Words>
              </Line>
              <Words>参与撼树的角色</Words>
            </View>
            <View style={styles.metric}>
              <Line>
                <StarStoneIcon size={30} />
                <Words as="amount">1.26</Words>
              </Line>
              <Words>预计今日总获得</Words>
            </View>
          </Line>
        </Card>
        <Card>
          <Words as="title">琮狮越多，收获越多</Words>
          {rules.map(rule => (
            <Words as="text" key={rule}>
              {rule}
            </Words>
          ))}
        </Card>
      </ScrollView>
    </WorldPage>
  )
}

const styles = StyleSheet.create({
  content: { gap: 14, paddingHorizontal: 16, paddingBottom: 120 },
  summary: { alignItems: 'center' },
  total: { fontSize: 28, lineHeight: 36 },
  metrics: { alignSelf: 'stretch', paddingTop: 8 },
  metric: { flex: 1, alignItems: 'center', gap: 4 },
  mascot: { width: 36, height: 36 },
})
