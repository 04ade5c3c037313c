/*
 * Shows the rules as fixed general notes around a card per mode, with multipliers taken from the
 * snapshot; without a snapshot only the notes remain.
 */
import { StyleSheet, Text, View } from 'react-native'

import { homeTitleStyle } from '#/ui/theme'

import type { AnyDfjcMode } from '../protocol/options'
import type { DfjcSnapshot } from '../protocol/state'
import { modeLabel } from './labels'
import { Card, Note, paper } from './paper'

/**
 * A mode gets a card only if it is in the snapshot's config and has a text here; others are
 * skipped without a word. Cards follow the config's order, not this one.
 */
const texts: Partial<Record<AnyDfjcMode, string>> = {
  champion: '所选赛车第一个过线即命中。',
  top3: '所选赛车进入前三名即命中。',
  size: '冠军编号 1—5 为小，6—10 为大。',
  parity: '按冠军编号的单、双判断。',
}

export const Rules = ({ snapshot }: { snapshot: DfjcSnapshot | null }) => (
  <>
    <Note>每场十辆车。封盘前可多次参与，也可选择不同玩法。首笔成功参与后，本场锁定所用资产。</Note>
    {snapshot?.config.modes
      .filter(mode => texts[mode])
      .map(mode => (
        <Card key={mode}>
          <View style={styles.head}>
            <Text style={styles.mode}>{modeLabel(mode)}</Text>
            <Text style={styles.odds}>×{snapshot.config.payoutMultipliers[mode]}</Text>
          </View>
          <Note>{texts[mode]}</Note>
        </Card>
      ))}
    <Note>倍率包含本金。未命中的投入返还为零。比赛取消时原额退回。</Note>
  </>
)

const styles = StyleSheet.create({
  head: { flexDirection: 'row', justifyContent: 'space-between' },
  mode: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, color: paper.ink },
  odds: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, color: '#96570C' },
})
