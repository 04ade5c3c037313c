import { StyleSheet, Text, View } from 'react-native'

import { AssetText } from '#/ui/amount/AssetText'
import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { type SportHomeState, syncLabel } from './sportHome'

const Paragraph = ({ children }: { children: string }) => <AssetText style={styles.text}>{children}</AssetText>

const Heading = ({ children }: { children: string }) => (
  <Text role="heading" style={styles.heading}>
    {children}
  </Text>
)

interface GuideProps {
  visible: boolean
  state: SportHomeState
  onClose: () => void
}

export const StepHelp = ({
  visible,
  state,
  refreshing,
  onClose,
  onSync,
}: GuideProps & { refreshing: boolean; onSync: () => void }) => {
  const stepSync = state.status === 'active' ? state.stepSyncStatus : null
  const busy = refreshing || stepSync === 'syncing' || stepSync === 'checking'
  return (
    <RulesDialog visible={visible} title="计步说明" onClose={onClose}>
      <View style={styles.body}>
        <Paragraph>允许运动计步后，进入运动页，或在运动页返回前台时会自动更新今日步数，无需手动同步。</Paragraph>
        <Paragraph>系统健康记录需要相应权限；手机计步从授权后开始累计，可能与其他健康应用的今日步数不同。</Paragraph>
        {state.status === 'inactive' ? (
          <Paragraph>请先激活人物，再开启运动计步。</Paragraph>
        ) : (
          <GoldButton label={busy ? '正在同步' : syncLabel(state)} busy={busy} onPress={onSync} compact />
        )}
      </View>
    </RulesDialog>
  )
}

const stepNotice = (state: SportHomeState) => {
  switch (state.status === 'active' && state.stepSyncStatus) {
    case 'permission-required':
    case 'permission-denied':
      return '允许运动计步后，打开运动页即可自动更新今日步数。'
    case 'unavailable':
      return '当前设备或安装版本暂时无法读取系统步数。点击“计步说明”查看恢复方法，已同步的记录仍会保留。'
    default:
      return null
  }
}

export const SportRules = ({
  visible,
  state,
  target,
  onClose,
  onViewLevels,
}: GuideProps & { target: number; onViewLevels: () => void }) => {
  const notice = stepNotice(state)
  return (
    <RulesDialog visible={visible} title="运动规则" onClose={onClose}>
      <View style={styles.body}>
        <Heading>每日领取</Heading>
        <Paragraph>{`激活后，系统步数达到 ${target} 步即可主动领取股权，每日一次。`}</Paragraph>
        <Heading>人物升级</Heading>
        <Paragraph>升级消耗可用股权，按领取时的等级发放奖励。当天已领取的奖励不补差。</Paragraph>
        <Heading>分红资格</Heading>
        <Paragraph>对应日已领取运动股权，且结算截止前有永久投入份额，才参与该期分红。详情见“激励”。</Paragraph>
        {notice ? <Paragraph>{notice}</Paragraph> : null}
        <SecondaryButton label="等级一览" spoken="查看等级一览" onPress={onViewLevels} />
      </View>
    </RulesDialog>
  )
}

const styles = StyleSheet.create({
  body: { gap: 8 },
  heading: { ...homeTitleStyle, marginTop: 4, fontSize: 16, lineHeight: 24, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: glaze.indigo },
})
