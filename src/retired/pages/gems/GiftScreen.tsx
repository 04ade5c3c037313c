import { useState } from 'react'
import { ActivityIndicator, Keyboard, View } from 'react-native'

import { failureOutcome } from '#/core/backend/failureOutcome'
import { Page } from '#/features/account/frame/Page'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { TextField } from '#/ui/form/TextField'
import { Avatar } from '#/ui/picture/Avatar'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { asName } from '#/ui/text/ownText'
import { palette } from '#/ui/theme'
import { useActs } from '../frame/Acts'
import { Card, Line, Words } from '../frame/Card'
import { FormBody } from '../frame/FormPage'
import { useConnection } from '../frame/useConnection'
import { useQuestion } from '../frame/useQuestion'
import { useRetiredSession } from '../operations'
import { isPositiveGemAmount, useGemBalance } from './amounts'
import { GemHero } from './GemHero'
import { type GiftRecipient, useGiftRecipient } from './useGiftRecipient'

export const GiftScreen = () => {
  const balance = useGemBalance()
  const { sendGemGift } = useRetiredSession()
  const { showToast } = useAppFeedback()
  const { ready } = useConnection()
  const [userNo, setUserNo] = useState('')
  const [amount, setAmount] = useState('')
  const { recipient, error, loading, retry } = useGiftRecipient(userNo)
  const { run, isRunning } = useActs()
  const { ask, dialog } = useQuestion()
  const sending = isRunning('send')

  const send = () =>
    void run('send', async () => {
      try {
        await sendGemGift(userNo, amount)
      } catch (failure) {
        // The same gift sent again counts once.
        if (['refused', 'refusedUnread'].includes(failureOutcome(failure))) throw failure
        return '赠送结果尚未确认，请保持连接后重试'
      }
      setUserNo('')
      setAmount('')
      return '宝石已赠送'
    })

  const prepare = () => {
    if (recipient?.userNo !== userNo) return showToast('请先确认有效的接收人信息')
    if (!isPositiveGemAmount(amount)) return showToast('请输入最多18位小数的正数金额')
    Keyboard.dismiss()
    ask({
      title: '确认赠送宝石',
      message: `将向 ${asName(recipient.nickname)}（${recipient.userNo}）赠送 ${amount} 个宝石。此操作不可撤销。`,
      confirmLabel: '确认赠送',
      onConfirm: send,
    })
  }

  return (
    <Page>
      <GemHero records={{ label: '赠送记录', spoken: '赠送记录', page: 'gift-records' }}>
        <Words as="title" style={{ color: palette.white, fontSize: 26, lineHeight: 36 }}>
          宝石赠送
        </Words>
        <Words style={{ color: palette.white }}>即时赠送宝石</Words>
      </GemHero>
      <FormBody>
        <Card>
          <TextField
            label="接收人编号"
            placeholder="请输入7位用户编号"
            keyboardType="number-pad"
            editable={!sending}
            value={userNo}
            onChangeText={text => setUserNo(text.replace(/[^0-9]/g, '').slice(0, 7))}
          />
          {loading ? (
            <Line style={{ justifyContent: 'flex-start' }}>
              <ActivityIndicator size="small" color={palette.violet} />
              <Words accessibilityLiveRegion="polite">正在核实接收人信息</Words>
            </Line>
          ) : null}
          {error ? (
            <Line>
              <Words as="error" accessibilityLiveRegion="polite">
                {error}
              </Words>
              <TextButton label="重新查询" onPress={retry} />
            </Line>
          ) : null}
          {recipient ? <Recipient {...recipient} /> : null}
          <TextField
            label="赠送数量"
            placeholder="请输入宝石数量"
            keyboardType="decimal-pad"
            editable={!sending}
            value={amount}
            hint={`拥有宝石：${balance} 个`}
            onChangeText={text => setAmount(text.replace(/[^0-9.]/g, ''))}
          />
        </Card>
        <Card>
          <Words as="title">请谨慎赠送</Words>
          <Words>
            请勿向陌生人转赠宝石，不要透露个人身份信息。宝石仅用于沐禾应用内的活动与权益，不提供兑换或提现。
          </Words>
        </Card>
        <GoldButton
          flat
          label={sending ? '赠送中…' : dialog ? '等待确认…' : '赠送'}
          busy={sending}
          disabled={!ready || !recipient || !amount || dialog !== null}
          onPress={prepare}
        />
      </FormBody>
      {dialog}
    </Page>
  )
}

const Recipient = ({ userNo, nickname, avatarUrl }: GiftRecipient) => (
  <Line>
    <Avatar uri={avatarUrl} label={`${nickname}的头像`} />
    <View style={{ flex: 1, minWidth: 0 }}>
      <Words as="title" numberOfLines={1}>
        {nickname}
      </Words>
      <Words selectable>{`ID：${userNo}`}</Words>
    </View>
    <Words as="tag">已核实</Words>
  </Line>
)
