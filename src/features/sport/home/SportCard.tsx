/*
 * Draws the dialog card in which the user activates the partner, upgrades it and sees the outcome.
 * The controller's snapshot names the current dialog, a table turns that name into title and
 * content, and the buttons call back into the controller, whose next snapshot redraws the card. An
 * operation with an unconfirmed result loses its submit button and offers a refresh instead, so
 * that it is not sent twice. Apart from the reference to the input field, the cards hold no state.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import { StyleSheet, Text, type TextInput, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert, alertProps } from '#/ui/feedback/Alert'
import { TextField } from '#/ui/form/TextField'
import { SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { SportHomeController, SportScreenState } from './SportHomeController'
import { isActivationCode } from './SportHomeController'
import type { sportFigures, SportHomeState } from './sportHome'

/**
 * The home as last read, the controller's snapshot of dialogs and inputs, and the controller
 * itself for commands.
 */
interface CardProps {
  state: SportHomeState
  screen: SportScreenState
  controller: SportHomeController
}

const ActivationCard = ({ screen, controller }: Omit<CardProps, 'state'>) => {
  const input = useRef<TextInput>(null)
  const { activating, activationError, activationUnconfirmed, code, refreshing } = screen
  const isOpen = !activationUnconfirmed

  // Focuses the field on mount and again once an unconfirmed activation clears; while it is
  // unconfirmed the field cannot be edited, so focus would be of no use.
  useEffect(() => {
    if (isOpen) input.current?.focus()
  }, [isOpen])

  const submit = () => {
    // A malformed code brings the cursor back to the field. The controller is called all the same,
    // because it writes the error text; it sends nothing for such a code.
    if (!isActivationCode(code)) input.current?.focus()
    void controller.activate()
  }

  return (
    <View style={styles.block}>
      <Text style={styles.text}>使用 32 位激活码，激活后为 Lv.1</Text>
      <TextField
        ref={input}
        label="激活码"
        placeholder="32 位字母或数字"
        value={code}
        onChangeText={controller.enterCode}
        error={activationError}
        editable={!activating && !activationUnconfirmed}
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
        spellCheck={false}
        returnKeyType="done"
        onSubmitEditing={submit}
      />
      {activationUnconfirmed ? (
        <GoldButton label="刷新人物状态" busy={refreshing} onPress={() => void controller.refreshHome()} compact />
      ) : (
        <GoldButton label={activating ? '正在激活' : '确认激活'} busy={activating} onPress={submit} compact />
      )}
    </View>
  )
}

const ResultCard = ({
  screen,
  controller,
  onViewRecords,
}: Omit<CardProps, 'state'> & { onViewRecords: () => void }) => {
  const { claimError, claimUnconfirmed, feedback, refreshing } = screen
  // An error wins over a success text. Both are empty when a later home settles a claim as not
  // booked, and then the general sentence points to the records.
  return (
    <View style={styles.block}>
      <AssetText {...alertProps} style={styles.message}>
        {claimError || feedback || '请以最新人物状态和领取记录为准。'}
      </AssetText>
      {claimUnconfirmed ? (
        <>
          <Text style={styles.text}>请先核对结果，不要重复提交。返回后可从领取记录查看到账情况。</Text>
          <GoldButton label="刷新人物状态" busy={refreshing} onPress={() => void controller.refreshHome()} compact />
          <TextButton
            label="查看领取记录"
            onPress={() => {
              // Closes before leaving: the open flag lives in the controller, and navigation alone
              // does not reset it.
              controller.close()
              onViewRecords()
            }}
          />
        </>
      ) : (
        <GoldButton label="返回运动" onPress={controller.close} compact />
      )}
    </View>
  )
}

const Term = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.term}>
    <Text style={[styles.text, styles.termLabel]}>{label}</Text>
    <AssetAmount asset="equity" value={value} size={22} style={styles.termAmount} textStyle={styles.termNumber} />
  </View>
)

const UpgradeCard = ({
  state,
  screen,
  controller,
  figures,
}: CardProps & { figures: ReturnType<typeof sportFigures> }) => {
  const { refreshing, upgradeError, upgradeUnconfirmed, upgrading } = screen
  // The next level may be missing, either at the top level or while its terms are not known; isTop
  // tells the two apart below.
  const { affordable, isTop, next } = figures
  // Comes before the other cases, so that an upgrade with an open result cannot be confirmed
  // again. The controller closes this card once a home shows a higher level.
  if (upgradeUnconfirmed) {
    return (
      <View style={styles.block}>
        <Alert>{upgradeError}</Alert>
        <GoldButton label="刷新人物等级" busy={refreshing} onPress={() => void controller.refreshHome()} compact />
      </View>
    )
  }
  // Past this check the partner is active and a next level exists, which the price, the reward and
  // the levels below rely on.
  if (state.status === 'inactive' || !next) {
    return (
      <View style={styles.block}>
        <AssetText style={styles.message}>
          {isTop ? '伙伴已满级，仍可完成每日运动领取股权' : '升级配置尚未同步，请稍后刷新查看'}
        </AssetText>
        <SecondaryButton label="返回" onPress={controller.close} />
      </View>
    )
  }
  // An error shown here belongs to an upgrade that is known to have failed, so the button stays
  // usable for another try. Too little equity disables it, and the controller makes the same check
  // before it sends. A missing balance shows as a dash.
  return (
    <View style={styles.block}>
      <Text style={styles.levels}>{`Lv.${state.level} → Lv.${next.level}`}</Text>
      <View style={styles.terms}>
        <Term label="消耗股权" value={next.upgradeCost} />
        <Term label="升级后每日奖励" value={next.dailyReward} />
      </View>
      <AssetText
        style={styles.text}
      >{`可用 ${state.equity || '—'} 股权 · 每日目标 ${next.requiredSteps} 步`}</AssetText>
      {state.rewardClaimed ? <Text style={styles.text}>今日已领取，不补差额，明日起按新等级领取。</Text> : null}
      {affordable ? null : <Alert>可用股权不足，请先完成运动领取股权</Alert>}
      {upgradeError ? <Alert>{upgradeError}</Alert> : null}
      <GoldButton
        label={`消耗 ${next.upgradeCost} 股权升级`}
        disabled={!affordable}
        busy={upgrading}
        onPress={() => void controller.upgrade()}
        compact
      />
    </View>
  )
}

/**
 * The open result is asked first because a claim without a reply sets both fields; testing the
 * error first would call it failed.
 */
const resultTitle = ({ claimError, claimUnconfirmed }: SportScreenState) =>
  claimUnconfirmed ? '结果待确认' : claimError ? '操作未完成' : '操作结果'

/** The one card for activation, upgrade and their outcomes. */
export const SportCard = ({
  figures,
  onViewRecords,
  ...card
}: CardProps & { figures: ReturnType<typeof sportFigures>; onViewRecords: () => void }) => {
  const { screen, controller } = card
  // The rules and steps dialogs have no entry, so for them the lookup gives undefined and this
  // card stays hidden while another component can show them.
  const faces: Partial<Record<SportScreenState['dialog'], { title: string; content: ReactNode }>> = {
    activate: { title: '激活人物', content: <ActivationCard {...card} /> },
    upgrade: { title: '人物升级', content: <UpgradeCard {...card} figures={figures} /> },
    feedback: { title: resultTitle(screen), content: <ResultCard {...card} onViewRecords={onViewRecords} /> },
    success: {
      title: '升级成功',
      content: (
        <View style={styles.block}>
          <AssetText {...alertProps} style={styles.message}>
            {screen.success}
          </AssetText>
          <GoldButton label="我知道了" onPress={controller.close} compact />
        </View>
      ),
    },
  }
  // Closing leaves the dialog name alone, so title and content do not vanish before the card does.
  const face = faces[screen.dialog]
  // During an activation or upgrade the card is marked busy, in step with the controller's close,
  // which does nothing in that time.
  return (
    <DialogCard
      visible={screen.isOpen && face !== undefined}
      title={face?.title ?? ''}
      closeLabel="关闭"
      onClose={controller.close}
      busy={screen.activating || screen.upgrading}
    >
      {face?.content}
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  block: { gap: 14 },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: glaze.plumMuted },
  message: { ...homeTextStyle, fontSize: 16, lineHeight: 26, textAlign: 'center', color: glaze.plum },
  levels: { ...homeTitleStyle, fontSize: 24, lineHeight: 32, textAlign: 'center', color: glaze.plum },
  terms: { borderRadius: 12, paddingHorizontal: 14, backgroundColor: glaze.lilacPale },
  term: { minHeight: 46, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  termLabel: { flexShrink: 1 },
  termAmount: { maxWidth: '60%' },
  termNumber: { fontSize: 18 },
})
