import { ScrollView, StyleSheet, View } from 'react-native'

import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { Picture } from '#/ui/picture/Picture'

import { shipNames, type TransportShip } from '../model/sides'
import { combatImages, portraits } from '../pictures/combatImages'

const rules = [
  {
    title: '选择支持的一方',
    text: '每45秒连续开局。选择青岚或赤焰，用糖果或金币参与；临近开奖停止投入，以当前倒计时与服务状态为准。',
  },
  {
    title: '本局资产',
    text: '首笔成功投入锁定本局币种。追加或整笔切换阵营不换币，切换不另扣款；下一局可重新选择。',
  },
  {
    title: '结算奖励',
    text: '获胜返还本局累计投入的1.97倍（含投入），落败返还0。投入10.00糖果获胜返还19.70糖果；金币同理。',
  },
  {
    title: '格斗结果',
    text: '两种资产按1:1合计阵营人数与投入，钱包分别记账。结算自动到账，无需领取；离开页面不撤单、不退款。',
  },
]

const Fighter = ({ side }: { side: TransportShip }) => (
  <View style={styles.fighter}>
    <Picture source={portraits[side]} contentFit="contain" style={styles.portrait} aria-hidden accessible={false} />
    <SceneText size={44}>{shipNames[side]}</SceneText>
  </View>
)

export const TransportRulesScreen = ({ onBack }: { onBack: () => void }) => (
  <View style={StyleSheet.absoluteFill}>
    <View style={[StyleSheet.absoluteFill, styles.scrim]} />
    <SceneText size={76} accessibilityRole="header" style={styles.title}>
      格斗规则
    </SceneText>
    <ScrollView style={styles.panel} contentContainerStyle={styles.content}>
      <View style={styles.fighters}>
        <Fighter side="holy" />
        <SceneText size={60} style={styles.gold}>
          VS
        </SceneText>
        <Fighter side="night" />
      </View>
      {rules.map(({ title, text }) => (
        <View key={title} style={styles.rule}>
          <ReadableText size={42} style={styles.gold}>
            {title}
          </ReadableText>
          <ReadableText size={36} style={styles.text}>
            {text}
          </ReadableText>
        </View>
      ))}
    </ScrollView>
    <CanvasPress left={0} top={150} width={156} height={132} accessibilityLabel="返回vivo" onPress={onBack}>
      <Picture
        source={combatImages.back}
        contentFit="contain"
        style={StyleSheet.absoluteFill}
        aria-hidden
        accessible={false}
      />
    </CanvasPress>
  </View>
)

const styles = StyleSheet.create({
  scrim: { backgroundColor: 'rgba(10,14,30,0.8)', pointerEvents: 'none' },
  title: { position: 'absolute', left: 100, right: 100, top: 330, textAlign: 'center', color: '#FFE344' },
  gold: { color: '#FFE344' },
  panel: {
    position: 'absolute',
    left: 65,
    right: 65,
    top: 500,
    maxHeight: 1800,
    borderWidth: 4,
    borderRadius: 48,
    borderColor: '#FFCE31',
    backgroundColor: 'rgba(30,24,56,0.94)',
  },
  content: { paddingHorizontal: 56, paddingVertical: 48 },
  fighters: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 90, paddingBottom: 44 },
  fighter: { alignItems: 'center', gap: 12 },
  portrait: { width: 170, height: 170 },
  rule: { gap: 14, paddingVertical: 34, borderTopWidth: 3, borderTopColor: 'rgba(255,206,49,0.35)' },
  text: { lineHeight: 58, fontWeight: '400' },
})
