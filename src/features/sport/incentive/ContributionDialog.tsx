/*
 * Renders the permanent contribution from the controller's screen state and hands the user's input
 * back to the controller, which decides the next step. One form serves entry, confirmation and an
 * unconfirmed result, swapping the text field for a fixed amount and a warning; a success replaces
 * the form. No step is held here: a tap calls contribute, the state changes, and title, notes and
 * buttons follow. While a contribution is being sent, the controller sets dialog to null, so the
 * card is hidden.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert, alertProps } from '#/ui/feedback/Alert'
import { TextField } from '#/ui/form/TextField'
import { Glyph } from '#/ui/icons/Glyph'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { IncentiveData } from './dividend/dividend'
import type { IncentiveController, IncentiveScreenState } from './IncentiveController'

/** 20 digits, the point and 18 decimals. */
const LONGEST_AMOUNT = 39

/**
 * The order matters because the flags overlap: confirming stays true after a success and while a
 * result is unconfirmed. Testing it first would leave the title at 确认永久投入 in both cases.
 */
const titleOf = ({ succeeded, unconfirmed, confirming }: IncentiveScreenState) => {
  if (succeeded) return '投入成功'
  if (unconfirmed) return '投入结果待确认'
  return confirming ? '确认永久投入' : '投入股权'
}

const Balance = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.balance}>
    <Text style={[styles.note, styles.label]}>{label}</Text>
    <AssetAmount asset="equity" value={value} size={22} style={styles.amount} textStyle={styles.number} />
  </View>
)

/**
 * An unconfirmed result wins over both sharing rules, since the user must then check the records
 * before sending again. Otherwise the words depend on whether a dividend still requires the day's
 * equity to be claimed.
 */
const warningNote = ({ unconfirmed }: IncentiveScreenState, everyoneShares: boolean) => {
  if (unconfirmed) return '请先核对投入记录，暂勿重复提交。'
  return everyoneShares
    ? '投入份额参与后续分红，不改变已结算的历史分红；无需每日领取运动股权。'
    : '不改变本期已结算分红；后续分红还需对应日已领取运动股权。'
}

export interface ContributionDialogProps {
  data: IncentiveData
  screen: IncentiveScreenState
  controller: IncentiveController
  /** False while there is no service that takes contributions. */
  connected: boolean
  /**
   * Without it the main button of an unconfirmed result reads 返回查看份额 and just closes the dialog.
   */
  onViewRecords?: () => void
}

/**
 * The main button needs a connected service and activated being true. False asks the user to
 * activate the partner first, while undefined means that the status isn't known and adds a button
 * to refresh it. An error goes to the text field during entry and to an alert once the amount is
 * fixed.
 */
const Form = ({ data, screen, controller, connected, onViewRecords }: ContributionDialogProps) => {
  const { amount, busy, confirming, error, unconfirmed } = screen
  // An amount that awaits confirmation or may already be booked must not be edited in place, so
  // both cases show it as a balance row instead of the field. 修改数量 leads back to the field, but
  // only while the result isn't unconfirmed.
  const isFixed = confirming || unconfirmed
  // Closes before navigating, so that the dialog doesn't stay open behind the records. This works
  // even during a refresh, as the controller lets an unconfirmed result be closed while busy.
  const viewRecords = () => {
    controller.close()
    onViewRecords?.()
  }
  return (
    <View style={styles.block}>
      <View style={styles.balances}>
        <Balance label="可用股权" value={data.availableEquity} />
        {isFixed ? <Balance label="本次投入" value={amount} /> : null}
      </View>
      {isFixed ? (
        <>
          {error ? <Alert>{error}</Alert> : null}
          <View style={styles.warning}>
            <Glyph name="alert-circle-outline" size={20} color={glaze.danger} />
            <View style={styles.warningWords}>
              <Text style={styles.warningTitle}>永久投入，不可撤回</Text>
              <Text style={styles.warningText}>立即扣减可用股权，不能取回、转赠或再用于人物升级。</Text>
            </View>
          </View>
          <Text style={styles.note}>{warningNote(screen, data.totalContributedEquity !== undefined)}</Text>
        </>
      ) : (
        <>
          <TextField
            label="投入数量"
            accessibilityLabel="投入股权数量"
            placeholder="请输入大于 0 的数量"
            value={amount}
            onChangeText={controller.enterAmount}
            error={error}
            editable={!busy && connected}
            keyboardType="decimal-pad"
            maxLength={LONGEST_AMOUNT}
            autoComplete="off"
            autoCorrect={false}
            onSubmitEditing={() => void controller.contribute()}
          />
          <Text style={styles.note}>永久投入，不可撤回</Text>
        </>
      )}
      {connected ? null : <Alert>投入服务暂未连接，请稍后再试</Alert>}
      {data.activated === false ? <Alert>请先前往运动页面激活伙伴</Alert> : null}
      {data.activated === undefined ? (
        <>
          <Alert>人物状态暂未同步，请刷新后重试</Alert>
          <TextButton
            label={busy ? '正在刷新…' : '刷新人物状态'}
            disabled={busy}
            onPress={() => void controller.refreshPosition()}
          />
        </>
      ) : null}
      {unconfirmed ? (
        <>
          <GoldButton label={onViewRecords ? '查看投入记录' : '返回查看份额'} onPress={viewRecords} compact />
          <View style={styles.link}>
            <TextButton
              label={busy ? '正在刷新…' : '刷新投入结果'}
              disabled={busy}
              onPress={() => void controller.refreshPosition()}
            />
          </View>
        </>
      ) : (
        <GoldButton
          label={confirming ? `确认投入 ${amount} 股权` : '下一步'}
          busy={busy}
          disabled={!connected || !data.activated}
          onPress={() => void controller.contribute()}
          compact
        />
      )}
      {confirming && !unconfirmed ? (
        <View style={styles.link}>
          <TextButton label="修改数量" disabled={busy} onPress={controller.changeAmount} />
        </View>
      ) : null}
    </View>
  )
}

/**
 * The amount is the controller's normalised text, so an entry of 12.50 is told as 12.5. Closing
 * doesn't clear the success; the controller does so at the next opening, which keeps the form from
 * flashing up during the fade-out.
 */
const Success = ({ amount, onClose }: { amount: string; onClose: () => void }) => (
  <View style={styles.block}>
    <View style={styles.done}>
      <Glyph name="checkmark-circle" size={52} color="#3DBE96" />
      <AssetText {...alertProps} style={styles.message}>{`已永久投入 ${amount} 股权`}</AssetText>
    </View>
    <GoldButton label="完成" onPress={onClose} compact />
  </View>
)

/** Contributes equity for good: an amount, then its confirmation, then the trade password. */
export const ContributionDialog = (props: ContributionDialogProps) => {
  const { screen, controller } = props
  return (
    <DialogCard
      visible={screen.dialog === 'contribution'}
      title={titleOf(screen)}
      closeLabel="关闭"
      onClose={controller.close}
      busy={screen.busy}
    >
      {screen.succeeded ? <Success amount={screen.amount} onClose={controller.close} /> : <Form {...props} />}
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  block: { gap: 12 },
  balances: { borderRadius: 12, paddingHorizontal: 14, paddingVertical: 2, backgroundColor: glaze.lilacPale },
  label: { flexShrink: 0 },
  balance: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    columnGap: 12,
  },
  // Without room beside the label it takes a line of its own.
  amount: { marginLeft: 'auto', maxWidth: '100%' },
  number: { fontSize: 18 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  warning: { flexDirection: 'row', gap: 10, padding: 12, borderRadius: 12, backgroundColor: '#FDEEF0' },
  warningWords: { flex: 1, gap: 2 },
  warningTitle: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, color: glaze.danger },
  warningText: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.indigo },
  link: { marginVertical: -8 },
  done: { alignItems: 'center', gap: 10, paddingVertical: 8 },
  message: { ...homeTitleStyle, fontSize: 18, lineHeight: 28, textAlign: 'center', color: glaze.plum },
})
