import { ScrollView, StyleSheet, View } from 'react-native'

import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'

import { ink } from '#/games/kit/records/ink'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { Paper, PaperGround, PaperSeal, PaperTitle } from './paper'
import { ruleNotice, ruleSteps } from './rules'

/** The step that is about the two currencies shows them. */
const CURRENCY_STEP = 1

const Paragraphs = ({ texts }: { texts: readonly string[] }) =>
  texts.map(text => (
    <ReadableText key={text} size={34} style={styles.paragraph}>
      {text}
    </ReadableText>
  ))

export interface RulesScreenProps {
  /** The weekly ranking pays candy from a pool instead of granting immunity. */
  poolRewards?: boolean
  onBack: () => void
}

export const RulesScreen = ({ poolRewards = false, onBack }: RulesScreenProps) => (
  <View style={StyleSheet.absoluteFill}>
    <PaperGround />
    <View style={[StyleSheet.absoluteFill, styles.untouched]}>
      <Paper />
      <PaperTitle title="玩法说明" />
    </View>
    <ScrollView style={styles.column} contentContainerStyle={styles.blocks}>
      {ruleSteps(poolRewards).map(({ title, paragraphs }, place) => (
        <View key={title} style={styles.step}>
          <View style={styles.badge}>
            <SceneText size={38} style={styles.number}>
              {place + 1}
            </SceneText>
          </View>
          <View style={styles.words}>
            <View style={styles.heading}>
              {place === CURRENCY_STEP
                ? ['CANDY', 'GOLD'].map(asset => <VodAssetIcon key={asset} assetCode={asset} size={55} />)
                : null}
              <ReadableText size={40} style={styles.title}>
                {title}
              </ReadableText>
            </View>
            <Paragraphs texts={paragraphs} />
          </View>
        </View>
      ))}
      <View style={styles.notice}>
        <ReadableText size={36} style={styles.title}>
          {ruleNotice.title}
        </ReadableText>
        <Paragraphs texts={ruleNotice.paragraphs} />
      </View>
    </ScrollView>
    <PaperSeal onPress={onBack} />
  </View>
)

const styles = StyleSheet.create({
  untouched: { pointerEvents: 'none' },
  column: { position: 'absolute', left: 95, top: 650, width: 890, height: 1300 },
  blocks: { gap: 55, paddingBottom: 35 },
  step: { flexDirection: 'row', gap: 28 },
  badge: {
    width: 65,
    height: 65,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 33,
    backgroundColor: '#6950E8',
  },
  number: { fontWeight: '800' },
  words: { flex: 1, minWidth: 0, gap: 13 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { lineHeight: 65, color: ink.text },
  paragraph: { lineHeight: 57, fontWeight: '400', color: ink.text },
  notice: { paddingTop: 35, gap: 13, borderTopWidth: 2, borderTopColor: '#E8D3B0' },
})
