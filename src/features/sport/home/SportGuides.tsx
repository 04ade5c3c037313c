/*
 * Explains step counting and the sport rules in two dialogs. Both take their wording from the home
 * state: the first offers a sync once the partner is active, the second adds a notice when steps
 * cannot be read.
 */
import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { RuleText } from '#/ui/dialog/RuleText'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'

import { type SportHomeState, syncLabel } from './sportHome'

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
  // Only an active home carries a sync status, so an inactive one counts as having none.
  const stepSync = state.status === 'active' ? state.stepSyncStatus : null
  // A refresh by the user and a sync or check that started by itself block the button alike, so no
  // second sync is asked for meanwhile.
  const busy = refreshing || stepSync === 'syncing' || stepSync === 'checking'
  return (
    <RulesDialog visible={visible} title="计步说明" onClose={onClose}>
      <RuleText text="允许运动计步后，进入运动页，或在运动页返回前台时会自动更新今日步数，无需手动同步。" />
      <RuleText text="系统健康记录需要相应权限；手机计步从授权后开始累计，可能与其他健康应用的今日步数不同。" />
      {state.status === 'inactive' ? (
        <RuleText text="请先激活人物，再开启运动计步。" />
      ) : (
        <GoldButton label={busy ? '正在同步' : syncLabel(state)} busy={busy} onPress={onSync} compact />
      )}
    </RulesDialog>
  )
}

const stepNotice = (state: SportHomeState) => {
  // For an inactive home the switch runs on false, which matches no case and gives no notice.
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
      <RuleText title="每日领取" text={`激活后，系统步数达到 ${target} 步即可主动领取股权，每日一次。`} />
      <RuleText title="人物升级" text="升级消耗可用股权，按领取时的等级发放奖励。当天已领取的奖励不补差。" />
      <RuleText
        title="分红资格"
        text="对应日已领取运动股权，且结算截止前有永久投入份额，才参与该期分红。详情见“激励”。"
      />
      {notice ? <RuleText text={notice} /> : null}
      <SecondaryButton label="等级一览" spoken="查看等级一览" onPress={onViewLevels} />
    </RulesDialog>
  )
}
